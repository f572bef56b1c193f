using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// The game's data tables. They are loaded once at the start and searched by key or row number. Missing values are
/// returned as null, the smallest int or NaN; a search never throws and never loads a table.
/// </summary>
public partial class CSVManager : Singleton<CSVManager>
{
    /// <summary>The tables. The name of a member is the name of its file.</summary>
    public enum CSVList
    {
        None = 0,
        Weapon = 1,
        Equipitems = 2,
        Force = 3,
        Webitems = 4,
        ItemsListInfo = 5,
        WebItemsListInfo = 6,
        Capsule = 7,
        EmblemList = 8,
        TitleList = 9,
        CharacterShopList = 10,
        WeaponShopList = 11,
        ItemShopList = 12,
        CashShopList = 13,
        CapsuleShopList = 14,
        GameOption = 15,
        Recoil = 16,
        GameOption_editer = 17,
        Colors = 18,
        SupplyBox = 19,
        AttendanceItem = 20,
        DailyMission = 21,
        BattlePassReward = 22,
        BattlePassReward2 = 23,
        XMasAttendanceItem = 24,
        IS04217 = 25,
        EnchantInfomation = 26,
        EnchantCorrection = 27,
        SurvivorBuffInfo = 28,
        Car = 29,
        End = 30,
    }

    /// <summary>
    /// Returns the value of a column that the table lacks. If a <see cref="SetReferneceCSV"/> has chosen another table,
    /// this gets that table and its value. The game passes neither of these two callbacks.
    /// </summary>
    public delegate string? NullReferenceToDo(CSVList table, string column, string? value);

    /// <summary>Returns the table to use instead of one that lacks the column.</summary>
    public delegate CSVList SetReferneceCSV(CSVList table);

    public const string FilePath = "CSV/";

    /// <summary>The loaded tables.</summary>
    readonly CSVTable?[] CsVList = new CSVTable?[(int)CSVList.End];

    /// <summary>The header of each table.</summary>
    readonly CSVHeader?[] List = new CSVHeader?[(int)CSVList.End];

    /// <summary>Loads all tables that are not loaded yet.</summary>
    public void ReadAllCsv()
    {
        for (var table = CSVList.Weapon; table < CSVList.End; table++)
            GetCSV(table);
    }

    /// <summary>The rows of a table, which is loaded on first use; null if that fails.</summary>
    public List<CSVRow>? GetCSV(CSVList table)
    {
        if (GetCsVList(table) is { } known)
            return known;

        if (!IsTable(table))
            return null;

        try
        {
            if (CSVReader.instance.ReadString(FilePath + table, table, fromDevice: false) is not { } rows)
                return null;

            // The reader has already stored the header.
            CsVList[(int)table] = new CSVTable(GetEntry(table), rows);
            return rows;
        }
        catch (Exception e)
        {
            Log.Error(e, "table " + table);
            return null;
        }
    }

    /// <summary>The rows of a loaded table.</summary>
    public List<CSVRow>? GetCsVList(CSVList table) => Loaded(table)?.Rows;

    /// <summary>The header of a table that was read.</summary>
    public CSVHeader? GetEntry(CSVList table) => IsTable(table) ? List[(int)table] : null;

    /// <summary>Stores the header of a table, unless it already has one.</summary>
    public void SetEntry(CSVList table, CSVHeader header)
    {
        if (IsTable(table))
            List[(int)table] ??= header;
    }

    /// <summary>Stores header and rows, unless the table already has them.</summary>
    public void GetList(CSVList table, CSVHeader header, List<CSVRow> rows)
    {
        SetEntry(table, header);
        if (IsTable(table))
            CsVList[(int)table] ??= new CSVTable(GetEntry(table), rows);
    }

    /// <summary>Loads all tables in parallel while the game continues. Start it on the given component.</summary>
    public IEnumerator ReadAllCsv(Component component)
    {
        yield return null;
        for (var table = CSVList.Weapon; table < CSVList.End; table++)
            component.StartRoutine(GetReadAsyncCSV(table, component));
    }

