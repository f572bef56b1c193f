namespace Ironveil.Client;

// Opens the popups for repairing, selling and dismantling, and finishes the use of an item.
public partial class InventoryUI
{
    public void OpenReapir(int isn, SceneObject? row)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(isn, out var weapon))
            return;

        if (weapon.duration >= ItemRules.FullDurability)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Repair, InventoryTexts.IsWhole);
            return;
        }

        if (!Screens.MayRequest(RequestKind.Repair))
            return;

        var price = ItemRules.RepairSp(weapon.duration);
        List<SceneObject> rows = row is null ? [] : [row];
        Open<InventoryRepairPopup>()?.GetInfo([isn], price, rows, isAllRepair: false);
    }

    public void RepairAllWeapone()
    {
        var damaged = lobbyuserdata.kx_item.Values
            .Where(i => ItemRules.IsWeapon(i.itemcode) && i.duration < ItemRules.FullDurability)
            .ToArray();
        if (damaged.Length == 0)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Repair, InventoryTexts.NothingToRepair);
            return;
        }

        if (!Screens.MayRequest(RequestKind.Repair))
            return;

        var price = ItemRules.RepairCash(damaged.Sum(i => ItemRules.FullDurability - i.duration));
        List<int> serials = [.. damaged.Select(i => i.iasn)];
        List<SceneObject> rows = [.. Rows.Select(r => r.Owner)];
        Open<InventoryRepairPopup>()?.GetInfo(serials, price, rows, isAllRepair: true);
    }

    public void OpenSell(int isn, SceneObject? row)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(isn, out var item))
            return;

        var price = ItemLook.ResalePrice(item.itemcode);
        if (IsEquipped(isn))
            InventoryTexts.ShowMessage(InventoryTexts.InUse, InventoryTexts.UnequipToSell);
        else if (price <= 0 || !ItemLook.IsPermanent(item.timeleft))
            InventoryTexts.ShowMessage(InventoryTexts.Sale, InventoryTexts.Unsellable);
        else if (Screens.MayRequest(RequestKind.Sale))
            Open<InventorySellPopup>()?.GetInfo(isn, row, price);
    }

    public void OpenDestory(int isn, SceneObject? row)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(isn, out var item))
            return;

        var isWeapon = ItemRules.IsWeapon(item.itemcode);
        var title = InventoryTexts.Dismantling(isWeapon);
        var hasExpired = item.timeleft == 0;
        if (IsEquipped(isn))
            InventoryTexts.ShowMessage(title, isWeapon ? InventoryTexts.UnequipWeapon : InventoryTexts.TakeOffCostume);
        else if (!hasExpired && !ItemLook.IsPermanent(item.timeleft))
            InventoryTexts.ShowMessage(title, isWeapon ? InventoryTexts.WeaponIsTimed : InventoryTexts.CostumeIsTimed);
        else if (Screens.MayRequest(RequestKind.Dismantling))
            Open<InventoryDestoryPopup>()?.GetInfo(isn, row);
    }

    static bool IsEquipped(int serial) =>
        lobbyuserdata.kx_ware.Exists(loadout => loadout.iware.Contains(serial))
            || lobbyuserdata.MainCharacter is { } main && Costumes.Wears(main, serial);

    /// <summary>Opens the popup, or returns the one that is already open.</summary>
    public static T? Open<T>() where T : UIBase => Screens.Open<T>() ?? Screens.GetOpen<T>();

    /// <summary>Called when an item was sold or dismantled. Another character may still have been wearing it.</summary>
    public static void RemoveItem(int serial, SceneObject? row)
    {
        Screens.GetUI<InventoryUI>(true)?.removeWeaponeInvenItem(row, serial);
        lobbyuserdata.kx_item.Remove(serial);
        foreach (var character in lobbyuserdata.kx_character)
            Costumes.TakeOff(character, serial);
    }

    /// <summary>Remembers the row of the item that the player is using, until the server has answered.</summary>
    public void RestoreWebItemUseItem(SceneObject? row) => webitem = row;

    /// <summary>Called when the server has used the remembered consumable.</summary>
    /// <returns>Its CID, or 0 if none was remembered.</returns>
    public uint EndItemUse()
    {
        var cid = usedItem;
        webitem = null;
        Item_Inentory.webItemUseSuccess(cid);
        return cid;
    }

    /// <summary>Called when the player has received the contents of a box.</summary>
    public void RandomBoxOpened()
    {
        EndItemUse();
        // This popup uses several pieces in a row. No box opens it at the moment, see Item_Inentory.OneAtATime.
        Screens.CloseIfOpen(eUItype.Popup_ItemUse);
        if (Owner.IsShown)
            InventoryRenew();
    }
}
