using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// Opening the pages of the lobby. A menu page closes the one before.
public partial class LobbyTopUI
{
    /// <summary>The delay before the inventory opens, in seconds.</summary>
    const double InventoryDelay = 0.2;

    /// <summary>The shop opens when the capsule machines have arrived.</summary>
    public void OnClick_Shop()
    {
        if (ReturnTo(eUItype.LobbyShopUI))
            return;

        Screens.Expect(eUItype.LobbyShopUI);
        BeforeMoveTap(TapNumber.Capsule);
        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
    }

    /// <summary>The page opens when the attendance data has arrived.</summary>
    /// <param name="lobbyAttendaceCheck">Whether to only load the attendance data.</param>
    public void OnClick_Event(bool lobbyAttendaceCheck)
    {
        if (lobbyAttendaceCheck)
        {
            GameNet.TCP?.SendEmpty(KX_ATTENDANCE_INFO_REQ);
            return;
        }

        if (ReturnTo(eUItype.Lobby_EventPageUI))
            return;

        Screens.Expect(eUItype.Lobby_EventPageUI);
        GameNet.TCP?.SendEmpty(KX_ATTENDANCE_INFO_REQ);
        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
        Screens.Wait();
    }

    public void OnClick_Emblem()
    {
        if (ReturnTo(eUItype.EmbleUI))
            return;

        BeforeMoveTap(TapNumber.Emblem);
        GoTo(eUItype.EmbleUI);
    }

    /// <param name="type">The tab of the inventory to open.</param>
    public void OnClick_Inventory(int type)
    {
        if (ReturnTo(eUItype.InventoryUI))
            return;

        Screens.Expect(eUItype.InventoryUI);
        inven?.Stop();
        inven = StartRoutine(OpenInventory(type));
    }

    IEnumerator OpenInventory(int type)
    {
        yield return Engine.Wait.Seconds(InventoryDelay);
        inven = null;
        if (!Screens.IsExpected(eUItype.InventoryUI))
            yield break;

        BeforeMoveTap(TapNumber.Inventory);
        Screens.Open<InventoryUI>()?.OpenMenu(type);
        SendRoomStatus(StatusType.Inventory);
    }

    public void OnClick_BattlePass()
    {
        if (ReturnTo(eUItype.Lobby_BattlePass))
            return;

        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
        OnClick_BattlePassGO();
    }

    /// <summary>The page opens when the battle pass data has arrived.</summary>
    public void OnClick_BattlePassGO()
    {
        if (Screens.IsOpen(eUItype.Lobby_BattlePass))
            return;

        Screens.Expect(eUItype.Lobby_BattlePass);
        Screens.Wait();
        GameNet.TCP?.SendEmpty(KX_PLATFORM_BATTLEPASS_INFO_REQ);
    }

    public void OnClick_MailBox()
    {
        if (ReturnTo(eUItype.LobbyMailUI))
            return;

        LobbyMailUI.Reload();
        GoTo(eUItype.LobbyMailUI);
    }

    public void OnClick_Clan()
    {
        if (ReturnTo(eUItype.LobbyClanUI))
            return;

        GoTo(eUItype.LobbyClanUI);
    }

    public void OnClick_Friend()
    {
        if (ReturnTo(eUItype.LobbyFriendsUI))
            return;

        FriendAlarm(false);
        GoTo(eUItype.LobbyFriendsUI);
    }

    /// <summary>Opens the options at the account tab.</summary>
    public void OnClick_Setting()
    {
        if (ReturnTo(eUItype.Lobby_OptionUI))
            return;

        // This is not the index of the tab, which is 3.
        const int accountTab = 0;
        Lobby_OptionUI.openType = accountTab;
        GoTo(eUItype.Lobby_OptionUI);
    }

    public void OnClick_Rank()
    {
        if (ReturnTo(eUItype.RankingUI))
            return;

        GoTo(eUItype.RankingUI);
    }

    /// <summary>The page opens when the list of rooms has arrived.</summary>
    public void OnClick_GotoWaitingRoom()
    {
        Screens.Expect(eUItype.Lobby_WaitingRoomUI);
        GameNet.TCP?.SendEmpty(KX_ROOMLIST_REQ);
        Screens.Wait();
    }

    /// <summary>Opens a page that doesn't need any data first.</summary>
    void GoTo(eUItype page)
    {
        Screens.OpenUI(page, bOverlap: false, bGetUI: false);
        SendRoomStatus(StatusType.Other);
    }

