using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// Server messages about selling, repairing, using, enchanting and dismantling items.
public sealed partial class Network_Lobby
{
    MessageHandlers InventoryHandlers() => new()
    {
        { KX_SELLITEM_ACK, GameServer_SellItem_ACK },
        { KX_REPAIRITEM_ACK, GameServer_RepairItem_ACK },
        { KX_SETITEMATTRIBUTE_ACK, GameServer_SetItemMattribute_Ack },
        { KX_ENCHANT_ACK, GameServer_KX_Enchant_Ack },
        { KX_RECYCLE_COIN_NOTICE, GameServer_Recycle_Coin_notice },
        { KX_RECYCLE_WEAPON_ACK, GameServer_Recycle_Weapon_req },
        { KX_BUYWARESERIAL_NOTICE, GameServer_BuyWareSerial_Notice },
        { KX_PLATFORM_DECOMPOSITION_ACK, GameServer_Platform_Decomposition },
    };

    /// <summary>The answer doesn't name the item. It also applies if the player has closed the popup since.</summary>
    void GameServer_SellItem_ACK(Packet packet)
    {
        packet.Read(out sbyte result);
        // Servers have a number for each reason, but the player sees the same text for all of them.
        var isRefused = result is >= -6 and <= -1 or -98 or -99;
        if (isRefused)
            CallFailedSell();

        if (result != 1 || UIManager.instance.GetUI<InventorySellPopup>(false) is not { } popup)
            return;

        popup.DestoryItem();
        popup.OnClose();
        InventoryTexts.ShowMessage(InventoryTexts.Sale, InventoryTexts.Sold);
    }

    public void CallFailedSell()
    {
        if (UIManager.instance.GetUI<InventorySellPopup>(false) is not { } popup)
            return;

        popup.OnClose();
        InventoryTexts.ShowMessage(InventoryTexts.Sale, InventoryTexts.SaleFailed);
    }

    void GameServer_RepairItem_ACK(Packet packet)
    {
        packet.Read(out sbyte result);
        packet.Read(out int serial);
        // Some servers send a refusal instead of the serial number.
        var outcome = serial < 0 ? serial : result;
        switch (outcome)
        {
            case 1:
                Repaired(serial);
                break;
            case -1: // refused without a message
                EndRepair(text: null);
                break;
            // These reasons have the same text. Anything below sbyte.MinValue is a wrong serial number, not a reason.
            case -3 or -5 or -6 or -7 or -98 or -99 or < sbyte.MinValue:
                RepairFailCall();
                break;
            // After the following refusals, the repair popup stays open.
            case -4 or -8:
                InventoryTexts.ShowMessage(InventoryTexts.Repair, InventoryTexts.IsWhole);
                break;
            case -9:
                InventoryTexts.ShowMessage(InventoryTexts.Repair, InventoryTexts.Unrepairable);
                break;
        }
    }

    void Repaired(int serial)
    {
        if (!lobbyuserData.kx_item.TryGetValue(serial, out var weapon))
        {
            InventoryTexts.ShowMessage(InventoryTexts.Repair, InventoryTexts.RepairFailed);
            return;
        }

        weapon.duration = ItemRules.FullDurability;
        lobbyuserData.kx_item[serial] = weapon;
        // If the player repairs several weapons, there is an answer for each, and the popup stays open until the last.
        var popup = UIManager.instance.GetUI<InventoryRepairPopup>(false);
        var isLast = popup is null || popup.TurnOffReapir();
        if (isLast || !UIManager.instance.IsOpen<InventoryRepairPopup>())
            EndRepair(InventoryTexts.Repaired);
    }

    public void RepairFailCall() => EndRepair(InventoryTexts.RepairFailed);

    static void EndRepair(int? text)
    {
        UIManager.instance.StopWaiting();
        if (UIManager.instance.GetOpen<InventoryRepairPopup>() is not { } popup)
            return;

        popup.OnClose();
        if (text is not null)
            InventoryTexts.ShowMessage(InventoryTexts.Repair, text.Value);
    }

    /// <summary>
    /// A consumable was used or a package opened. If the player didn't use it in the inventory, its meaning depends on
    /// the open page.
    /// </summary>
    void GameServer_SetItemMattribute_Ack(Packet packet)
    {
        const sbyte notNow = -90;

        packet.Read(out sbyte result);
        var screens = UIManager.instance;
        var inventory = UsingInventory ?? screens.GetOpen<InventoryUI>();
        if (UsingInventory is null && screens.IsOpen(eUItype.LobbyShopUI))
        {
            InventoryTexts.ShowMessage(Texts.Package, result == 1 ? Texts.ThanksForBuying : Texts.NotBought);
            screens.CloseIfOpen(eUItype.Popup_Info);
        }
        else if (inventory is not null)
        {
            if (result == 1)
            {
                ItemUsed(inventory);
                return;
            }

            var text = result == notNow ? InventoryTexts.NotNow : InventoryTexts.UseFailed;
            InventoryTexts.ShowMessage(InventoryTexts.Use, text);
        }
        else if (screens.IsOpen(eUItype.LobbyMailUI))
        {
            if (result == 1)
                LobbyMailUI.Reload();
            else
                InventoryTexts.ShowMessage(Texts.Package, Texts.NotBought);
        }
    }

