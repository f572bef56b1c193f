/*
 * Holds one declarative table, All, whose entries pair the columns of a table with a Target that
 * judges a single cell. The test at the end sends the entries through FaultsOf, which reads the
 * rows, picks the cells that matter and asks the Target's Exists about them. Rows travel as
 * dictionaries from column name to cell, so a check can also look at the neighbours of its cell.
 * Row, Asset and Picture build the common targets; CanBeWorn, HasDays and NamesDays are checks of
 * their own. Complaints are gathered into one report, so a single run shows them together.
 */
namespace Ironveil.Tests;

/// <summary>
/// Checks that everything exists which the shipped tables refer to: rows of other tables, texts, pictures, templates
/// and sounds.
/// </summary>
public class ReferenceTests : MatchFixture
{
    /// <summary>Add a line here for each column that refers to something. Empty cells are ignored.</summary>
    static readonly Reference[] All =
    [
        new("CSV/Weapon", "RECOILID", Row("CSV/Recoil", "ID"), None: "0"),
        new("CSV/Weapon", "NAME", Asset<Weapon>("Weapon/{0}")),
        new("CSV/Weapon", "NAME", Asset<Weapon>("Weapon/{0}_1")),
        new("CSV/Weapon", "NAME", Picture("Images/Shop/Weapon/{0}")),
        new("CSV/Weapon", "BASE", Picture("Images/Ingame/Ingame_{0}")),
        new("CSV/Weapon", "ATTACK_SOUND_NAME RELOAD_SOUND_NAME APEAR_SOUND_NAME", Asset<Sound>("Sound/{0}")),
        new("CSV/WeaponShopList", "ITEMCODE", Row("CSV/Weapon", "ITEMCODE")),
        new("CSV/WeaponShopList", "NAME", Picture("Images/Shop/Weapon/{0}")),

        new("CSV/Equipitems", "OBJECT", new("a piece that men and women can wear", CanBeWorn)),
        new("CSV/Weapon", "NAME", Picture("Images/Inven/Weapon/{0}"), Where: r => r["SLOT"] == "3"),
        new("CSV/Equipitems", "NAME", Picture("Images/Shop/Equipment/{0}")),
        new("CSV/Equipitems", "NAME", Picture("Images/Equipment/{0}")),
        new("CSV/Force", "FORCENAME", Picture("Images/Shop/Character/{0}")),
        new("CSV/Force", "FORCENAME", Picture("Images/Shop_Character/{0}")),
        new("CSV/Force", "FORCENAME", Picture("Images/Character/{0}")),
        new("CSV/Force", "DEFINEID", Row("CSV/CharacterShopList", "CID")),
        new("CSV/Force", "SHOWNAME", Text, None: "0"),
        new("CSV/CharacterShopList", "ITEMCODE", Row("CSV/Equipitems", "ITEMCODE"),
            Where: r => ItemRules.IsCostume(r["ITEMCODE"])),
        new("CSV/CharacterShopList", "INFO", Text, None: "0"),

        new("CSV/Webitems", "INFORMATION", Text, None: "0"),
        new("CSV/ItemShopList", "INFO", Text, None: "0"),
        new("CSV/CashShopList", "INFO", Text, None: "0"),
        new("CSV/Webitems", "FILENAME", Picture("Images/Shop/Item/{0}")),
        new("CSV/ItemShopList", "NAME", Picture("Images/Shop/Item/{0}")),
        new("CSV/CashShopList", "NAME", Picture("Images/Shop/Item/{0}")),
        new("CSV/CapsuleShopList", "NAME", Picture("Images/Capsule/{0}"), Where: r => r["CID"] == ""),
        new("CSV/CapsuleShopList", "NAME", Picture("Images/Shop/Weapon/{0}"),
            Where: r => ItemRules.IsWeapon(r["ITEMCODE"])),
        new("CSV/CapsuleShopList", "CID", Row("CSV/Weapon", "CID"), Where: r => ItemRules.IsWeapon(r["ITEMCODE"])),
        new("CSV/CapsuleShopList", "CID", Row("CSV/Webitems", "CID"), Where: r => !ItemRules.IsWeapon(r["ITEMCODE"])),
        new("Server/Packages", "CODE", Row("CSV/Weapon", "ITEMCODE"), Where: r => r["KIND"] == "Item"),
        new("Server/Packages", "CODE", Row("CSV/Webitems", "CID"), Where: r => r["KIND"] == "Consumable"),

        new("Server/Gifts", "ID", Row("CSV/Webitems", "CID")),
        new("Server/Gifts", "ITEMCODE", Row("CSV/Weapon", "ITEMCODE"), Where: r => !ItemRules.IsCostume(r["ITEMCODE"])),
        new("Server/Gifts", "ITEMCODE", Row("CSV/Equipitems", "ITEMCODE"),
            Where: r => ItemRules.IsCostume(r["ITEMCODE"])),
        new("Server/Attendance", "ITEMID", Row("CSV/AttendanceItem", "ITEMID")),
        new("Server/Missions", "ITEMID", Row("CSV/Webitems", "ITEMID")),
        new("Server/Missions", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("Server/Coupons", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("Server/Exchange", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("CSV/AttendanceItem", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("CSV/XMasAttendanceItem", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("CSV/SupplyBox", "ITEMID", Row("Server/Gifts", "ITEMID")),
        new("CSV/AttendanceItem", "ITEMID", new("shown with the days of its gift", HasDays)),
        new("CSV/XMasAttendanceItem", "ITEMID", new("shown with the days of its gift", HasDays)),
        new("CSV/SupplyBox", "NAME", new("a name that says how long the prize lasts", NamesDays)),
        new("CSV/BattlePassReward", "REWARD0_GIFT REWARD1_GIFT REWARD2_GIFT REWARD3_GIFT REWARD4_GIFT",
            Row("Server/Gifts", "ITEMID")),
        new("CSV/BattlePassReward", "REWARD0_IMAGENAME REWARD1_IMAGENAME REWARD2_IMAGENAME",
            Picture("Images/Shop/Item/{0}")),
        new("CSV/AttendanceItem", "IMAGE_LOAD_NAME", Picture("Images/Shop/{IMAGE_TYPE}/{0}")),
        new("CSV/SupplyBox", "IMAGE_LOAD_NAME", Picture("Images/Shop/{IMAGE_TYPE}/{0}")),
        new("CSV/XMasAttendanceItem", "ITEM_NAME", Picture("Images/Shop/{IMAGE_TYPE}/{0}")),

        new("Server/Contents", "CID ID", Row("CSV/Webitems", "CID")),
        new("Server/Contents", "ITEMCODE", Row("CSV/Weapon", "ITEMCODE")),
        new("CSV/EmblemList", "INFORMATION", Text, None: "0"),
        new("CSV/EmblemList", "ID", Picture("UI/Lobby/Image/EmblemImage/emblem_{0}")),
        new("CSV/TitleList", "INFORMATION", Text, None: "0"),
        new("CSV/TitleList", "ID", Picture("UI/Lobby/Image/TitleImage/title_{0}")),
    ];

    /// <param name="Table">The table's path in the content.</param>
    /// <param name="Columns">One or more columns, separated by spaces.</param>
    /// <param name="None">A value that refers to nothing.</param>
    /// <param name="Where">The rows to check; all if omitted.</param>
    sealed record Reference(string Table, string Columns, Target Target, string None = "",
        Func<Dictionary<string, string>, bool>? Where = null);

    /// <param name="Exists">Gets the cell and its row.</param>
    sealed record Target(string Name, Func<string, Dictionary<string, string>, bool> Exists);

    static Target Text => Row("CSV/Language", "id");

    /// <summary>
    /// Cells are compared as text, so "07" doesn't match "7", and the column must be spelled
    /// exactly as in the table's header, including its case.
    /// </summary>
    static Target Row(string table, string column)
    {
        // Building All must not read tables yet, so the set is made when the first cell is
        // checked. It is then kept, and later cells of the same entry cost only a lookup.
        var known = new Lazy<HashSet<string>>(() => [.. Read(table).Select(r => r[column])]);
        return new($"in {table}, {column}", (cell, _) => known.Value.Contains(cell));
    }

    /// <param name="path">{0} is replaced by the cell, and {COLUMN} by another cell of its row.</param>
    static Target Asset<T>(string path) where T : class => new($"at {path}", (cell, row) =>
    {
        // With the path "Images/Shop/{IMAGE_TYPE}/{0}", a cell "box" and IMAGE_TYPE "Item", this
        // gives "Images/Shop/{IMAGE_TYPE}/box" and the loop below "Images/Shop/Item/box".
        var filled = path.Replace("{0}", cell);
        // Doubled braces stand for literal ones, so the column IMAGE_TYPE is searched as
        // "{IMAGE_TYPE}". A placeholder that matches no column stays in the path.
        foreach (var (column, value) in row)
            filled = filled.Replace($"{{{column}}}", value);

        return ResourceManager.Instance.Load<T>(filled) is not null;
    });

    static Target Picture(string path) => Asset<Sprite>(path);

    /// <summary>
    /// Both characters need at least one part with a mesh; an empty list of parts counts as not
    /// wearable. CHR_ITEM must be a whole number, or parsing throws and ends the test instead of
    /// adding to the report.
    /// </summary>
    static bool CanBeWorn(string piece, Dictionary<string, string> row)
    {
        string[] manAndWoman = ["KKX", "SDU"];
        return manAndWoman.All(character =>
        {
            var gender = EquipManager.GetGender(character);
            var parts = EquipManager.GetInfos(gender, piece, int.Parse(row["CHR_ITEM"]), character.ToLowerInvariant());
            return parts.Exists(part => part.mesh is not null);
        });
    }

    /// <summary>
    /// Takes the first gift with the same ITEMID. The prize must have one, because Find gives null
    /// otherwise and the lookup of DAYS throws.
    /// </summary>
    static string DaysOf(Dictionary<string, string> prize) =>
        Read("Server/Gifts").Find(gift => gift["ITEMID"] == prize["ITEMID"])!["DAYS"];

    /// <summary>
    /// The cell itself isn't needed, as DaysOf takes the ITEMID from the row. Two empty values
    /// count as equal.
    /// </summary>
    static bool HasDays(string item, Dictionary<string, string> prize) => prize["DAYS"] == DaysOf(prize);

    static bool NamesDays(string name, Dictionary<string, string> prize)
    {
        var days = DaysOf(prize);
        // For "7" the name must end in " (7 DAYS)", and for "1" in " (1 DAY)". A gift without days
        // must not have "DAY" anywhere in its name, which rules out "DAYS" too.
        return days == ""
            ? !name.Contains("DAY")
            : name.EndsWith($" ({days} {(days == "1" ? "DAY" : "DAYS")})", StringComparison.Ordinal);
    }

    static List<Dictionary<string, string>> Read(string table)
    {
        // Trailing line breaks are cut first, since an empty last line would become a row without
        // most columns. removeAndChange gets the whole line, before it is split at commas.
        var lines = Assets.Load<TextAsset>(table)!.Text
            .TrimEnd()
            .Split('\n')
            .Select(l => CSVReader.removeAndChange(l.TrimEnd('\r')).Split(','))
            .ToArray();
        // Zip stops at the shorter side: surplus cells are dropped, and a short row lacks its last
        // columns, so asking for one of them throws.
        return [.. lines.Skip(1).Select(cells => lines[0].Zip(cells).ToDictionary())];
    }

    [Fact]
    public void Everything_that_a_table_refers_to_exists()
    {
        // FaultsOf is run to its end for each entry before the assertion, so the first complaint
        // doesn't hide the others.
        var report = string.Join('\n', All.SelectMany(FaultsOf));
        Assert.True(report == "", report);
    }

    static IEnumerable<string> FaultsOf(Reference reference)
    {
        // The first line of a table has the names of its columns.
        var line = 1;
        foreach (var row in Read(reference.Table))
        {
            line++;
            // Without a condition the result is null, which is not equal to false, so the row is
            // checked.
            if (reference.Where?.Invoke(row) == false)
                continue;

            foreach (var column in reference.Columns.Split(' '))
            {
                var cell = row[column];
                // None is empty by default, so then only empty cells are skipped. With None "0", a
                // cell "0" is skipped as well.
                var refersToNothing = cell == "" || cell == reference.None;
                // The target isn't asked about skipped cells. A complaint reads like:
                // CSV/Weapon(2), RECOILID: "12" is not in CSV/Recoil, ID.
                if (!refersToNothing && !reference.Target.Exists(cell, row))
                    yield return $"{reference.Table}({line}), {column}: \"{cell}\" is not {reference.Target.Name}";
            }
        }
    }
}
