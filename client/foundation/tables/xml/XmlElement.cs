using System.Globalization;
using static Ironveil.Client.XmlParser;

namespace Ironveil.Client;

/// <summary>A value of a row, available in several types. Semicolons separate the entries of a list.</summary>
[Unused]
public sealed class XmlElement
{
    readonly string[] stringValues;
    readonly List<float> floatValues;

    public XmlElement(string s)
    {
        GetString = s;
        stringValues = s.Length == 0 ? [] : s.Split(XML.SPLIT_SEPARATOR);
        var numbers = stringValues.Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number)
            ? number
            : (float?)null).ToList();
        floatValues = numbers.Contains(null) ? [] : numbers.ConvertAll(n => n!.Value);
    }

    public string GetString { get; }

    public IReadOnlyList<string> GetStringValues => stringValues;

    /// <summary>Empty if any part is not a number.</summary>
    public IReadOnlyList<float> GetFloatValues => floatValues;

    public float GetFloat => GetFloatValues.Count > 0 ? GetFloatValues[0] : XML.INVALID_VALUE;

    public int GetInt => (int)GetFloat;

    public bool GetBool =>
        GetStringValues.Count > 0 && !GetStringValues[0].Equals("false", StringComparison.OrdinalIgnoreCase);
}
