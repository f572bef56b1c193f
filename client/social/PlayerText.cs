namespace Ironveil.Client;

/// <summary>Makes what other players have written fit to be shown. It may hold anything.</summary>
public static class PlayerText
{
    /// <summary>Twice what the game's own fields take.</summary>
    const int Longest = 200;

    /// <summary>Without line breaks and other control characters, and cut where it is too long for any screen.</summary>
    public static string OneLine(string text)
    {
        if (text.Length > Longest)
            text = text[..(char.IsHighSurrogate(text[Longest - 1]) ? Longest - 1 : Longest)] + "…";

        return text.Any(char.IsControl) ? string.Concat(text.Select(c => char.IsControl(c) ? ' ' : c)) : text;
    }

    /// <summary>The same for a text that reads colour tags: an unseen sign behind each bracket keeps it from starting one.</summary>
    public static string WithoutTags(string text) => OneLine(text).Replace("<", "<\u200B");
}
