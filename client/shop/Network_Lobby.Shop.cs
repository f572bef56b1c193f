using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Server messages about purchases.
public sealed partial class Network_Lobby
{
    MessageHandlers ShopHandlers() => new()
    {
        { KX_BUYCHARACTER_ACK, GameServer_BuyCharacter_Ack },
        { KX_BUYARMS_ACK, GameServer_BuyItem_Ack },
        { KX_CHECKBALANCE_ACK, GameServer_CheckBalnce_Ack },
        { KX_BUYDIRECTUSECASHITEM_ACK, GameServer_BuyDirectUseCashItem_Ack },
        { KX_PLATFORM_BUY_MONEY_NOTICE, GameServer_Platform_Buy_Money_Notice },
        { KX_PLATFORM_BUY_PAKAGEITEM_NOTICE, GameServer_Platform_Buy_PakageItem_Notice },
        { KX_PLATFORM_BUY_MONTHPACKAGE_ACK, GameServer_Buy_MonthPackage_ACK },
        { KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, GameServer_Check_MonthPackage_ACK },
        { KX_PLATFORM_PAGEURL_INFO_ACK, GameServer_Platform_Pageurl_Info_Ack },
        { KX_PLATFORM_WEBSHOPID_NOTICE, GameServer_Platform_Webshop_Notice },
    };

    static void GameServer_CheckBalance_Req() => SendEmpty(KX_CHECKBALANCE_REQ);

    void GameServer_CheckBalnce_Ack(Packet packet)
    {
        packet.Read(out lobbyuserData.cash);
        Screen<LobbyTopUI>()?.UpdateMoney();
    }

    void GameServer_BuyCharacter_Ack(Packet packet)
    {
        packet.Read(out sbyte result);
        Screen<LobbyShopUI>()?.Buy_CashItem_Ack(result);
    }

    /// <summary>The player bought a weapon or outfit item, or received one from a box or a mail.</summary>
    void GameServer_BuyItem_Ack(Packet packet)
    {
        var shop = Screen<LobbyShopUI>();
        packet.Read(out sbyte result);
        if (result != Purchase.Done)
        {
            shop?.Buy_CashItem_Ack(result);
            return;
        }

        var item = ReadBoughtItem(packet);
        var isNew = !lobbyuserData.kx_item.TryGetValue(item.iasn, out var before);
        // A new item is stored with all its fields. An owned one only gets its new time and full durability.
        lobbyuserData.kx_item.TryAdd(item.iasn, item);
        lobbyuserData.GrantItem(item.iasn, item.itemcode, item.timeleft, item.itemvalue, hasFullDurability: true);
        if (isNew && Tutorial.Instance.tutorial_Type == Tutorial_Type.WeaponShop)
            TakeAsMainWeapon(lobbyuserData.kx_item[item.iasn]);

        if (UsingInventory is null && VisibleScreen<LobbyShopUI>() is not null)
        {
            GameServer_CheckBalance_Req();
            shop!.Buy_CashItem_Ack(result);
        }
        else if ((UsingInventory ?? VisibleScreen<InventoryUI>()) is { } inventory)
        {
            var addedDays = isNew || ItemLook.IsPermanent(item.timeleft)
                ? item.timeleft
                : item.timeleft - before.timeleft;
            Popup_RewardResultMessageUI.Open()?.Init_OpenRandomBox(item.itemcode, addedDays);
            inventory.RandomBoxOpened();
        }
        else if (VisibleScreen<LobbyMailUI>() is not null)
        {
            LobbyMailUI.Reload();
        }
    }

    static KX_ITEM ReadBoughtItem(Packet packet)
    {
        var item = new KX_ITEM { missionf = "" };
        packet.Read(out item.iasn);
        packet.Read(out item.timeleft);
        packet.Read(out item.itemvalue);
        packet.Read(out item.enchant_grade);
        packet.Read(out item.enchant_grade2);
        packet.Read(out item.enchant_type);
        packet.Read(out item.itemcode);
        return item;
    }

    /// <summary>The tutorial's match uses what was bought in it. Only a primary weapon fits into that slot.</summary>
    void TakeAsMainWeapon(KX_ITEM item)
    {
        if (lobbyuserData.kx_ware is not [var first, ..] || ItemLook.WeaponNumber(item.itemcode, "SLOT") != 0)
            return;

        first.iware[LoadoutRules.Primary] = item.iasn;
        lobbyuserData.SetWareAndEquip();
        Loadouts.Save();
    }

