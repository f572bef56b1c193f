namespace Ironveil.Client;

// The rules for nicknames.
public sealed partial class Popup_Create_Nickname
{
    /// <summary>The message for the first error in a name, or null.</summary>
    static string? FindFault(string name)
    {
        const int hasSpace = 2015, hasEmoji = 2016, wrongLength = 2017, otherAlphabet = 2024;
        if (ContainSpecialText(name) is { Length: > 0 } sign)
            return Forbidden(sign);

        // In spite of their names, the next two return true if the name contains none.
        if (!ContainIsNullOrSpace(name))
            return GetLanguageText(hasSpace);

        if (!ContainsEmoji(name))
            return GetLanguageText(hasEmoji);

        if (name.Length is < NameRules.MinLength or > NameRules.MaxLength)
            return GetLanguageText(wrongLength);

        if (NameRules.BannedWord(name) is { } banned)
            return Forbidden(banned);

        return ContainHangul(name) ? GetLanguageText(otherAlphabet) : null;
    }

    static string Forbidden(string piece)
    {
        const int notAllowed = 2003;
        return $"{GetLanguageText(notAllowed)} \n[{piece}]";
    }

    public static string ContainSpecialText(string text) => NameRules.ForbiddenSign(text);

    /// <summary>True if the name contains no spaces.</summary>
    public static bool ContainIsNullOrSpace(string text) => !text.Any(char.IsWhiteSpace);

    /// <summary>True if the name contains no emoji.</summary>
    public static bool ContainsEmoji(string text) => !text.Any(char.IsSurrogate);

    public static bool Contains(string? source, string? toCheck, StringComparison comp) =>
        source is not null && toCheck is not null && source.Contains(toCheck, comp);

    public static bool ContainHangul(string s) => NameRules.HasUncasedLetters(s);

    [Unused]
    public static string[] InvailidText() => NameRules.BannedWords();
}
