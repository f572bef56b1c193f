/*
 * Reads the shipped tables through CSVManager and checks what the code takes for granted: columns,
 * unique keys, rows named by constants, and values that have to match between tables. Rows and
 * Column leave out blank rows, so most checks see only filled ones, while the test of the columns
 * takes the raw rows because it needs the blank last one. The text table is split by Texts
 * instead, without CSVManager. Most checks collect the offending values and expect none, so a
 * failure shows what to correct in the table.
 */
using System.Text.RegularExpressions;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Tests;

/// <summary>What the game's code assumes about the tables and texts in content/CSV.</summary>
public partial class ShippedTableTests : EngineFixture
{
    static CSVManager Tables => CSVManager.instance;

    /// <summary>
    /// Leaves out the blank row at the end of each table, which would otherwise count as an entry
    /// without values.
    /// </summary>
    static IEnumerable<CSVRow> Rows(CSVList table) => Tables.GetCSV(table)!.Where(r => !r.IsBlank);

    /// <summary>
    /// A cell is null if its row is shorter than the heading. The test of the columns makes sure
    /// that the tables it lists have no such row.
    /// </summary>
    static IEnumerable<string> Column(CSVList table, string column) => Rows(table).Select(r => r[column]!);

    /// <summary>
    /// The names are separated by single spaces. Where a list is continued on another line, the
    /// space before the closing quote is needed, or two names would merge into one that no table
    /// has.
    /// </summary>
    [Theory]
    [InlineData(CSVList.Weapon, "ITEMCODE ITEMCODE2 CID NAME BASE GROUP SLOT RANK DAMAGE ACCURACY_INFO RECOIL_INFO "
        + "WEIGHT FIRE_DELAY DIST_RATE LIMIT_DISTANCE firing_rate ROUND BULLET RECOILID ZOOM ATTACK_SOUND_NAME "
        + "RELOAD_SOUND_NAME APEAR_SOUND_NAME")]
    [InlineData(CSVList.Equipitems, "ITEMCODE CID NAME CHR_ITEM OWNER RANK OBJECT SPEED ADD_POINT_2 PROTECT_HEAD_2 "
        + "PROTECT_UPPERBODY_2 PROTECT_LEGS_2")]
    [InlineData(CSVList.Force, "DEFINEID UNIQUEID FORCENAME FORCEFULLNAME GIRL SHOWNAME")]
    [InlineData(CSVList.Webitems, "ITEMID CID NAME FILENAME USEABLE PARAM1 INFORMATION")]
    [InlineData(CSVList.ItemsListInfo, "ITEMCODE PRICE_TYPE PRICE")]
    [InlineData(CSVList.EmblemList, "ID NAME INFORMATION SPEED ADD_POINT_2 PROTECT_HEAD_2 PROTECT_UPPERBODY_2 "
        + "PROTECT_LEGS_2")]
    [InlineData(CSVList.TitleList, "ID NAME INFORMATION SPEED ADD_POINT_2 PROTECT_HEAD_2 PROTECT_UPPERBODY_2 "
        + "PROTECT_LEGS_2")]
    [InlineData(CSVList.CharacterShopList, "EXPOSURE SET ITEMID ITEMCODE NAME CID PRICE DURATION PRICE_TYPE "
        + "DURATION_TYPE INFO")]
    [InlineData(CSVList.WeaponShopList, "EXPOSURE TYPE ITEMID ITEMCODE NAME PRICE DURATION PRICE_TYPE DURATION_TYPE "
        + "ADD_SP SORT RESELL_PRICE")]
    [InlineData(CSVList.ItemShopList, "EXPOSURE ITEMID ITEMCODE NAME CID PRICE DURATION PRICE_TYPE DURATION_TYPE "
        + "ADD_SP INFO ITEMTYPE ISPAYMENT IS_SALE ISSELL")]
    [InlineData(CSVList.CashShopList, "EXPOSURE ITEMID ITEMCODE NAME CID PRICE DURATION PRICE_TYPE DURATION_TYPE "
        + "ADD_SP INFO ITEMTYPE ISPAYMENT")]
    [InlineData(CSVList.CapsuleShopList, "MACHIN_NO CID ITEMCODE ITEMID NAME MAIN PERIOD INFO")]
    [InlineData(CSVList.Recoil, "ID MOVING_MAX_ANGLE MOVING_VALUE_INC ADD_VALUE_RUN ADD_VALUE_JUMP ADD_VALUE_WALK "
        + "CROSSHAIR_MAX CROSSHAIR_INC CROSSHAIR_DEC CROSSHAIR_DIFFER INCLINE IMPACT_LIMIT_WIDTH IMPACT_DOME_MAX "
        + "IMPACT_DOME_DEFAULT IMPACT_DOME_INC IMPACT_DOME_DEC IMPACT_FORCE")]
    [InlineData(CSVList.Colors, "Code ColorValue")]
    [InlineData(CSVList.SupplyBox, "ITEMID ITEMCODE CID NAME IMAGE_TYPE IMAGE_LOAD_NAME RATING")]
    [InlineData(CSVList.AttendanceItem, "ITEMID ITEM_NAME IMAGE_TYPE IMAGE_LOAD_NAME DAYS")]
    [InlineData(CSVList.DailyMission, "ITEMID ITEM_NAME IMAGE_TYPE IMAGE_LOAD_NAME")]
    [InlineData(CSVList.XMasAttendanceItem, "ITEMID ITEM_NAME IMAGE_TYPE IMAGE_NAME DAYS")]
    [InlineData(CSVList.BattlePassReward, "PASSNAME PASSNUM RANKNUM EXPPOINT ITEM_AMOUNT REWARD0_ITEMNAME "
        + "REWARD0_IMAGENAME REWARD0_ITEMID REWARD4_ITEMID")]
    [InlineData(CSVList.EnchantInfomation, "ENCHANT_LEVEL FONT_COLOR RIFLE_AMMUNITION SNIPER_AMMUNITION EXP SP "
        + "ADD_RESELLPRICE RIPLE_EFFECT KNIFE_EFFECT SNIPER_EFFECT PISTOL_EFFECT")]
    [InlineData(CSVList.EnchantCorrection, "Num CheckWeapone IsException Position Rotation Scale")]
    [InlineData(CSVList.SurvivorBuffInfo, "Type EffectName Time PositionMain ScaleMain LayerMain PositionNotMain "
        + "ScaleNotMain LayerNotMain BuffNum")]
    [InlineData(CSVList.Car, "tran_id heigh_plus")]
    [InlineData(CSVList.GameOption, "Optimization Language EnchantEffect")]
    public void Tables_have_all_columns_and_end_with_a_line_break(CSVList table, string columns)
    {
        var rows = Tables.GetCSV(table)!;
        // Only missing columns count, and a table may have more than the listed ones. Letter case
        // matters: firing_rate is not FIRING_RATE.
        Assert.Empty(columns.Split(' ').Except(Tables.GetEntry(table)!.Names));
        // The lists of the shop and of the battle pass leave out the last row.
        Assert.True(rows[^1].IsBlank);
        // No other row is empty, or shorter than the heading.
        Assert.All(rows.SkipLast(1),
            r => Assert.False(r.IsBlank || Tables.GetEntry(table)!.Names.Any(n => r[n] is null)));
    }

