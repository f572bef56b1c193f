namespace Ironveil.Client;

/// <summary>The special characters of a table's text.</summary>
public abstract class CsvFileCommon
{
    protected static readonly char[] SpecialChars = [',', '"', '\r', '\n'];

    public static char Delimiter => SpecialChars[0];

    public static char Quote => SpecialChars[1];
}

/// <summary>Writes a table as text, row by row.</summary>
public sealed class CsvFileWriter : CsvFileCommon, IDisposable
{
    static readonly string OneQuote = $"{Quote}", TwoQuotes = OneQuote + OneQuote,
        QuotedFormat = OneQuote + "{0}" + OneQuote;

    readonly StreamWriter Writer;

    public CsvFileWriter(Stream stream) => Writer = Prepare(new StreamWriter(stream));

    /// <summary>Creates the file, or clears it.</summary>
    public CsvFileWriter(string path) => Writer = Prepare(new StreamWriter(path));

    static StreamWriter Prepare(StreamWriter writer)
    {
        writer.NewLine = "\n";
        return writer;
    }

    /// <summary>Cells with a comma, a quote or a line break are quoted. The last row gets no line break.</summary>
    public void WriteRow(IEnumerable<string> cells, bool isLast)
    {
        ArgumentNullException.ThrowIfNull(cells);
        var isFirst = true;
        foreach (var cell in cells)
        {
            if (!isFirst)
                Writer.Write(Delimiter);

            isFirst = false;
            var needsQuotes = cell.IndexOfAny(SpecialChars) >= 0;
            Writer.Write(needsQuotes
                ? string.Format(null, QuotedFormat, cell.Replace(OneQuote, TwoQuotes))
                : cell);
        }

        if (!isLast)
            Writer.WriteLine();
    }

    public void Dispose() => Writer.Dispose();
}
