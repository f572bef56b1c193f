using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Reads the content's tables and splits lines like the client does. It is stricter than the client, because an
/// unreadable price must not become 0.
/// </summary>
public static class Table
{
    /// <summary>The rows of a client table, such as "Weapon", or of a server table: "Server/Odds".</summary>
    /// <exception cref="TableException">
    /// The table doesn't exist, or a line has more or fewer cells than the first.
    /// </exception>
    public static List<TableRow> Read(string name)
    {
        var path = name.Contains('/') ? name : "CSV/" + name;
        var file = Assets.Load<TextAsset>(path) ?? throw new TableException($"{path}.csv is missing");
        return Parse(path + ".csv", file.Text);
    }

    internal static List<TableRow> Parse(string file, string text)
    {
        var lines = CSVReader.CutLines(text);
        var header = new CSVHeader(lines[0].Split(','));
        var rows = new List<TableRow>();
        for (var i = 1; i < lines.Length; i++)
        {
            if (lines[i].Length == 0)
                continue;

            var cells = CSVReader.CutCells(lines[i]);
            if (cells.Length != header.Names.Length)
            {
                throw new TableException(
                    $"{file}, line {i + 1}: {cells.Length} cells for {header.Names.Length} columns");
            }

            rows.Add(new TableRow(file, i + 1, header, cells));
        }

        return rows;
    }
}

/// <summary>
/// One line of a table. A value that can't be read as requested throws a <see cref="TableException"/>.
/// </summary>
public sealed class TableRow(string file, int line, CSVHeader header, string[] cells)
{
    public string this[string column]
    {
        get
        {
            var index = header.IndexOf(column);
            return index >= 0 ? cells[index] : throw Fault(column, "unknown column");
        }
    }

    public int Int(string column) => Number<int>(column);

    /// <summary>For a column whose cells may be empty.</summary>
    public int Int(string column, int ifEmpty) => this[column].Length == 0 ? ifEmpty : Int(column);

    public float Float(string column) => Number<float>(column);

    public T Enum<T>(string column) where T : struct, Enum =>
        System.Enum.TryParse<T>(this[column], out var value) && System.Enum.IsDefined(value)
            ? value
            : throw Fault(column, $"\"{this[column]}\" is not a {typeof(T).Name}");

    /// <summary>Creates the exception for a cell that is readable but wrong.</summary>
    public TableException Fault(string column, string message) =>
        new($"{file}, line {line}, column {column}: {message}");

    T Number<T>(string column) where T : struct, IParsable<T> =>
        T.TryParse(this[column], CultureInfo.InvariantCulture, out var number)
            ? number
            : throw Fault(column, $"\"{this[column]}\" is not a valid number");
}

/// <summary>The message contains file, line and column.</summary>
public sealed class TableException(string message) : Exception(message);
