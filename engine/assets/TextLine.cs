using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// One line of a text asset: a keyword, positional values, and options written as name=value. Every number may be a
/// <see cref="Formula"/>.
/// </summary>
sealed class TextLine(string file, int number, string[] parts, FormulaScope scope)
{
    static readonly char[] Blanks = [' ', '\t', '\r'];

    public string FileName => file;

    public int LineNumber => number;

    public string Word => parts[0];

    public int Count => parts.Length;

    /// <summary>Reads all lines that are not empty. Everything after a # is a comment.</summary>
    /// <param name="scope">Names that formulas can use.</param>
    public static TextLine[] Read(AssetFile file, FormulaScope? scope = null)
    {
        scope ??= new FormulaScope();
        var texts = file.ReadText().Split('\n');
        var lines = new List<TextLine>(texts.Length);
        for (var i = 0; i < texts.Length; i++)
        {
            var split = texts[i].Split('#')[0].Split(Blanks, StringSplitOptions.RemoveEmptyEntries);
            if (split.Length > 0)
                lines.Add(new TextLine(file.FullName, i + 1, split, scope));
        }

        return lines.ToArray();
    }

    /// <summary>The line without its first <paramref name="index"/> words.</summary>
    public TextLine From(int index) => new(file, number, parts[index..], scope);

    public string Text(int index) =>
        index < parts.Length ? parts[index] : throw new FormatException("a value is missing");

    /// <summary>A text that may also be the name of a value.</summary>
    public string Name(int index) => scope.TextOf(Text(index));

    /// <summary>Everything from a position to the end of the line, for names that contain spaces.</summary>
    public string Rest(int index) => string.Join(' ', parts[index..]);

    public bool Has(string flag) => Array.IndexOf(parts, flag, 1) > 0;

    /// <summary>Whether there is a value at that position, rather than an option or the end of the line.</summary>
    public bool HasValue(int index) => index < parts.Length && !parts[index].Contains('=');

    public float Number(int index) => Parse(Text(index));

    public float Number(int index, float fallback) => HasValue(index) ? Parse(parts[index]) : fallback;

    /// <summary>
    /// The position of the first plain number at or after <paramref name="index"/>. Names before it may have several
    /// words.
    /// </summary>
    public int FirstNumber(int index)
    {
        while (!float.TryParse(Text(index), NumberStyles.Float, CultureInfo.InvariantCulture, out _))
            index++;

        return index;
    }

    public Color Color(int index) =>
        Engine.Color.TryParse(Text(index), out var color)
            ? color
            : throw new FormatException(Text(index) + " is not a colour");

    public Vector3 Point(int index) => new(Number(index), Number(index + 1), Number(index + 2));

    public string? Option(string name)
    {
        foreach (var part in parts)
        {
            if (part.Length > name.Length && part[name.Length] == '='
                && part.StartsWith(name, StringComparison.Ordinal))
                return scope.TextOf(part[(name.Length + 1)..]);
        }

        return null;
    }

    public float Option(string name, float fallback) => Option(name) is { } text ? Parse(text) : fallback;

    public Vector3 Option(string name, Vector3 fallback)
    {
        if (Option(name) is not { } text)
            return fallback;

        var values = Split(text);
        return new Vector3(Parse(values[0]), values.Count > 1 ? Parse(values[1]) : 0,
            values.Count > 2 ? Parse(values[2]) : 0);
    }

    /// <summary>The rotation given by turn=PITCH,YAW,ROLL or by yaw= alone.</summary>
    public Vector3 Turn() => Option("turn", new Vector3(0, Option("yaw", 0), 0));

    /// <summary>All options in the order they are written, with their text unchanged.</summary>
    public IEnumerable<(string Name, string Value)> Options()
    {
        foreach (var part in parts)
        {
            if (part.IndexOf('=') is var separator and > 0)
                yield return (part[..separator], part[(separator + 1)..]);
        }
    }

    /// <summary>
    /// All values written as "1,2". The value arch(X,Y,RADIUS) adds the half circle of a wheel arch, from left to
    /// right.
    /// </summary>
    public Vector2[] Pairs(float unit = 1)
    {
        const string archStart = "arch(";
        var pairs = new List<Vector2>();
        foreach (var part in parts)
        {
            if (!part.Contains(',') || part.Contains('='))
                continue;

            var isArch = part.StartsWith(archStart, StringComparison.Ordinal);
            var numbers = isArch ? part[archStart.Length..^1] : part;
            var values = Split(numbers).ConvertAll(v => Parse(v) * unit);
            if (!isArch)
            {
                pairs.Add(new Vector2(values[0], values[1]));
                continue;
            }

            const int steps = 5;
            for (var i = 0; i <= steps; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * (1 - i / (float)steps));
                pairs.Add(new Vector2(values[0] + values[2] * cos, values[1] + values[2] * sin));
            }
        }

        return pairs.ToArray();
    }

    /// <summary>Lists of values, separated by bars.</summary>
    public float[][] Groups(int index)
    {
        var groups = new List<float[]>();
        var group = new List<float>();
        foreach (var part in parts[index..])
        {
            if (part == "|")
            {
                groups.Add(group.ToArray());
                group.Clear();
            }
            else if (!part.Contains('='))
            {
                group.Add(Parse(part));
            }
        }

        groups.Add(group.ToArray());
        return groups.ToArray();
    }

    /// <summary>Splits at commas, but not inside brackets.</summary>
    public static List<string> Split(string text)
    {
        var pieces = new List<string>();
        var start = 0;
        var depth = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '(')
                depth++;
            else if (text[i] == ')')
                depth--;

            if (text[i] != ',' || depth > 0)
                continue;

            pieces.Add(text[start..i]);
            start = i + 1;
        }

        pieces.Add(text[start..]);
        return pieces;
    }

    float Parse(string text) => Formula.Evaluate(text, scope);
}
