namespace Ironveil.Tests;

/// <summary>The inventory of a player.</summary>
public abstract class InventoryFixture() : BelongingsFixture(sp: 1000, cash: 100)
{
    protected static InventoryUI Inventory => Screens.GetUI<InventoryUI>(true)!;

    /// <summary>The serial number of the weapon that the character in the inventory holds.</summary>
    protected static string? InHand =>
        EquipManager.GetLobbyCharacter()!.Get<Equip3>()!._Weapon.OrNull()?.My_ASN.ToString();

    protected static T Open<T>() where T : UIBase => Assert.IsType<T>(Screens.GetOpen<T>());

    /// <summary>Gives the player a consumable.</summary>
    protected void Hold(uint cid, uint count, uint days = 15000) =>
        User.kx_webitem[cid] = new KX_WEBITEM_DATA { item_code = cid, item_count = count, item_timeleft = days };

    /// <summary>Opens the inventory and clears the requests that this has sent.</summary>
    protected void OpenInventory(int menu = 0)
    {
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(menu);
        Host.Run(0.2);
        Requests();
    }

    /// <summary>The rows that the player sees: serial numbers, or item codes for consumables.</summary>
    protected static int[] Listed => [.. Inventory.grid.Owner.GetAllBelow<Item_Inentory>().Select(KeyOf)];

    protected static Item_Inentory Row(int key) => Inventory.Rows.Single(row => KeyOf(row) == key);

    static int KeyOf(Item_Inentory row) => row.T == Item_Inentory.ItemType.WebItem ? int.Parse(row.itemCode) : row.iasn;
}