    public IEnumerator GetReadAsyncCSV(CSVList table, Component component)
    {
        component.StartRoutine(ReadLater(table));
        yield return null;
    }

    IEnumerator ReadLater(CSVList table)
    {
        var reading = Task.Run(() => Assets.Load<TextAsset>(FilePath + table));
        yield return Wait.For(reading);

        if (reading.Result is not { } file)
            yield break;

        var rows = CSVReader.instance.Parse(file.Text, table, fromDevice: false);
        // The reader has already stored the header.
        if (GetEntry(table) is { } header)
            GetList(table, header, rows);
    }

    /// <summary>The value of a column in the first row whose key column has the given value.</summary>
    public string? GetStringItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        Loaded(table)?.Find(keyColumn, keyValue, wantedColumn);

    public int GetIntItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        ToInt(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public float GetFloatItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        ToFloat(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public string? GetStringItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        GetStringItem(table, keyColumn, Numbers.Whole(keyValue), wantedColumn);

    public int GetIntItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        ToInt(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public float GetFloatItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        ToFloat(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    /// <summary>The value of a column in a row. Row 0 is the first one after the header.</summary>
    public string? GetStringItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null)
    {
        if (Loaded(table) is not { Header: { } header } found)
            return null;

        if (header.IndexOf(wantedColumn) < 0)
        {
            // The value of the other table is only passed to nullReference. Without that callback, the result is null.
            table = setReference?.Invoke(table) ?? table;
            return nullReference?.Invoke(table, wantedColumn, GetStringItem(table, row, wantedColumn));
        }

        return row >= 0 && row < found.Rows.Count ? found.Rows[row][wantedColumn] : null;
    }

    [Unused]
    public int GetIntItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null) =>
        ToInt(GetStringItem(table, row, wantedColumn, nullReference, setReference));

    [Unused]
    public float GetFoatItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null) =>
        ToFloat(GetStringItem(table, row, wantedColumn, nullReference, setReference));

    /// <summary>Returns the smallest int if the text is missing or not an integer.</summary>
    public static int ToInt(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : int.MinValue;

    /// <summary>Returns NaN if the text is missing or not a number.</summary>
    public static float ToFloat(string? text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : float.NaN;

    static bool IsTable(CSVList table) => table is > CSVList.None and < CSVList.End;

    CSVTable? Loaded(CSVList table) => (uint)table < (uint)CsVList.Length ? CsVList[(int)table] : null;

    /// <summary>A loaded table. Each key column gets an index when it is first searched.</summary>
    sealed class CSVTable(CSVHeader? header, List<CSVRow> rows)
    {
        /// <summary>Indexes by the position of their key column.</summary>
        Dictionary<string, CSVRow>?[] OpenItems = new Dictionary<string, CSVRow>?[header?.Names.Length ?? 0];

        public CSVHeader? Header => header;

        public List<CSVRow> Rows => rows;

        public string? Find(string keyColumn, string keyValue, string wantedColumn)
        {
            if (header is null || keyValue is null)
                return null;

            var key = header.IndexOf(keyColumn);
            var wanted = header.IndexOf(wantedColumn);
            if (key < 0 || wanted < 0)
                return null;

            var index = OpenItems[key] ??= MakeIndex(key);
            return index.TryGetValue(keyValue, out var row) ? row[wanted] : null;
        }

        public void ForgetIndexes() => OpenItems = new Dictionary<string, CSVRow>?[OpenItems.Length];

        Dictionary<string, CSVRow> MakeIndex(int column)
        {
            var index = new Dictionary<string, CSVRow>(rows.Count);
            foreach (var row in rows)
            {
                if (row[column] is { } value)
                    index.TryAdd(value, row);
            }

            return index;
        }
    }
}
