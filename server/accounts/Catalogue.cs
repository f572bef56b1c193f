using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What the tables say of weapons, clothes and characters, by the numbers that a match knows them by.</summary>
public sealed class Catalogue
{
    readonly Dictionary<string, WeaponKind> weapons;
    readonly Dictionary<string, int> clothes;
    readonly Dictionary<int, ushort> figures;

    public Catalogue()
    {
        weapons = Read("Weapon").ToDictionary(r => r["ITEMCODE"], r => new WeaponKind(
            r["ITEMCODE"], (ushort)Number(r["CID"]), r["NAME"], Number(r["GROUP"]), Number(r["DAMAGE"]), Number(r["firing_rate"]), Number(r["ROUND"])));
        clothes = Read("Equipitems").ToDictionary(r => r["ITEMCODE"], r => Number(r["CID"]));
        Emblems = Read("EmblemList").Select(r => Number(r["ID"])).ToArray();
        Titles = Read("TitleList").Select(r => Number(r["ID"])).ToArray();
        figures = Read("Force").ToDictionary(r => Number(r["DEFINEID"]), r => (ushort)Number(r["UNIQUEID"]));
    }

    public IReadOnlyCollection<WeaponKind> Weapons => weapons.Values;

    public IReadOnlyCollection<string> ClothesCodes => clothes.Keys;

    public IReadOnlyCollection<int> Armies => figures.Keys;

    public IReadOnlyCollection<int> Emblems { get; }

    public IReadOnlyCollection<int> Titles { get; }

    public WeaponKind? Find(Item? item) => item is null ? null : weapons.GetValueOrDefault(item.Code);

    /// <summary>CID of a weapon, 0 for none.</summary>
    public ushort Weapon(Item? item) => Find(item)?.Number ?? 0;

    /// <summary>CID of a piece of clothing, 0 for none.</summary>
    public int Clothes(Item? item) => item is null ? 0 : clothes.GetValueOrDefault(item.Code);

    /// <summary>UNIQUEID of the character that an army has.</summary>
    public ushort Figure(int army) => figures.GetValueOrDefault(army);

    static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>The rows of a table by column name. The server reads only columns without quotes.</summary>
    static IEnumerable<Dictionary<string, string>> Read(string table)
    {
        var lines = (Assets.Load<TextAsset>("CSV/" + table)?.Text ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var columns = lines.Length == 0 ? [] : lines[0].Split(',');
        return lines.Skip(1).Select(l => columns.Zip(l.Split(',')).ToDictionary(c => c.First, c => c.Second));
    }
}

/// <param name="Group">111 knife, 112 pistol, 113 shotgun, 114 and 115 rifle, 116 and 120 machine gun, 117 sniper.</param>
/// <param name="Rate">Rounds a minute.</param>
/// <param name="Magazine">Rounds before it must be loaded again.</param>
public sealed record WeaponKind(string Code, ushort Number, string Name, int Group, int Damage, int Rate, int Magazine);
