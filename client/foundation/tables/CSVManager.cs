using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// The game's data tables. They are read once at the start and answer by key or by row number; what is missing reads
/// as null, the smallest int or NaN, never as an error. A look-up never loads a table.
/// </summary>
public partial class CSVManager : Singleton<CSVManager>
{
    /// <summary>The tables; the member's name is the file's name.</summary>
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

    /// <summary>Answers for a column that a table lacks: table, column, and what the table has without this callback.</summary>
    public delegate string? NullReferenceToDo(CSVList table, string column, string? value);

    /// <summary>Names another table for one whose column is missing.</summary>
    public delegate CSVList SetReferneceCSV(CSVList table);

    public const string FilePath = "CSV/";

    readonly CSVTable?[] CsVList = new CSVTable?[(int)CSVList.End];
    /// <summary>The header of each table.</summary>
    readonly CSVHeader?[] List = new CSVHeader?[(int)CSVList.End];

    /// <summary>Loads what is not loaded yet.</summary>
    public void ReadAllCsv()
    {
        for (var table = CSVList.Weapon; table < CSVList.End; table++)
            GetCSV(table);
    }

    /// <summary>The rows of a table, which is loaded on first use; null when it can't be.</summary>
    public List<CSVRow>? GetCSV(CSVList table)
    {
        if (GetCsVList(table) is { } known)
            return known;

        if (!IsTable(table))
            return null;

        try
        {
            if (CSVReader.instance.ReadString(FilePath + table, table, false) is not { } rows)
                return null;

            CsVList[(int)table] = new CSVTable(GetEntry(table), rows);
            return rows;
        }
        catch (Exception e)
        {
            Log.Error(e, "table " + table);
            return null;
        }
    }

    /// <summary>The rows of a table that is loaded.</summary>
    public List<CSVRow>? GetCsVList(CSVList table) => Loaded(table)?.Rows;

    /// <summary>The header of a table, once it was read.</summary>
    public CSVHeader? GetEntry(CSVList table) => IsTable(table) ? List[(int)table] : null;

    /// <summary>The first header of a table stays.</summary>
    public void SetEntry(CSVList table, CSVHeader header)
    {
        if (IsTable(table))
            List[(int)table] ??= header;
    }

    /// <summary>Stores a header and rows, each unless it is there already.</summary>
    public void GetList(CSVList table, CSVHeader header, List<CSVRow> rows)
    {
        SetEntry(table, header);
        if (IsTable(table))
            CsVList[(int)table] ??= new CSVTable(GetEntry(table), rows);
    }

    /// <summary>Loads all tables side by side while the game goes on; to be started on the given component.</summary>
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

        var rows = CSVReader.instance.Parse(file.Text, table, false);
        if (GetEntry(table) is { } header)
            GetList(table, header, rows);
    }

    /// <summary>The wanted column in the first row whose key column holds the key value.</summary>
    public string? GetStringItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        Loaded(table)?.Find(keyColumn, keyValue, wantedColumn);

    public int GetIntItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        ToInt(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public float GetFloatItem(CSVList table, string keyColumn, string keyValue, string wantedColumn) =>
        ToFloat(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public string? GetStringItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        GetStringItem(table, keyColumn, Figures.Whole(keyValue), wantedColumn);

    public int GetIntItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        ToInt(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    public float GetFloatItem(CSVList table, string keyColumn, long keyValue, string wantedColumn) =>
        ToFloat(GetStringItem(table, keyColumn, keyValue, wantedColumn));

    /// <summary>The wanted column in the row of that number; row 0 stands below the header.</summary>
    public string? GetStringItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null)
    {
        if (Loaded(table) is not { Header: { } header } found)
            return null;

        if (header.Place(wantedColumn) < 0)
        {
            table = setReference?.Invoke(table) ?? table;
            return nullReference?.Invoke(table, wantedColumn, GetStringItem(table, row, wantedColumn));
        }

        return row >= 0 && row < found.Rows.Count ? found.Rows[row][wantedColumn] : null;
    }

    public int GetIntItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null) =>
        ToInt(GetStringItem(table, row, wantedColumn, nullReference, setReference));

    public float GetFoatItem(CSVList table, int row, string wantedColumn,
        NullReferenceToDo? nullReference = null, SetReferneceCSV? setReference = null) =>
        ToFloat(GetStringItem(table, row, wantedColumn, nullReference, setReference));

    /// <summary>The smallest int for what is missing or no whole number.</summary>
    public static int ToInt(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : int.MinValue;

    /// <summary>NaN for what is missing or no number.</summary>
    public static float ToFloat(string? text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : float.NaN;

    static bool IsTable(CSVList table) => table is > CSVList.None and < CSVList.End;

    CSVTable? Loaded(CSVList table) => (uint)table < (uint)CsVList.Length ? CsVList[(int)table] : null;

    /// <summary>A loaded table. Each key column gets an index of its own when it is first searched.</summary>
    sealed class CSVTable(CSVHeader? header, List<CSVRow> rows)
    {
        /// <summary>By place of the key column.</summary>
        Dictionary<string, CSVRow>?[] OpenItems = new Dictionary<string, CSVRow>?[header?.Names.Length ?? 0];

        public CSVHeader? Header => header;

        public List<CSVRow> Rows => rows;

        public string? Find(string keyColumn, string keyValue, string wantedColumn)
        {
            if (header is null || keyValue is null)
                return null;

            var key = header.Place(keyColumn);
            var wanted = header.Place(wantedColumn);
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
