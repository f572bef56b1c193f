using System.Text.Json.Serialization;

namespace Ironveil.Server;

/// <summary>Everything that is kept of a player.</summary>
public sealed class Account
{
    /// <summary>Nickname of a player who has not chosen one yet.</summary>
    public const string Nameless = "$0";

    /// <summary>The player's serial, from 1.</summary>
    public int Number { get; set; }

    /// <summary>What the sign-in service calls the player.</summary>
    public string Id { get; set; } = "";

    public string Nick { get; set; } = Nameless;

    public bool IsBarred { get; set; }

    public int Country { get; set; }

    public int Rank { get; set; }

    public int Cash { get; set; }

    public int Sp { get; set; }

    public int ClanCoins { get; set; }

    public int CoreCoins { get; set; }

    public int NormalCoins { get; set; }

    /// <summary>10 when there is nothing left to explain.</summary>
    public int TutorialStage { get; set; } = 10;

    /// <summary>Serial of the character in use.</summary>
    public int CurrentCharacter { get; set; }

    public int Emblem { get; set; }

    public int Title { get; set; }

    /// <summary>The last serial given to an item, a loadout or a character.</summary>
    public int LastSerial { get; set; }

    public List<OwnedCharacter> Characters { get; set; } = [];

    public List<Loadout> Loadouts { get; set; } = [];

    public List<Item> Items { get; set; } = [];

    public List<Consumable> Consumables { get; set; } = [];

    public List<Decoration> Emblems { get; set; } = [];

    public List<Decoration> Titles { get; set; } = [];

    public bool HasName => Nick != Nameless;

    /// <summary>The character in use.</summary>
    [JsonIgnore]
    public OwnedCharacter? Character => Characters.Find(c => c.Serial == CurrentCharacter) ?? Characters.FirstOrDefault();

    public Item? FindItem(int serial) => serial == 0 ? null : Items.Find(i => i.Serial == serial);

    public int NextSerial() => ++LastSerial;
}

/// <summary>A character with its record and what it wears.</summary>
public sealed class OwnedCharacter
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
public sealed class Loadout
{
    public const int Main = 0, Second = 5, Grenades = 10, Knife = 13;

    public const int SlotCount = 17;

    public int Serial { get; set; }

    /// <summary>Item serials of the 17 slots: 0 main weapon, 5 pistol, 10 to 12 grenades, 13 knife; 0 for an empty one.</summary>
    public int[] Slots { get; set; } = new int[SlotCount];
}

/// <summary>A weapon or a piece of equipment.</summary>
public sealed class Item
{
    /// <summary>Days of an item that never runs out.</summary>
    public const int ForEver = 15000;

    public int Serial { get; set; }

    /// <summary>ITEMCODE of the tables Weapon and Equipitems, at most 8 bytes.</summary>
    public string Code { get; set; } = "";

    /// <summary>From 0 for worn out to 10000 for new.</summary>
    public int Condition { get; set; } = 10000;

    public int Days { get; set; } = ForEver;

    public int Grade { get; set; }
}

/// <summary>An item that is used up.</summary>
public sealed class Consumable
{
    public uint Code { get; set; }

    public uint Days { get; set; }

    public int Count { get; set; }
}

/// <summary>An emblem or a title.</summary>
public sealed class Decoration
{
    public int Id { get; set; }

    public int Days { get; set; } = Item.ForEver;
}
