using System.Globalization;
using System.Text.RegularExpressions;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>
/// The name and the picture of an item, the same on every screen. The shop's tables are searched first.
/// </summary>
/// <param name="Name">Empty if no table contains the item.</param>
public readonly partial record struct ItemLook(string Name, Sprite? Picture)
{
    /// <summary>The name for display, in capitals and with spaces instead of underscores.</summary>
    public string Caption => Name.Replace('_', ' ').ToUpperInvariant();

    public static bool IsPermanent(long days) => days >= ItemRules.Permanent;

    /// <summary>For example "7 days", or "Permanent".</summary>
    public static string Term(long days)
    {
        const int permanentText = 1138, dayText = 5667, daysText = 1139;
        if (IsPermanent(days))
            return TLanguageManager.GetText(permanentText);

        return Numbers.Whole(days) + TLanguageManager.GetText(days == 1 ? dayText : daysText);
    }

    /// <summary>
    /// Translates the duration at the end of a name from the table of prizes, such as "RIDGE JACKET (7 DAYS)".
    /// </summary>
    public static string WithLocalTerm(string name) =>
        EnglishTerm().Replace(name, term => $"({Term(long.Parse(term.Groups[1].Value, CultureInfo.InvariantCulture))})");

    [GeneratedRegex(@"\(([0-9]{1,9}) DAYS?\)$")]
    private static partial Regex EnglishTerm();

    /// <summary>A weapon or an outfit item.</summary>
    public static ItemLook Of(string code) => ItemRules.IsWeapon(code) ? Weapon(code) : Costume(code);

    public static ItemLook Weapon(string code) =>
        Find("Weapon", Cell(CSVList.WeaponShopList, code, "NAME"), Cell(CSVList.Weapon, code, "NAME"));

    public static ItemLook Costume(string code) =>
        Find("Equipment", Cell(CSVList.CharacterShopList, code, "NAME"), Cell(CSVList.Equipitems, code, "NAME"));

    public static ItemLook Consumable(uint cid)
    {
        var shopName = CSVManager.instance.GetStringItem(CSVList.ItemShopList, "CID", cid, "NAME");
        var picture = Load("Shop/Item", shopName) ?? Load("Shop/Item", ConsumableCell(cid, "FILENAME"));
        return new ItemLook(shopName.IsEmpty() ? ConsumableCell(cid, "NAME") ?? "" : shopName, picture);
    }

    public static ItemLook Character(int army)
    {
        var name = CSVManager.instance.GetStringItem(CSVList.Force, "DEFINEID", army, "FORCENAME");
        return new ItemLook(name ?? "", Load("Character", name));
    }

    public static weaponType WeaponClass(string code) =>
        Sort_LobbyUIItem.instance.GetWeaponType(WeaponNumber(code, "GROUP"), WeaponNumber(code, "SLOT"));

    public static equipType CostumeKind(string code) =>
        Sort_LobbyUIItem.instance.GetEquitType(ToInt(Cell(CSVList.Equipitems, code, "CHR_ITEM")));

    /// <summary>A number from the table Weapon; the smallest int if it is missing.</summary>
    public static int WeaponNumber(string code, string column) => ToInt(Cell(CSVList.Weapon, code, column));

    /// <summary>SP that the shop pays for a weapon without an enchant level; 0 if it can't be sold.</summary>
    public static int ResalePrice(string code) =>
        Math.Max(0, ToInt(Cell(CSVList.WeaponShopList, code, "RESELL_PRICE")));

    /// <summary>A value from the table Webitems.</summary>
    public static string? ConsumableCell(uint cid, string column) =>
        CSVManager.instance.GetStringItem(CSVList.Webitems, "CID", cid, column);

    /// <summary>A cell of the weapon with this CID.</summary>
    public static string? WeaponCell(int cid, string column) =>
        CSVManager.instance.GetStringItem(CSVList.Weapon, "CID", cid, column);

    /// <summary>A value from one of the tables with the key ITEMCODE.</summary>
    public static string? Cell(CSVList table, string code, string column) =>
        CSVManager.instance.GetStringItem(table, "ITEMCODE", code, column);

    /// <param name="shopName">The name in the shop's table, which is used first.</param>
    /// <param name="name">The name in the table of all such items.</param>
    static ItemLook Find(string kind, string? shopName, string? name)
    {
        var picture = Load("Shop/" + kind, shopName) ?? Load("Shop/" + kind, name);
        return new ItemLook(shopName.IsEmpty() ? name ?? "" : shopName, picture);
    }

    public static Sprite? Load(string folder, string? name) =>
        name.IsEmpty() ? null : ResourceManager.Instance.Load<Sprite>($"Images/{folder}/{name}");
}
