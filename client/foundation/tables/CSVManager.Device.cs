namespace Ironveil.Client;

// Tables with a writable copy among the player's files. Only the options have one.
public partial class CSVManager
{
    /// <summary>
    /// The header of the player's file that was read last. <see cref="CSVReader"/> sets it whenever it reads one.
    /// </summary>
    CSVHeader? TempEntry;

    /// <summary>The folder of the player's files.</summary>
    string cSVPath2 => App.DataFolder + "/Option/";

    public void SetEntry(CSVHeader header) => TempEntry = header;

    string DevicePath(CSVList table) => cSVPath2 + table + ".csv";

    /// <summary>Reads a value from the player's file. A missing column or an empty value is repaired.</summary>
    public string? GetStringItemByPath(CSVList table, int row, string column)
    {
        if (ReadDevice(table) is not { } rows || TempEntry is null)
            return null;

        if (TempEntry.IndexOf(column) < 0)
        {
            modifCSVINMobile(table, column, null, row);
            rows = ReadDevice(table);
        }

        if (rows is null || row < 0 || row >= rows.Count)
            return null;

        var value = rows[row][column];
        if (value is null)
            return GetStringItem(table, row, column);

        if (!string.IsNullOrWhiteSpace(value))
            return value;

        if (GetCSV(table) is null)
            return value;

        // No option is ever empty, so the file is damaged. This resets all options to the default values.
        MadeCSVinMobile(table);
        return GetStringItem(table, row, column);
    }

    public int GetIntItemByPath(CSVList table, int row, string column) =>
        ToInt(GetStringItemByPath(table, row, column));

    public float GeFloatItemByPath(CSVList table, int row, string column) =>
        ToFloat(GetStringItemByPath(table, row, column));

    /// <summary>Reads a value from the first row with this key.</summary>
    [Unused]
    public string? GetStringItemByPath(CSVList table, string keyColumn, string keyValue, string column) =>
        CSVReader.instance.ReadString(DevicePath(table), table, fromDevice: true)
            ?.Find(row => row[keyColumn] == keyValue)?[column];

    [Unused]
    public int GetIntItemByPath(CSVList table, string keyColumn, string keyValue, string column) =>
        ToInt(GetStringItemByPath(table, keyColumn, keyValue, column));

    [Unused]
    public float GetFloatItemByPath(CSVList table, string keyColumn, string keyValue, string column) =>
        ToFloat(GetStringItemByPath(table, keyColumn, keyValue, column));

    /// <summary>Saves one value in the player's file.</summary>
    public void changeValue(CSVList table, int row, string column, string value)
    {
        if (ReadDevice(table) is not { } rows || GetEntry(table) is not { } header)
            return;

        // The player's file gets all columns of the shipped table. The value of any other column isn't saved.
        if (header.IndexOf(column) < 0 || TempEntry!.IndexOf(column) < 0)
        {
            modifCSVINMobile(table, column, value, row);
            return;
        }

        if (row >= 0 && row < rows.Count)
            rows[row][column] = value;

        WriteCSV(table, rows);
    }

    /// <summary>Changes a loaded table and saves all of it to the player's file.</summary>
    [Unused]
    public void changeValue(CSVList table, string keyColumn, string keyValue, string changedColumn, string value)
    {
        if (Loaded(table) is not { } loaded)
            return;

        if (loaded.Rows.Find(r => r[keyColumn] == keyValue) is { } row)
            row[changedColumn] = value;

        loaded.ForgetIndexes();
        WriteCSV(table, loaded.Rows);
    }

    /// <summary>
    /// Saves the player's file with all columns of the shipped table. A missing column gets the given value or the
    /// default.
    /// </summary>
    public void modifCSVINMobile(CSVList table, string column, string? value, int row)
    {
        if (CSVReader.instance.ReadString(DevicePath(table), table, fromDevice: true) is not { } rows
            || GetEntry(table) is not { } header)
            return;

        var completed = new List<CSVRow>();
        for (var i = 0; i < rows.Count; i++)
        {
            var copy = new CSVRow(header);
            foreach (var name in header.Names)
                copy[name] = rows[i][name];

            if (i == row && value is not null)
                copy[column] = value;

            completed.Add(copy);
        }

        WriteCSVByCode(table, header, completed);
    }

    /// <summary>Creates the player's file from the first row of the shipped table.</summary>
    public void MadeCSVinMobile(CSVList table)
    {
        if (GetCSV(table) is { Count: > 0 } rows && GetEntry(table) is { } header)
            WriteCSVByCode(table, header, [rows[0]]);
    }

    public void WriteCSV(CSVList table, List<CSVRow> rows)
    {
        if (GetEntry(table) is { } header)
            WriteCSVByCode(table, header, rows);
    }

    /// <summary>
    /// Writes a new file and then replaces the old one, so that a crash always leaves one complete file. Missing
    /// values are filled with the defaults.
    /// </summary>
    public void WriteCSVByCode(CSVList table, CSVHeader header, List<CSVRow> rows)
    {
        var path = DevicePath(table);
        try
        {
            using (var writer = new CsvFileWriter(path + ".new"))
            {
                writer.WriteRow(header.Names, isLast: false);
                for (var i = 0; i < rows.Count; i++)
                {
                    var cells = header.Names.Select(name => rows[i][name] ?? GetStringItem(table, i, name) ?? "");
                    writer.WriteRow(cells, isLast: i == rows.Count - 1);
                }
            }

            File.Move(path + ".new", path, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "writing " + table);
        }
    }

    /// <summary>The rows of the player's file. If a crash left it without rows, it is created again first.</summary>
    internal List<CSVRow>? ReadDevice(CSVList table)
    {
        var rows = CSVReader.instance.ReadString(DevicePath(table), table, fromDevice: true);
        if (rows is null || !rows.TrueForAll(r => r.IsBlank))
            return rows;

        MadeCSVinMobile(table);
        return CSVReader.instance.ReadString(DevicePath(table), table, fromDevice: true);
    }
}