    [Fact]
    public void Tables_agree_with_each_other()
    {
        // The tests that look up single cells by key load all tables first. The ones that only use
        // GetCSV and GetEntry do without it.
        Tables.ReadAllCsv();

        // Characters have the same names in the shop, and weapons the same types.
        Assert.All(Rows(CSVList.Force), r => Assert.Equal(r["FORCEFULLNAME"],
            Tables.GetStringItem(CSVList.CharacterShopList, "CID", r["DEFINEID"]!, "NAME")));
        // TYPE in the shop has to equal the type that the lobby's sorting derives from the group
        // and slot of the same weapon. The item code leads from one table to the other, and its
        // uniqueness in the weapon table is checked below.
        Assert.All(Rows(CSVList.WeaponShopList), r =>
        {
            var group = Tables.GetIntItem(CSVList.Weapon, "ITEMCODE", r["ITEMCODE"]!, "GROUP");
            var slot = Tables.GetIntItem(CSVList.Weapon, "ITEMCODE", r["ITEMCODE"]!, "SLOT");
            Assert.Equal(r.GetInt("TYPE"), (int)Sort_LobbyUIItem.instance.GetWeaponType(group, slot));
        });

        // Keys that are sent to the server or used to find a row must be unique.
        AssertUnique(CSVList.Weapon, "CID");
        // Weapons are also looked up by name, so a second row with the same name would be
        // ambiguous.
        AssertUnique(CSVList.Weapon, "NAME");
        AssertUnique(CSVList.Weapon, "ITEMCODE");
        AssertUnique(CSVList.Equipitems, "CID");
        AssertUnique(CSVList.Webitems, "CID");
        AssertUnique(CSVList.Force, "UNIQUEID");

        // Messages have no space for longer codes.
        const int longestCode = 8;
        // A code of exactly 8 characters still fits.
        Assert.All(Column(CSVList.Weapon, "ITEMCODE").Concat(Column(CSVList.Equipitems, "ITEMCODE")),
            code => Assert.True(code.Length <= longestCode));

        // Groups equal values and keeps the groups with more than one member, so a failure lists
        // each repeated key once. Values that differ only in letter case count as different.
        static void AssertUnique(CSVList table, string key) =>
            Assert.Empty(Column(table, key).GroupBy(v => v).Where(g => g.Count() > 1).Select(g => g.Key));
    }

