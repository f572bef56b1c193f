using System.Globalization;
using System.Text.Json;

namespace Ironveil.Client;

/// <summary>
/// A text as sent by a server or written in a template: its number and the values of its placeholders.
/// </summary>
public class TextCsvJson
{
    public int index;
    public object[]? args;
}

/// <summary>Functions for texts with placeholders.</summary>
public static class UIUtil
{
    static readonly JsonSerializerOptions WithFields = new() { IncludeFields = true };

    /// <summary>
    /// Returns a text with its placeholders {0}, {1} … filled in, or unchanged if the arguments don't fit.
    /// </summary>
    public static string GetLanguageText(int id, params object[]? args)
    {
        var text = TLanguageManager.GetText(id);
        return Format(text, args) ?? text;
    }

    /// <summary>
    /// Converts a text from a server: {"index":12,"args":["Bob"]}, $$12$$Bob, or plain text. Anything that can't be
    /// parsed is returned unchanged.
    /// </summary>
    public static string GetLanguageText(string text)
    {
        if (text is null || text.Length <= 2)
            return text!;

        if (text.StartsWith('{'))
        {
            try
            {
                var given = JsonSerializer.Deserialize<TextCsvJson>(text, WithFields);
                return given is { index: > 0 }
                    ? Format(TLanguageManager.GetText(given.index), given.args) ?? text
                    : text;
            }
            catch (JsonException)
            {
                return text;
            }
        }

        if (!text.StartsWith("$$", StringComparison.Ordinal))
            return text;

        var pieces = text.Split("$$", StringSplitOptions.RemoveEmptyEntries);
        return pieces.Length > 0 && int.TryParse(pieces[0], CultureInfo.InvariantCulture, out var id) && id > 0
            ? Format(TLanguageManager.GetText(id), pieces[1..]) ?? text
            : text;
    }

    public static string GetRandomMessage(int[] ids) => TLanguageManager.GetText(ids.GetRandomValue());

    public static string GetRandomRoomNameMessage() => GetRandomMessage([1980, 1981, 1982, 1983, 1984]);

    public static string GetRandomInviteMessage() => GetRandomMessage([1983, 1986, 1987, 1988, 1989]);

    /// <summary>Returns null if text and arguments don't fit.</summary>
    static string? Format(string text, object[]? args)
    {
        if (args is not { Length: > 0 })
            return text;

        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
