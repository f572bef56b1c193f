using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A character with its record and what it wears.</summary>
public sealed class OwnedCharacter : Kept
{
    public const int WornPlaces = 20;

    public int Serial { get; set; }

    public int Exp { get; set; }

    public int Wins { get; set; }

    public int Losses { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    /// <summary>DEFINEID of the table Force.</summary>
    public int Army { get; set; }

    /// <summary>Item serials of the 20 places, 0 for an empty one.</summary>
    public int[] Worn { get; set; } = new int[WornPlaces];
}

/// <summary>A set of weapons.</summary>
public sealed class Loadout : Kept
{
    public const int SlotCount = 17;

    public int Serial { get; set; }

    /// <summary>Item serials, in the slots of <see cref="LoadoutRules"/>; 0 for an empty one.</summary>
    public int[] Slots { get; set; } = new int[SlotCount];
}

/// <summary>A weapon or a piece of equipment.</summary>
public sealed class Item : Term
{
    public int Serial { get; set; }

    /// <summary>ITEMCODE of the tables Weapon and Equipitems, at most 8 bytes.</summary>
    public string Code { get; set; } = "";

    /// <summary>From 0 for worn out to <see cref="ItemRules.Whole"/>.</summary>
    public int Condition { get; set; } = ItemRules.Whole;

    public int Grade { get; set; }
}

/// <summary>An item that is used up: a counted stack if it has no end, else one that acts until then.</summary>
public sealed class Consumable : Term
{
    public uint Code { get; set; }

    public int Count { get; set; }
}

/// <summary>An emblem or a title.</summary>
public sealed class Decoration : Term
{
    public int Id { get; set; }
}
