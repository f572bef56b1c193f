namespace Ironveil.Client;

/// <summary>Cleans texts written by other players before they are displayed. They may contain anything.</summary>
public static class PlayerText
{
    /// <summary>Twice the limit of the game's own input fields.</summary>
    const int MaxLength = 200;

    /// <summary>
    /// Removes line breaks and other control characters, and cuts texts that are too long for any screen.
    /// </summary>
    public static string OneLine(string text)
    {
        if (text.Length > MaxLength)
        {
            var splitsCharacter = char.IsHighSurrogate(text[MaxLength - 1]);
            text = text[..(splitsCharacter ? MaxLength - 1 : MaxLength)] + "…";
        }

        return text.Any(char.IsControl) ? string.Concat(text.Select(c => char.IsControl(c) ? ' ' : c)) : text;
    }

    /// <summary>Also prevents colour tags, by adding an invisible character after each bracket.</summary>
    public static string WithoutTags(string text) => OneLine(text).Replace("<", "<\u200B");
}
