using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Ironveil.Client;

/// <summary>Parses the text of a table.</summary>
public partial class CSVReader : Singleton<CSVReader>
{
    const char TRIM_CHARS = '"';

    [GeneratedRegex("\r\n|\n\r|\n|\r")]
    private static partial Regex LINE_SPLIT_RE();

    /// <summary>A comma outside double quotes. Only <see cref="Read"/> uses it.</summary>
    [GeneratedRegex(",(?=(?:[^\"]*\"[^\"]*\")*(?![^\"]*\"))")]
    private static partial Regex SPLIT_RE();

    /// <summary>
    /// Reads a shipped table or, with <paramref name="fromDevice"/>, a file of the player. The first line is the
    /// header; every further line is a row, even if it is empty. Returns null if the file doesn't exist.
    /// </summary>
    public List<CSVRow>? ReadString(string path, CSVManager.CSVList table, bool fromDevice) =>
        ReadText(path, fromDevice) is { } text ? Parse(text, table, fromDevice) : null;

    public static string[] CutLines(string text) => LINE_SPLIT_RE().Split(text);

    public static string[] CutCells(string line) => removeAndChange(line).Split(',');

    internal List<CSVRow> Parse(string text, CSVManager.CSVList table, bool fromDevice)
    {
        var lines = CutLines(text);
        var rows = new List<CSVRow>(lines.Length);
        if (lines.Length < 2)
            return rows;

        // The player's own file may lack columns of the shipped table, so it doesn't replace the table's header.
        // CSVManager compares the two and adds what is missing.
        var header = new CSVHeader(lines[0].Split(','));
        if (fromDevice)
            CSVManager.instance.SetEntry(header);
        else
            CSVManager.instance.SetEntry(table, header);

        foreach (var line in lines.AsSpan(1))
        {
            var row = new CSVRow(header);
            var fields = CutCells(line);
            for (var i = 0; i < fields.Length && i < header.Names.Length; i++)
                row[header.Names[i]] = fields[i];

            rows.Add(row);
        }

        return rows;
    }

    /// <summary>
    /// Reads a table and converts each value to an integer, a number or a text. The game's tables are read by
    /// <see cref="ReadString"/>.
    /// </summary>
    [Unused]
    public List<Dictionary<string, object>> Read(string path, CSVManager.CSVList table)
    {
        var rows = new List<Dictionary<string, object>>();
        var lines = CutLines(ReadText(path, fromDevice: false) ?? "");
        if (lines.Length < 2)
            return rows;

        var header = SPLIT_RE().Split(lines[0]);
        CSVManager.instance.SetEntry(table, new CSVHeader(header));
        foreach (var line in lines.AsSpan(1))
        {
            var row = new Dictionary<string, object>();
            var fields = SPLIT_RE().Split(line);
            for (var i = 0; i < fields.Length && i < header.Length; i++)
            {
                var text = fields[i].Trim(TRIM_CHARS).Replace("\\", "");
                if (int.TryParse(text, CultureInfo.InvariantCulture, out var integer))
                    row[header[i]] = integer;
                else if (float.TryParse(text, CultureInfo.InvariantCulture, out var number))
                    row[header[i]] = number;
                else
                    row[header[i]] = text;
            }

            rows.Add(row);
        }

        return rows;
    }

    static string? ReadText(string path, bool fromDevice)
    {
        if (!fromDevice)
            return ResourceManager.Instance.Load<TextAsset>(path)?.Text;

        try
        {
            return File.ReadAllText(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>
    /// Removes the quotes from a line and replaces commas between them with spaces. The character after a removed
    /// quote always stays, so a doubled quote leaves one.
    /// </summary>
    internal static string removeAndChange(string line)
    {
        if (!line.Contains('"'))
            return line;

        var result = new StringBuilder(line.Length);
        var isInside = false;
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i] == '"')
            {
                isInside = !isInside;
                if (++i < line.Length)
                    result.Append(line[i]);
            }
            else
            {
                result.Append(isInside && line[i] == ',' ? ' ' : line[i]);
            }
        }

        return result.ToString();
    }
}
