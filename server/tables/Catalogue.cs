using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Weapons, outfit items and characters from the tables, by the numbers used in matches.</summary>
public sealed class Catalogue
{
    readonly Dictionary<string, WeaponKind> weapons;
    readonly Dictionary<string, int> clothes;
    readonly Dictionary<int, ushort> characters;

    public Catalogue()
    {
        weapons = Table.Read("Weapon").ToDictionary(r => r["ITEMCODE"], r => new WeaponKind(
            r["ITEMCODE"], (ushort)r.Int("CID"), r["NAME"], r.Int("GROUP"), r.Int("DAMAGE"),
            r.Int("firing_rate"), r.Int("ROUND"))
        { Slot = r.Int("SLOT"), Base = r["BASE"] });
        clothes = Table.Read("Equipitems").ToDictionary(r => r["ITEMCODE"], r => r.Int("CID"));
        Emblems = Table.Read("EmblemList").Select(r => r.Int("ID")).ToArray();
        Titles = Table.Read("TitleList").Select(r => r.Int("ID")).ToArray();
        characters = Table.Read("Force").ToDictionary(r => r.Int("DEFINEID"), r => (ushort)r.Int("UNIQUEID"));
    }

    public IReadOnlyCollection<WeaponKind> Weapons => weapons.Values;

    /// <summary>The knife of players who don't own one.</summary>
    public WeaponKind Knife => Weapons.First(w => w.Class == weaponType.MeleeWeapon);

    public IReadOnlyCollection<int> Armies => characters.Keys;

    public IReadOnlyCollection<int> Emblems { get; }

    public IReadOnlyCollection<int> Titles { get; }

    /// <summary>Whether an ITEMCODE belongs to a weapon or an outfit item.</summary>
    public bool Contains(string code) => weapons.ContainsKey(code) || clothes.ContainsKey(code);

    public WeaponKind? Find(Item? item) => item is null ? null : weapons.GetValueOrDefault(item.Code);

    /// <summary>The CID of a weapon; 0 for none.</summary>
    public ushort WeaponNumber(Item? item) => Find(item)?.Number ?? 0;

    /// <summary>The CID of an outfit item; 0 for none.</summary>
    public int ClothesNumber(Item? item) => item is null ? 0 : clothes.GetValueOrDefault(item.Code);

    /// <summary>The UNIQUEID of an army's character.</summary>
    public ushort CharacterNumber(int army) => characters.GetValueOrDefault(army);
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
