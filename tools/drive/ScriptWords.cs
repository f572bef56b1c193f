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
        var isText = false;
        foreach (var letter in line)
        {
            if (letter == '"')
            {
                isQuoted = !isQuoted;
                if (isQuoted && word.Length == 0)
                    word = "\"";

                isText = true;
            }
            else if (letter == ' ' && !isQuoted)
            {
                if (word.Length > 0)
                    words.Add(word);

                word = "";
                isText = false;
            }
            else
            {
                word += letter;
            }
        }

        if (word.Length > 0 || isText)
            words.Add(word);

        return words;
    }

    public static string Plain(string word) => word.StartsWith('"') ? word[1..] : word;

    /// <summary>Converts a number, true or false, a "text", Type.Member of the game, or callback.</summary>
    public static object? Value(string word)
    {
        if (word.StartsWith('"'))
            return word[1..];

        if (int.TryParse(word, CultureInfo.InvariantCulture, out var whole))
            return whole;

        if (float.TryParse(word, CultureInfo.InvariantCulture, out var number))
            return number;

        if (word is "true" or "false")
            return word == "true";

        if (word == "null")
            return null;

        if (word == "callback")
            return new TextUI.ButtonCallback(yes => Console.WriteLine($"callback {yes}"));

        var dot = word.LastIndexOf('.');
        if (dot > 0
            && typeof(UIBase).Assembly.GetTypes().FirstOrDefault(t => t.IsEnum && t.Name == word[..dot]) is { } type
            && Enum.TryParse(type, word[(dot + 1)..], out var member))
            return member;

        if (dot > 0 && typeof(UIBase).Assembly.GetTypes().FirstOrDefault(t =>
            t.Name == word[..dot])?.GetProperty(word[(dot + 1)..]) is { GetMethod.IsStatic: true } known)
            return known.GetValue(null);

        throw new ScriptFault($"{word} is not a value");
    }

    /// <summary>Converts a word to the type of a parameter.</summary>
    public static object? Value(string word, Type type)
    {
        if (type == typeof(string))
            return Plain(word);

        if (type.IsEnum)
            return Enum.Parse(type, word[(word.LastIndexOf('.') + 1)..]);

        var value = Value(word);
        return value is IConvertible && type.IsPrimitive
            ? Convert.ChangeType(value, type, CultureInfo.InvariantCulture)
            : value;
    }
}
