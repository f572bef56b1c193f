namespace Ironveil.Client;

// The ways to the lobby's pages, and back.
public partial class LobbyTopUI
{
    [LeadsTo(typeof(LobbyShopUI))]
    public void OnClick_Shop()
    {
    }

    /// <param name="lobbyAttendaceCheck">Only asks for the attendance.</param>
    [LeadsTo(typeof(Lobby_EventPageUI))]
    public void OnClick_Event(bool lobbyAttendaceCheck)
    {
    }

    [LeadsTo(typeof(EmbleUI))]
    public void OnClick_Emblem()
    {
    }

    /// <param name="type">The inventory's menu to show.</param>
    [LeadsTo(typeof(InventoryUI))]
    public void OnClick_Inventory(int type)
    {
    }

    [LeadsTo(typeof(Lobby_BattlePass))]
    public void OnClick_BattlePass()
    {
    }

    [LeadsTo(typeof(Lobby_BattlePass))]
    public void OnClick_BattlePassGO()
    {
    }

    [LeadsTo(typeof(LobbyMailUI))]
    public void OnClick_MailBox()
    {
    }

    [LeadsTo(typeof(LobbyClanUI))]
    public void OnClick_Clan()
    {
    }

    [LeadsTo(typeof(LobbyFriendsUI))]
    public void OnClick_Friend()
    {
    }

    [LeadsTo(typeof(Lobby_OptionUI))]
    public void OnClick_Setting()
    {
    }

    [LeadsTo(typeof(RankingUI))]
    public void OnClick_Rank()
    {
    }

    [LeadsTo(typeof(Lobby_WaitingRoomUI))]
    public void OnClick_GotoWaitingRoom()
    {
    }

    /// <summary>Closes the page that was open before this one.</summary>
    public void CloseUI(eUItype openType)
    {
    }

    /// <summary>Tells the room what the player is doing.</summary>
    public void StatusChange(StatusType status)
    {
    }

    public void BeforeMoveTap(TapNumber type)
    {
    }

    public void OnClick_Back()
    {
    }

    /// <summary>The room was left.</summary>
    public void LeaveEnterRoom()
    {
    }

    /// <summary>The answer to whether the player wants to leave the game.</summary>
    public void Quit(bool isOk)
    {
    }

    [LeadsTo(typeof(LobbyShopUI))]
    public void OnClick_Recharging(int goodsNum)
    {
    }

    [LeadsTo(typeof(Popup_Event))]
    public void OnClick_Discount()
    {
    }

    [LeadsTo(typeof(Popup_Enchant_Choice))]
    public void OnClick_Enchant()
    {
    }

    [LeadsTo(typeof(Popup_ExchangeEvent))]
    public void OnClick_ExchangeEvent()
    {
    }

    [LeadsTo(typeof(WebViewController))]
    public void OnClick_FaceBook()
    {
    }

    [LeadsTo(typeof(WebViewController))]
    public void OnClick_Notices()
    {
    }

    public void OnClick_Survival_Help(bool Active)
    {
    }
}
