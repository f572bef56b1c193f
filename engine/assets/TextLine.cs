using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A line of a text asset: a word, values by their place, and options written as name=value.</summary>
sealed class TextLine(int number, string[] parts)
{
    static readonly char[] Blanks = [' ', '\t', '\r'];

    public int LineNumber => number;

    public string Word => parts[0];

    public int Count => parts.Length;

    /// <summary>The lines of a file that say something; what follows a # is a remark.</summary>
    public static TextLine[] Read(AssetFile file)
    {
        var texts = file.ReadText().Split('\n');
        var lines = new List<TextLine>(texts.Length);
        for (var i = 0; i < texts.Length; i++)
        {
            var split = texts[i].Split('#')[0].Split(Blanks, StringSplitOptions.RemoveEmptyEntries);
            if (split.Length > 0)
                lines.Add(new TextLine(i + 1, split));
        }

        return lines.ToArray();
    }

    public string Text(int place) => place < parts.Length ? parts[place] : throw new FormatException("something is missing");

    /// <summary>Everything from a place on, for names with blanks.</summary>
    public string Rest(int place) => string.Join(' ', parts[place..]);

    public bool Has(string flag) => Array.IndexOf(parts, flag, 1) > 0;

    public float Number(int place) => Parse(Text(place));

    public float Number(int place, float otherwise) =>
        place < parts.Length && float.TryParse(parts[place], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public Vector3 Point(int place) => new(Number(place), Number(place + 1), Number(place + 2));

    public Color Color(int place) =>
        Engine.Color.TryParse(Text(place), out var color) ? color : throw new FormatException(Text(place) + " is no colour");

    public float Option(string name, float otherwise) => Find(name) is { } text ? Parse(text) : otherwise;

    public Vector3 Option(string name, Vector3 otherwise)
    {
        if (Find(name) is not { } text)
            return otherwise;

        var values = text.Split(',');
        return new Vector3(Parse(values[0]), values.Length > 1 ? Parse(values[1]) : 0, values.Length > 2 ? Parse(values[2]) : 0);
    }

    /// <summary>All values written as "1,2".</summary>
    public Vector2[] Pairs(float unit)
    {
        var pairs = new List<Vector2>();
        foreach (var part in parts)
        {
            var comma = part.IndexOf(',');
            if (comma > 0 && !part.Contains('='))
                pairs.Add(new Vector2(Parse(part[..comma]), Parse(part[(comma + 1)..])) * unit);
        }

        return pairs.ToArray();
    }

    /// <summary>Lists of values, parted by bars.</summary>
    public float[][] Groups(int place) =>
        Array.ConvertAll(string.Join(' ', parts[place..]).Split('|'), g => Array.ConvertAll(g.Split(Blanks, StringSplitOptions.RemoveEmptyEntries), Parse));

    string? Find(string name)
    {
        foreach (var part in parts)
        {
            if (part.Length > name.Length && part[name.Length] == '=' && part.StartsWith(name, StringComparison.Ordinal))
                return part[(name.Length + 1)..];
        }

        return null;
    }

    static float Parse(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : throw new FormatException(text + " is no number");
}