    /// <summary>
    /// The inventory if the current message answers the use of one of its items. The player may have left the page
    /// since.
    /// </summary>
    static InventoryUI? UsingInventory =>
        GameNet.TCP?.OpenRequests.Answered == RequestKind.ItemUse
            && UIManager.instance.GetUI<InventoryUI>(false) is { IsUsingItem: true } inventory
            ? inventory
            : null;

    /// <summary>
    /// Updates the row of the consumable, and applies what the player did with it: a new name, or a new colour for it.
    /// <see cref="Restore"/> contains either of them.
    /// </summary>
    void ItemUsed(InventoryUI inventory)
    {
        const int colourTitle = 2600, colourChanged = 2602, nameTitle = 2603, nameChanged = 2605;

        var screens = UIManager.instance;
        var used = inventory.EndItemUse();
        if (used == ItemRules.NameColour)
        {
            screens.CloseIfOpen(eUItype.Popup_ColorCodeName);
            lobbyuserData.color_codename = Restore;
            Restore = "";
            Screen<Lobby_MainUI>()?.NickNameColorChange();
            InventoryTexts.ShowMessage(colourTitle, colourChanged);
        }
        else if (used == ItemRules.NameChange)
        {
            screens.CloseIfOpen(eUItype.Popup_Create_Nickname);
            lobbyuserData.nick = Restore;
            Restore = "";
            Screen<Lobby_MainUI>()?.NickNameChenage();
            InventoryTexts.ShowMessage(nameTitle, nameChanged);
        }
        else if (screens.GetOpen<Popup_ItemUse>() is { } useMany)
        {
            useMany.SubtractionCout();
        }
        else if (used != 0)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Use, InventoryTexts.Used);
        }
    }

    void GameServer_KX_Enchant_Ack(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out byte grade);
        packet.Read(out byte _);
        packet.Read(out int serial);
        packet.Read(out int _);
        UIManager.instance.StopWaiting();
        const int failed = 0, succeeded = 1, lowered = 4;
        switch (result)
        {
            case failed:
                Screen<Popup_Enchant>()?.EnchantFaileShow(grade, serial);
                break;
            case succeeded:
                Screen<Popup_Enchant>()?.EnchantSuccessShow(grade, serial);
                break;
            case lowered:
                Screen<Popup_Enchant>()?.EnchantRelegationShow(grade, serial);
                break;
            default:
                if (FindEnchantRefusal(result) is { } text)
                    ShowMessage(InventoryTexts.Enchant, text);

                break;
        }
    }

    /// <summary>The text for a result with which the weapon stays unchanged; null for unknown results.</summary>
    static int? FindEnchantRefusal(int result) => result switch
    {
        2 => 3603, // the weapon can't be upgraded
        3 => 3604, // the kit is for other weapons
        5 => 3606, // already at the highest level
        -1 => 3607, // not the player's weapon
        -2 => 3608, // no kit
        -3 => 3609, // not permanent
        -4 => 3610, // needs a repair
        -6 => 3611, // not started
        _ => null,
    };

    /// <summary>
    /// Another answer after an item was dismantled. The local server only sends the one that
    /// <see cref="GameServer_Platform_Decomposition"/> reads.
    /// </summary>
    void GameServer_Recycle_Weapon_req(Packet packet)
    {
        packet.Read(out int result);
        if (result < 0 || UIManager.instance.GetOpen<InventoryDestoryPopup>() is not { } popup)
            return;

        InventoryDestoryPopup.DestoryCallItem();
        popup.OnClose();
    }

    void GameServer_Platform_Decomposition(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out int result);
        packet.Read(out int coins);
        UIManager.instance.StopWaiting();
        var isWeapon = InventoryDestoryPopup.isDismantleWeapon;
        if (result < 0)
        {
            var text = result switch
            {
                -1 => 2655, // not the player's item
                -2 => 2656, // can't be dismantled
                -3 => 2657, // too many coins
                _ => 2658, // another error
            };
            ShowMessage(InventoryTexts.Dismantling(isWeapon), text);
        }

        if (result != 1)
            return;

        InventoryDestoryPopup.DestoryCallItem();
        UIManager.instance.Open<Popup_Result_DecompositionUI>(isWeapon, coins);
    }

    /// <summary>
    /// The serial numbers of the loadouts C and D. <see cref="Loadouts.FixCount"/> creates them with the number 0; if
    /// it hasn't done so yet, they are added here. The local server doesn't send this message.
    /// </summary>
    void GameServer_BuyWareSerial_Notice(Packet packet)
    {
        var loadouts = lobbyuserData.kx_ware;
        for (var i = 0; i < LoadoutRules.MaxCount - LoadoutRules.DefaultCount; i++)
        {
            packet.Read(out int serial);
            // The server has already sent the numbers of A and B.
            var index = loadouts.FindIndex(l => l.iwsn == 0);
            if (index >= LoadoutRules.DefaultCount)
                loadouts[index] = loadouts[index] with { iwsn = serial };
            else if (loadouts.Count < LoadoutRules.MaxCount)
                Loadouts.Add(serial);
        }
    }
}