    /// <summary>The bars in the shop come from other columns than the ones that count in a match.</summary>
    [Fact]
    public void The_bars_of_a_gun_agree_with_its_recoil_and_rate_of_fire()
    {
        Tables.ReadAllCsv();
        // A gun with a firing_rate below 60 has its kick counted ten times. With an INCLINE of 2,
        // a rate of 50 gives 20, and a rate of 60 gives 2.
        const int singleShotRate = 60, singleShotKick = 10;
        var guns = Rows(CSVList.Weapon).Where(r => r.GetInt("SLOT") is 0 or 1).ToList();
        // The kick comes from the recoil table, from the row that the gun's RECOILID names. It is
        // worked out once for each gun and then serves as the sort key.
        var kicks = guns.ToDictionary(r => r, r => Tables.GetFloatItem(CSVList.Recoil, "ID", r["RECOILID"]!, "INCLINE")
            * (r.GetInt("firing_rate") < singleShotRate ? singleShotKick : 1));
        // Compares only the order, not the size: a gun with a stronger kick must not have a lower
        // bar.
        AssertSameOrder(guns, "RECOIL_INFO", r => kicks[r]);

        // Sniper rifles and secondary weapons have a fixed bar.
        var others = guns.Where(r => r.GetInt("SLOT") == 0 && r.GetInt("GROUP") != WeaponGroups.SniperRifle);
        // In spite of its name, FIRE_DELAY has to rise with the rate of fire, not fall.
        AssertSameOrder(others, "FIRE_DELAY", r => r.GetInt("firing_rate"));

        // Sorts the guns by their effect and expects that sorting them again by their bar moves
        // none. Bars of 10, 10, 20 pass, and 10, 20, 10 fail.
        static void AssertSameOrder(IEnumerable<CSVRow> guns, string bar, Func<CSVRow, float> effect)
        {
            // OrderBy keeps the table's order for equal effects. Two guns with the same effect and
            // bars of 30 and 20, in this order, therefore fail, although 20 and 30 would pass. The
            // name is included so that a failure shows which guns are concerned.
            var bars = guns.OrderBy(effect).Select(r => (Gun: r["NAME"], Bar: r.GetInt(bar))).ToList();
            Assert.Equal(bars.OrderBy(b => b.Bar), bars);
        }
    }

