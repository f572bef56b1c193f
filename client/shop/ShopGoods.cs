namespace Ironveil.Client;

/// <summary>
/// The goods at which the shop can be opened, in <see cref="LobbyTopUI.curInvenType"/> and <see
/// cref="InventoryUI.openShopType"/>.
/// </summary>
public enum ShopGoods
{
    Weapons = 1,
    SniperRifles = 2,
    Secondaries = 3,
    Melee = 4,
    Thrown = 5,
    Characters = 6,

    // 7 to 13 are the parts of an outfit, in the order of equipType.
    Head = 7,
    Accessory = 13,

    Consumables = 14,
    Packages = 15,
    Rifles = 16,
}
