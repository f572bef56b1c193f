using System.Globalization;

namespace Ironveil.Tools;

/// <summary>Splits the lines of a script and converts their words to values.</summary>
static class ScriptWords
{
    /// <summary>Splits a line at spaces. Text in double quotes stays together.</summary>
    public static List<string> Split(string line)
    {
        var words = new List<string>();
        var word = "";
        var isQuoted = false;
        foreach (var character in line)
        {
            if (character == '"')
            {
                isQuoted = !isQuoted;
                // The quote at the start stays, so that the text "5" can be told from the number.
                if (isQuoted && word.Length == 0)
                    word = "\"";
            }
            else if (character == ' ' && !isQuoted)
            {
                if (word.Length > 0)
                    words.Add(word);

                word = "";
            }
            else
            {
                word += character;
            }
        }

        if (word.Length > 0)
            words.Add(word);

        return words;
    }

    /// <summary>Removes the quote that <see cref="Split"/> leaves at the start of a text.</summary>
    public static string Unquote(string word) => word.StartsWith('"') ? word[1..] : word;

    /// <summary>Converts a number, true, false, null, a "text", Type.Member of the game, or callback.</summary>
    public static object? Value(string word)
    {
        if (word.StartsWith('"'))
            return word[1..];

        if (int.TryParse(word, CultureInfo.InvariantCulture, out var integer))
            return integer;

        if (float.TryParse(word, CultureInfo.InvariantCulture, out var number))
            return number;

        if (word is "true" or "false")
            return word == "true";

        if (word == "null")
            return null;

        if (word == "callback")
            return new TextUI.ButtonCallback(yes => Console.WriteLine($"callback {yes}"));

        return TryReadMember(word, out var value) ? value : throw new ScriptException($"{word} is not a value");
    }

    /// <summary>Reads an enum value or a static property, written as Type.Member.</summary>
    static bool TryReadMember(string word, out object? value)
    {
        value = null;
        var dot = word.LastIndexOf('.');
        if (dot <= 0)
            return false;

        var typeName = word[..dot];
        var memberName = word[(dot + 1)..];
        foreach (var type in typeof(UIBase).Assembly.GetTypes().Where(t => t.Name == typeName))
        {
            if (type.IsEnum && Enum.TryParse(type, memberName, out value))
                return true;

            if (type.GetProperty(memberName) is { GetMethod.IsStatic: true } property)
            {
                value = property.GetValue(null);
                return true;
            }
        }

        return false;
    }

    /// <summary>Converts a word to the type of a parameter.</summary>
    public static object? Value(string word, Type type)
    {
        if (type == typeof(string))
            return Unquote(word);

        if (type.IsEnum)
            return Enum.Parse(type, word[(word.LastIndexOf('.') + 1)..]);

        var value = Value(word);
        return value is IConvertible && type.IsPrimitive
            ? Convert.ChangeType(value, type, CultureInfo.InvariantCulture)
            : value;
    }
}
