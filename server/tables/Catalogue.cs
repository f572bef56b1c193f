using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Weapons, outfit items and characters from the tables, by the numbers used in matches.</summary>
public sealed class Catalogue
{
    readonly Dictionary<string, WeaponKind> weapons;
    readonly Dictionary<string, int> clothes;
    readonly Dictionary<string, WornBonus> clothesBonuses;
    readonly Dictionary<int, WornBonus> emblemBonuses;
    readonly Dictionary<int, WornBonus> titleBonuses;
    readonly Dictionary<int, ushort> characters;

    public Catalogue()
    {
        weapons = Table.Read("Weapon").ToDictionary(r => r["ITEMCODE"], r => new WeaponKind(
            r["ITEMCODE"], (ushort)r.Int("CID"), r["NAME"], r.Int("GROUP"), r.Int("DAMAGE"),
            r.Int("firing_rate"), r.Int("ROUND"))
        { Slot = r.Int("SLOT"), Base = r["BASE"] });
        var outfitItems = Table.Read("Equipitems");
        clothes = outfitItems.ToDictionary(r => r["ITEMCODE"], r => r.Int("CID"));
        clothesBonuses = outfitItems.ToDictionary(r => r["ITEMCODE"], WornBonus.Read);
        emblemBonuses = Table.Read("EmblemList").ToDictionary(r => r.Int("ID"), WornBonus.Read);
        titleBonuses = Table.Read("TitleList").ToDictionary(r => r.Int("ID"), WornBonus.Read);
        characters = Table.Read("Force").ToDictionary(r => r.Int("DEFINEID"), r => (ushort)r.Int("UNIQUEID"));
    }

    public IReadOnlyCollection<WeaponKind> Weapons => weapons.Values;

    /// <summary>The knife of players who don't own one.</summary>
    public WeaponKind Knife => Weapons.First(w => w.Class == weaponType.MeleeWeapon);

    public IReadOnlyCollection<int> Armies => characters.Keys;

    public IReadOnlyCollection<int> Emblems => emblemBonuses.Keys;

    public IReadOnlyCollection<int> Titles => titleBonuses.Keys;

    /// <summary>Whether an ITEMCODE belongs to a weapon or an outfit item.</summary>
    public bool Contains(string code) => weapons.ContainsKey(code) || clothes.ContainsKey(code);

    public WeaponKind? Find(Item? item) => item is null ? null : weapons.GetValueOrDefault(item.Code);

    /// <summary>The CID of a weapon; 0 for none.</summary>
    public ushort WeaponNumber(Item? item) => Find(item)?.Number ?? 0;

    /// <summary>The CID of an outfit item; 0 for none.</summary>
    public int ClothesNumber(Item? item) => item is null ? 0 : clothes.GetValueOrDefault(item.Code);

    /// <summary>The bonuses of a player's outfit, emblem and title together.</summary>
    public WornBonus BonusOf(Account account)
    {
        var total = emblemBonuses.GetValueOrDefault(account.Emblem) + titleBonuses.GetValueOrDefault(account.Title);
        foreach (var serial in account.Character?.Worn ?? [])
            total += clothesBonuses.GetValueOrDefault(account.FindItem(serial)?.Code ?? "");

        return total;
    }

    /// <summary>The UNIQUEID of an army's character.</summary>
    public ushort CharacterNumber(int army) => characters.GetValueOrDefault(army);
}

/// <summary>What an outfit item, an emblem or a title does for the player who wears it.</summary>
/// <param name="Points">Additional experience in percent.</param>
public readonly record struct WornBonus(float Points, Armour Armour)
{
    public static WornBonus Read(TableRow row) => new(row.Float("ADD_POINT_2"),
        new Armour(row.Float("PROTECT_HEAD_2"), row.Float("PROTECT_UPPERBODY_2"), row.Float("PROTECT_LEGS_2")));

    public static WornBonus operator +(WornBonus a, WornBonus b) => new(a.Points + b.Points, a.Armour + b.Armour);
}

/// <param name="Group">
/// 111 knife, 112 pistol, 113 shotgun, 114 and 115 rifle, 116 and 120 machine gun, 117 sniper rifle.
/// </param>
public sealed record WeaponKind(string Code, ushort Number, string Name, int Group, int Damage, int RoundsPerMinute,
    int MagazineSize)
{
    /// <summary>0 primary, 1 secondary, 2 melee, 3 thrown.</summary>
    public int Slot { get; init; }

    /// <summary>The same for all variants of a weapon, which only differ in their paint.</summary>
    public string Base { get; init; } = "";

    public int? LoadoutSlot => LoadoutRules.SlotFor(Slot, Group);

    public weaponType Class => ItemRules.ClassOf(Group, Slot);
}