    /// <summary>
    /// The player bought a consumable or received one by mail. For a package or several pieces, the CID is 0, and the
    /// goods follow in separate messages.
    /// </summary>
    void GameServer_BuyDirectUseCashItem_Ack(Packet packet)
    {
        var shop = Screen<LobbyShopUI>();
        packet.Read(out sbyte result);
        packet.Read(out uint cid);
        if (result != Purchase.Done)
        {
            shop?.Buy_CashItem_Ack(result);
            return;
        }

        if (cid != 0)
        {
            packet.Read(out int days);
            lobbyuserData.GrantWebItem(cid, (uint)days);
        }

        if (VisibleScreen<LobbyShopUI>() is not null || VisibleScreen<Popup_Event>() is not null)
        {
            GameServer_CheckBalance_Req();
            shop?.Buy_CashItem_Ack(result);
        }
        else if (VisibleScreen<LobbyMailUI>() is not null)
        {
            LobbyMailUI.Reload();
        }
        else
        {
            // Outside of the shop, only survival boosters are sold, on the lobby's main page.
            GameServer_CheckBalance_Req();
            var lobby = UIManager.instance.GetUI<Lobby_MainUI>(false);
            lobby?._Lobby_Survivor_Booster.OrNull()?.result_buy_survivorboost(result);
        }
    }

    /// <summary>The new balance after money was bought: cash for kind 1, otherwise SP.</summary>
    void GameServer_Platform_Buy_Money_Notice(Packet packet)
    {
        packet.Read(out int kind);
        if (kind == 1)
            packet.Read(out lobbyuserData.cash);
        else
            packet.Read(out lobbyuserData.salary);

        GameServer_CheckBalance_Req();
        Screen<LobbyTopUI>()?.UpdateMoney();
        UIManager.instance.CloseIfOpen(eUItype.Popup_Info);
        ShowMessage(Texts.Bought, Texts.ThanksForBuying);
    }

    /// <summary>A package that was paid for outside the game is opened at once.</summary>
    static void GameServer_Platform_Buy_PakageItem_Notice(Packet packet)
    {
        packet.Read(out sbyte _);
        packet.Read(out uint cid);
        UIManager.instance.GetUI<InventoryUI>(false)?.webitem = null;
        GameNet.TCP!.Send(KX_SETITEMATTRIBUTE_REQ, p =>
        {
            // Packages have no attribute, and clients always send this value.
            const string unused = "1003";
            p.Write((ushort)cid);
            p.Write(unused);
        });
    }

    static void GameServer_Buy_MonthPackage_ACK(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out int itemId);
        UIManager.instance.StopWaiting();
        ShowMessage(Texts.Package, Texts.ThanksForBuying);
        Screen<Lobby_MainUI>()?.MonthPackage_Req(itemId);
        Screen<LobbyTopUI>()?.SendMailCheck();
    }

    /// <summary>Whether the player has a month package.</summary>
    static void GameServer_Check_MonthPackage_ACK(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out int itemId);
        var lobby = Screen<Lobby_MainUI>();
        if (result != Purchase.Done)
        {
            // The lobby asks for this whenever it opens, and then a missing package needs no message. Only a player who
            // is buying one in this popup gets it.
            if (VisibleScreen<Popup_Info>() is null)
                return;

            UIManager.instance.StopWaiting();
            ShowMessage(Texts.Package, Texts.NotBought);
            return;
        }

        packet.Read(out int _);
        packet.Read(out string _);
        if (itemId == Lobby_MainUI.MonthPackage1ID)
            lobby?.IsPrivatePKG = true;
        else if (itemId == Lobby_MainUI.MonthPackage2ID)
            lobby?.IsGeneralPKG = true;

        UIManager.instance.CloseIfOpen(eUItype.Popup_Info);
        VisibleScreen<LobbyShopUI>()?.ItemShop.RefreshItems();
    }

    /// <summary>Addresses of web pages, which the game doesn't use.</summary>
    static void GameServer_Platform_Pageurl_Info_Ack(Packet packet)
    {
    }

    void GameServer_Platform_Webshop_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.webShopId);
        Screen<Lobby_MainUI>()?.ShowWebShop();
    }
}
