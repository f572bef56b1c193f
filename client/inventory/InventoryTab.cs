namespace Ironveil.Client;

/// <summary>The lists of the inventory.</summary>
public enum InventoryTab
{
    Weapons = 0,
    Characters = 1,
    Rifles = 2,
    SniperRifles = 3,
    MachineGuns = 4,
    Secondaries = 5,
    Costumes = 6,

    // In the order of equipType.
    Head = 7,
    Face = 8,
    Chest = 9,
    Arm = 10,
    Leg = 11,
    Foot = 12,
    Accessory = 13,
    Suit = 14,
    Mask = 15,

    Consumables = 16,
    Melee = 17,
    Thrown = 18,
    Men = 19,
    Women = 20,
    Primaries = 21,
}