    /// <summary>
    /// The names and numbers that appear as constants in the code, for example in WeaponNames, GrenadeRules, ItemRules,
    /// LoadoutRules, TutorialGifts, Training and Lobby_Survivor_Booster.
    /// </summary>
    [Theory]
    [InlineData(CSVList.Weapon, "NAME", "M4A1|M9|BerettaM92F|M67_Grenade|M18_Smoke|Flashbang")]
    [InlineData(CSVList.Weapon, "CID", "109|110|114|115")]
    [InlineData(CSVList.Force, "UNIQUEID", "1003")]
    [InlineData(CSVList.Recoil, "ID", "18")]
    [InlineData(CSVList.EnchantInfomation, "ENCHANT_LEVEL", "0|1|2|3|4|5|6|7|8|9|10")]
    [InlineData(CSVList.EmblemList, "ID", "332")]
    [InlineData(CSVList.TitleList, "ID", "390")]
    [InlineData(CSVList.Webitems, "CID", "1017|1029|1031|1260|1783|1784|3000|3004|4136")]
    [InlineData(CSVList.SurvivorBuffInfo, "Type", "Resurrection|AttackUp|Shield|Potion|SpeedUp|Stealth|Scarecrow|"
        + "Reflex|Immune|Stun|Rader|EndlessGrenades|EndlessAmmo|Nuclear|Stuning")]
    public void Rows_that_the_game_looks_up_by_name_exist(CSVList table, string key, string values) =>
        Assert.Empty(values.Split('|').Except(Column(table, key)));

    /// <summary>Many screens show a name without any change.</summary>
    [Theory]
    [InlineData("NAME", CSVList.CapsuleShopList, CSVList.CashShopList, CSVList.CharacterShopList,
        CSVList.ItemShopList, CSVList.WeaponShopList)]
    [InlineData("NAME", CSVList.Equipitems, CSVList.SupplyBox, CSVList.Webitems)]
    [InlineData("ITEM_NAME", CSVList.AttendanceItem, CSVList.DailyMission, CSVList.XMasAttendanceItem)]
    [InlineData("REWARD0_ITEMNAME", CSVList.BattlePassReward)]
    public void Item_names_are_written_in_capitals(string column, params CSVList[] tables) =>
        Assert.DoesNotContain(tables.SelectMany(table => Column(table, column)), name => name.Any(char.IsLower));

    /// <summary>The rows of the text table by their numbers: the number and the text in each language.</summary>
    static Dictionary<string, string[]> Texts() => Assets.Load<TextAsset>("CSV/Language")!.Text
        .Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(l => l.Split(',')).ToDictionary(f => f[0]);

    /// <summary>
    /// A number that occurs twice fails here as well, because Texts then throws while it builds its
    /// dictionary.
    /// </summary>
    [Fact]
    public void Every_text_exists_in_three_languages_with_the_same_placeholders()
    {
        // Reports the numbers of the incomplete rows.
        Assert.Empty(Texts().Values.Where(row => !IsComplete(row)).Select(row => row[0]));

        // The pattern demands exactly four cells. Texts splits at each comma without regard to
        // quotes, so a comma inside a text makes a fifth cell and the row counts as incomplete.
        static bool IsComplete(string[] row) => row is [_, var english, var thai, var filipino]
            && !row.Any(string.IsNullOrWhiteSpace)
            && Places(english) == Places(thai)
            && Places(english) == Places(filipino);

        // Sorted, because languages may put the arguments in a different order: "{1} of {0}" and
        // "{0}: {1}" both give "{0} {1}". Repetitions are kept, so a placeholder used twice in one
        // language must be used twice in the others.
        static string Places(string text) =>
            string.Join(' ', Placeholder().Matches(text).Select(m => m.Value).Order());
    }

    /// <summary>
    /// Matches a single digit in braces. Forms such as {10} or {0:N2} are not seen and so not
    /// compared. The body is generated at build time, which is why the class has to be partial.
    /// </summary>
    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Placeholder();
}
