using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A character with its outfit.</summary>
public sealed class OwnedCharacter : SavedObject
{
    public const int OutfitSlotCount = 20;

    public int Serial { get; set; }

    public int Exp { get; set; }

    public int Wins { get; set; }

    public int Losses { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    /// <summary>A DEFINEID of the table Force.</summary>
    public int Army { get; set; }

    /// <summary>
    /// The serial numbers of the outfit items, in any order; 0 for an empty slot. The table Equipitems says where on
    /// the body each item belongs.
    /// </summary>
    public int[] Worn { get; set; } = new int[OutfitSlotCount];
}

/// <summary>The weapons and grenades that a player can choose together for a life in a match.</summary>
public sealed class Loadout : SavedObject
{
    public int Serial { get; set; }

    /// <summary>
    /// The serial numbers of the items, in the slots of <see cref="LoadoutRules"/>; 0 for an empty slot.
    /// </summary>
    public int[] Slots { get; set; } = new int[LoadoutRules.SlotCount];
}

/// <summary>A weapon or an outfit item.</summary>
public sealed class Item : Term
{
    public int Serial { get; set; }

    /// <summary>An ITEMCODE of the tables Weapon and Equipitems, at most 8 bytes long.</summary>
    public string Code { get; set; } = "";

    /// <summary>The durability, from 0 for broken to <see cref="ItemRules.FullDurability"/>.</summary>
    public int Condition { get; set; } = ItemRules.FullDurability;

    /// <summary>The level reached with upgrade kits.</summary>
    public int Grade { get; set; }
}

/// <summary>A consumable: a counted stack if it has no end date, otherwise an effect that lasts until then.</summary>
public sealed class Consumable : Term
{
    /// <summary>A CID of the table Webitems.</summary>
    public uint Code { get; set; }

    public int Count { get; set; }
}

/// <summary>An emblem or a title.</summary>
public sealed class Decoration : Term
{
    public int Id { get; set; }
}
