namespace Ironveil.Client;

/// <summary>The column names of a table in order.</summary>
public sealed class CSVHeader
{
    readonly Dictionary<string, int> indexes = [];

    public CSVHeader(string[] names)
    {
        Names = Array.ConvertAll(names, string.Intern);
        for (var i = 0; i < names.Length; i++)
            indexes.TryAdd(names[i], i);
    }

    public string[] Names { get; }

    /// <summary>The position of a column; -1 if it is unknown.</summary>
    public int IndexOf(string name)
    {
        // Code names columns with constants, which are the same string objects, so comparing references first is
        // faster.
        for (var i = 0; i < Names.Length; i++)
        {
            if (ReferenceEquals(Names[i], name))
                return i;
        }

        return indexes.GetValueOrDefault(name, -1);
    }
}

/// <summary>A row of a table. A short line lacks its last columns, which are returned as null.</summary>
public sealed class CSVRow
{
    readonly CSVHeader header;
    readonly string?[] cells;

    public CSVRow(CSVHeader header)
    {
        this.header = header;
        cells = new string?[header.Names.Length];
    }

    public string? this[string column]
    {
        get => this[header.IndexOf(column)];
        set
        {
            var index = header.IndexOf(column);
            if (index >= 0)
                cells[index] = value;
        }
    }

    public CSVRow Copy()
    {
        var copy = new CSVRow(header);
        cells.CopyTo(copy.cells, 0);
        return copy;
    }

    internal string? this[int index] => index < 0 ? null : cells[index];

    public bool ContainsKey(string column) => this[column] is not null;

    public int GetInt(string column) => CSVManager.ToInt(this[column]);

    public float GetFloat(string column) => CSVManager.ToFloat(this[column]);

    /// <summary>
    /// Whether the row has only one, empty column, which is what a line break at the end of a table leaves.
    /// </summary>
    public bool IsBlank => cells[0] is "" && cells.AsSpan(1).IndexOfAnyExcept((string?)null) < 0;
}
