using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Everything stored about a player. Each feature adds its own record in a part of this class in its folder. Stored
/// properties go through <see cref="Row.Touch"/>, so that changes are saved.
/// </summary>
public sealed partial class Account : Row
{
    /// <summary>The nickname of a player who hasn't chosen one yet.</summary>
    public const string NoName = "$0";

    /// <summary>The player's id at the sign-in service.</summary>
    public string Id { get; set => field = Touch(value); } = "";

    public string Nick { get; set => field = Touch(value); } = NoName;

    /// <summary>Whether the player is banned.</summary>
    public bool IsBarred { get; set => field = Touch(value); }

    /// <summary>The number of a country in the client's list; 0 if none was chosen.</summary>
    public int Country { get; set => field = Touch(value); }

    public int Rank { get; set => field = Touch(value); }

    public int Cash { get; set => field = Touch(value); }

    public int Sp { get; set => field = Touch(value); }

    /// <summary>Displayed by the client, but nothing gives or costs clan coins.</summary>
    public int ClanCoins { get; set => field = Touch(value); }

    // The client receives these, but never uses them.
    public int CoreCoins { get; set => field = Touch(value); }

    public int NormalCoins { get; set => field = Touch(value); }

    /// <summary>
    /// 10 when the tutorial is finished, as for bots. New players start at 0, see
    /// <see cref="AccountStore.FindOrCreate"/>.
    /// </summary>
    public int TutorialStage { get; set => field = Touch(value); } = 10;

    /// <summary>The serial number of the selected character.</summary>
    public int CurrentCharacter { get; set => field = Touch(value); }

    /// <summary>The id of the displayed emblem; 0 for none.</summary>
    public int Emblem { get; set => field = Touch(value); }

    /// <summary>The id of the displayed title; 0 for none.</summary>
    public int Title { get; set => field = Touch(value); }

    /// <summary>The last serial number used for an item, a loadout or a character.</summary>
    public int LastSerial { get; set => field = Touch(value); }

    public List<OwnedCharacter> Characters { get => Touch(field); set => field = Touch(value); } = [];

    public List<Loadout> Loadouts { get => Touch(field); set => field = Touch(value); } = [];

    public List<Item> Items { get => Touch(field); set => field = Touch(value); } = [];

    public List<Consumable> Consumables { get => Touch(field); set => field = Touch(value); } = [];

    public List<Decoration> Emblems { get => Touch(field); set => field = Touch(value); } = [];

    public List<Decoration> Titles { get => Touch(field); set => field = Touch(value); } = [];

    /// <summary>The balances of <see cref="GoodsKind"/> other than SP and cash.</summary>
    public Dictionary<GoodsKind, int> Coins { get => Touch(field); set => field = Touch(value); } = [];

    public bool HasName => Nick != NoName;

    /// <summary>The selected character.</summary>
    public OwnedCharacter? Character =>
        Characters.Find(c => c.Serial == CurrentCharacter) ?? Characters.FirstOrDefault();

    /// <summary>A balance. Only the <see cref="Transactions"/> may change it.</summary>
    public int this[GoodsKind balance]
    {
        get => balance switch { GoodsKind.Sp => Sp, GoodsKind.Cash => Cash, _ => Coins.GetValueOrDefault(balance) };
        internal set
        {
            if (balance == GoodsKind.Sp)
                Sp = value;
            else if (balance == GoodsKind.Cash)
                Cash = value;
            else
                Coins[balance] = value;
        }
    }

    public Consumable? FindConsumable(int cid) => Consumables.Find(c => c.Code == cid);

    public List<Decoration> Decorations(GoodsKind kind) => kind == GoodsKind.Emblem ? Emblems : Titles;

    public Item? FindItem(int serial) => serial == 0 ? null : Items.Find(i => i.Serial == serial);

    public int NextSerial() => ++LastSerial;

    /// <summary>Removes an item, also from loadouts and characters.</summary>
    public void Remove(Item item)
    {
        Items.Remove(item);
        foreach (var slots in Loadouts.Select(l => l.Slots).Concat(Characters.Select(c => c.Worn)))
            slots.AsSpan().Replace(item.Serial, 0);
    }

    /// <summary>Puts another weapon, or none, into the slots of the loadouts that contain this one.</summary>
    public void Replace(Item weapon, Item? other)
    {
        foreach (var loadout in Loadouts)
            loadout.Slots.AsSpan().Replace(weapon.Serial, other?.Serial ?? 0);
    }

    /// <summary>Removes all items that have expired.</summary>
    public void RemoveExpired(DateTimeOffset now)
    {
        foreach (var item in Items.FindAll(i => i.HasExpired(now)))
            Remove(item);

        Consumables.RemoveAll(c => c.HasExpired(now));
        if (Emblems.RemoveAll(e => e.HasExpired(now)) > 0 && !Emblems.Exists(e => e.Id == Emblem))
            Emblem = 0;

        if (Titles.RemoveAll(t => t.HasExpired(now)) > 0 && !Titles.Exists(t => t.Id == Title))
            Title = 0;
    }

    protected internal override bool IsValid() =>
        Id.Length > 0
        && Characters.TrueForAll(c => c is { Worn.Length: OwnedCharacter.OutfitSlotCount })
        && Loadouts.TrueForAll(l => l is { Slots.Length: LoadoutRules.SlotCount })
        && Items.Concat<Term>(Consumables).Concat(Emblems).Concat(Titles).All(t => t is not null);
}