    /// <summary>Returns to a menu page if it is open. Returns false if it isn't.</summary>
    bool ReturnTo(eUItype page)
    {
        if (!Screens.IsOpen(page))
            return false;

        if (Opened[^1] != page)
            SendRoomStatus(StatusOn(page));

        Screens.ReturnTo(page);
        return true;
    }

    /// <summary>Closes the menu pages that a new page replaces. The page of a room replaces all of them.</summary>
    public void CloseUI(eUItype openType)
    {
        var opened = LobbyPage.Of(openType);
        if (opened.RoomStatus is null && openType != eUItype.Lobby_EnterRoomUI)
            return;

        foreach (var page in LobbyPage.MenuPages.Except([openType, .. opened.LeadsBackTo]))
        {
            Screens.CloseIfOpen(page);
            Opened.Remove(page);
        }
    }

    /// <summary>
    /// What other members see while a page is open. On the page of the room, the host counts as ready. The others have
    /// to press the button for it again.
    /// </summary>
    static StatusType StatusOn(eUItype page)
    {
        var isHost = Screens.GetUI<Lobby_EnterRoomUI>(false) is { host: true };
        return LobbyPage.Of(page).RoomStatus ?? (isHost ? StatusType.Ready : StatusType.None);
    }

    void SendRoomStatus(StatusType status)
    {
        if (Screens.IsOpen(eUItype.Lobby_EnterRoomUI))
            StatusChange(status);
    }

    /// <summary>Tells the other room members what the player is doing.</summary>
    public static void StatusChange(StatusType status) => GameNet.TCP?.Send(KX_GAMEREADY_REQ, p =>
    {
        // Only the status is used. The other fields are always 0.
        p.Write((byte)0);
        p.Write((byte)0);
        p.Write((byte)status);
        p.Write((byte)0);
    });

    /// <summary>
    /// Tells the server which part of the lobby the player opens. For <see cref="TapNumber.Capsule"/>, it answers with
    /// the capsule machines, which opens the shop.
    /// </summary>
    public void BeforeMoveTap(TapNumber type)
    {
        GameNet.TCP?.Send(KX_ENTERFORCESETTING_REQ, p =>
        {
            // Only the type is used. The other fields are always 0.
            p.Write((byte)0);
            p.Write((byte)0);
            p.Write((byte)type);
            p.Write((byte)0);
        });
        Screens.Wait();
    }

    /// <summary>Opens the place in the shop that sells what the player needs.</summary>
    /// <param name="goodsNum">
    /// A kind of money from <see cref="eCashItemType"/>, or Packages or Rifles from <see cref="ShopGoods"/>.
    /// </param>
    public void OnClick_Recharging(int goodsNum)
    {
        gotoInvenShop = (ShopGoods)goodsNum is ShopGoods.Packages or ShopGoods.Rifles;
        gotoCashShop = !gotoInvenShop;
        if (gotoInvenShop)
            curInvenType = goodsNum;
        else
            curMoneyType = goodsNum;

        if (Screens.IsOpen(eUItype.LobbyShopUI))
            Screens.GetUI<LobbyShopUI>(false)?.OnOpen([]);
        else
            OnClick_Shop();

        // The buttons return when the shop closes.
        if (Screens.IsOpen(eUItype.InventoryUI))
            Screens.GetUI<InventoryUI>(false)?.OnOff_RepairStateButton(false);
    }

    public void OnClick_Discount()
    {
        Screens.Open<Popup_Event>();
        Lobby?.EventItem_Req();
    }

    public void OnClick_Enchant() => Screens.Open<Popup_Enchant_Choice>();

    public void OnClick_ExchangeEvent() => Lobby?.XMas_Attendance_REQ();

    public void OnClick_FaceBook() => OpenPage("SocialPage");

    public void OnClick_Notices() => OpenPage("NoticePage");

    /// <summary>On a phone the page opens inside the lobby, on a desktop in the browser.</summary>
    static void OpenPage(string setting)
    {
        var address = Web.Page(setting);
        if (Util.IsPC)
        {
            App.OpenAddress(address);
            return;
        }

        const int left = (int)(DesignView.Width * 0.06f);
        const int top = (int)(DesignView.Height * 0.06f);
        const int right = (int)(DesignView.Width * 0.14f);
        const int bottom = (int)(DesignView.Height * 0.16f);
        Screens.isOpenWebView = false;
        WebViewManager.Instance.OpenWebView(address, left, top, right, bottom);
    }

    public void OnClick_Survival_Help(bool Active) => Survival_Help_Pop.SetActive(Active);
}
