using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// Opening the pages of the lobby. Each method calls CloseUI with the page that it opens, which closes the page before.
public partial class LobbyTopUI
{
    /// <summary>The delay before the inventory opens, in seconds.</summary>
    const double InventoryDelay = 0.2;

    /// <summary>The shop opens when the capsule machines have arrived.</summary>
    public void OnClick_Shop()
    {
        if (Screens.IsOpen(eUItype.LobbyShopUI))
            return;

        CloseUI(eUItype.LobbyShopUI);
        Screens.Expect(eUItype.LobbyShopUI);
        BeforeMoveTap(TapNumber.Capsule);
        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
    }

    /// <summary>The page opens when the attendance data has arrived.</summary>
    /// <param name="lobbyAttendaceCheck">Whether to only load the attendance data.</param>
    public void OnClick_Event(bool lobbyAttendaceCheck)
    {
        if (Screens.IsOpen(eUItype.Lobby_EventPageUI))
            return;

        if (lobbyAttendaceCheck)
        {
            GameNet.TCP?.SendEmpty(KX_ATTENDANCE_INFO_REQ);
            return;
        }

        CloseUI(eUItype.Lobby_EventPageUI);
        Screens.Expect(eUItype.Lobby_EventPageUI);
        GameNet.TCP?.SendEmpty(KX_ATTENDANCE_INFO_REQ);
        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
        CloseAfter(eUItype.Lobby_EventPageUI, eUItype.InventoryUI);
        Screens.Wait();
        HideCharacter();
    }

    public void OnClick_Emblem()
    {
        if (Screens.IsOpen(eUItype.EmbleUI))
            return;

        CloseUI(eUItype.EmbleUI);
        BeforeMoveTap(TapNumber.Emblem);
        GoTo(eUItype.EmbleUI);
    }

    /// <param name="type">The tab of the inventory to open.</param>
    public void OnClick_Inventory(int type)
    {
        var isOnTop = Screens.IsOpen(eUItype.InventoryUI) && !Screens.IsOpen(eUItype.LobbyShopUI);
        if (inven is not null || isOnTop)
            return;

        inven = StartRoutine(OpenInventory(type));
    }

    IEnumerator OpenInventory(int type)
    {
        yield return Engine.Wait.Seconds(InventoryDelay);
        CloseUI(eUItype.InventoryUI);
        BeforeMoveTap(TapNumber.Inventory);
        if (Screens.Open<InventoryUI>() is { } opened)
            opened.OpenMenu(type);

        CloseAfter(eUItype.InventoryUI, eUItype.Lobby_EventPageUI);
        SendRoomStatus(StatusType.Inventory);
        CloseSlideMenu();
        inven = null;
        Lobby?.CharacterObjSetting(PageState.Inventory, isMyProfile: true);
    }

    public void OnClick_BattlePass()
    {
        if (Screens.IsOpen(eUItype.Lobby_BattlePass))
            return;

        CloseSlideMenu();
        SendRoomStatus(StatusType.Other);
        CloseAfter(eUItype.Lobby_BattlePass, eUItype.InventoryUI);
        CloseAfter(eUItype.Lobby_BattlePass, eUItype.Lobby_EventPageUI);
        CloseUI(eUItype.Lobby_BattlePass);
        OnClick_BattlePassGO();
        HideCharacter();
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
        if (Screens.IsOpen(eUItype.LobbyMailUI))
            return;

        LobbyMailUI.Reload();
        CloseUI(eUItype.LobbyMailUI);
        GoTo(eUItype.LobbyMailUI);
    }

    public void OnClick_Clan()
    {
        if (Screens.IsOpen(eUItype.LobbyClanUI))
            return;

        CloseUI(eUItype.LobbyClanUI);
        GoTo(eUItype.LobbyClanUI);
    }

    public void OnClick_Friend()
    {
        if (Screens.IsOpen(eUItype.LobbyFriendsUI))
            return;

        CloseUI(eUItype.LobbyFriendsUI);
        FriendAlarm(false);
        GoTo(eUItype.LobbyFriendsUI);
    }

    /// <summary>Opens the options at the account tab.</summary>
    public void OnClick_Setting()
    {
        if (Screens.IsOpen(eUItype.Lobby_OptionUI))
            return;

        CloseUI(eUItype.Lobby_OptionUI);
        // This is not the index of the tab, which is 3.
        const int accountTab = 0;
        Lobby_OptionUI.openType = accountTab;
        GoTo(eUItype.Lobby_OptionUI);
    }

    public void OnClick_Rank()
    {
        if (Screens.IsOpen(eUItype.RankingUI))
            return;

        CloseUI(eUItype.RankingUI);
        GoTo(eUItype.RankingUI);
    }

    /// <summary>The page opens when the list of rooms has arrived.</summary>
    public void OnClick_GotoWaitingRoom()
    {
        CancelInventory();
        Screens.Expect(eUItype.Lobby_WaitingRoomUI);
        GameNet.TCP?.SendEmpty(KX_ROOMLIST_REQ);
        Screens.Wait();
    }

    /// <summary>Opens a page that doesn't need any data first.</summary>
    void GoTo(eUItype page)
    {
        Screens.OpenUI(page, bOverlap: false, bGetUI: false);
        SendRoomStatus(StatusType.Other);
        CloseAfter(page, eUItype.InventoryUI);
        CloseAfter(page, eUItype.Lobby_EventPageUI);
    }

    void HideCharacter() => Lobby?.CharacterObjSetting(PageState.None, isMyProfile: true);

    /// <summary>Called when the player has chosen another page before the inventory has opened.</summary>
    void CancelInventory()
    {
        inven?.Stop();
        inven = null;
    }

    /// <summary>Closes the current menu page as soon as the new one is open.</summary>
    /// <param name="openType">The new page.</param>
    public void CloseUI(eUItype openType)
    {
        if (openType != eUItype.InventoryUI)
            CancelInventory();

        var open = LobbyPage.FindOpenMenu();
        StartRoutine(CloseOnceOpen(openType, open));
    }

    /// <summary>Closes the open menu pages after an invitation has led to a room.</summary>
    public static void CloseMenuPages()
    {
        foreach (var page in LobbyPage.MenuPages)
        {
            Screens.CloseIfOpen(page);
            Screens.nowUI.Remove(page);
        }
    }

    /// <summary>
    /// Closes a page as soon as another one is open. <see cref="CloseUI"/> only closes the top one, and the shop leaves
    /// others open below it.
    /// </summary>
    void CloseAfter(eUItype opened, eUItype old)
    {
        if (Screens.IsOpen(old))
            StartRoutine(CloseOnceOpen(opened, old));
    }

    static IEnumerator CloseOnceOpen(eUItype opened, eUItype old)
    {
        yield return null;
        // Some pages open only after an answer from the server, or not at all.
        while (!Screens.IsOpen(opened))
        {
            if (!Screens.IsWaiting)
                yield break;

            yield return null;
        }

        // The shop leads back to the page on which the player needed something.
        var leadsBack = opened == eUItype.LobbyShopUI && old is eUItype.Lobby_EventPageUI or eUItype.InventoryUI;
        if (leadsBack && Screens.IsOpen(old))
            yield break;

        if (Screens.IsOpen(old))
            Screens.CloseUI(old);

        Screens.nowUI.Remove(old);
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
        // In spite of its name, it is false once a page was opened. Nothing reads it.
        Screens.isOpenWebView = false;
        WebViewManager.Instance.OpenWebView(address, left, top, right, bottom);
    }

    public void OnClick_Survival_Help(bool Active) => Survival_Help_Pop.SetActive(Active);
}
