namespace Ironveil.Client;

// The rules for nicknames.
public sealed partial class Popup_Create_Nickname
{
    /// <summary>The message for the first error in a name, or null.</summary>
    static string? FindFault(string name)
    {
        if (ContainSpecialText(name) is { Length: > 0 } sign)
            return Forbidden(sign);

        if (!ContainIsNullOrSpace(name))
            return GetLanguageText(2015);

        if (!ContainsEmoji(name))
            return GetLanguageText(2016);

        if (name.Length is < NameRules.MinLength or > NameRules.MaxLength)
            return GetLanguageText(2017);

        if (NameRules.BannedWord(name) is { } banned)
            return Forbidden(banned);

        return ContainHangul(name) ? GetLanguageText(2024) : null;
    }

    static string Forbidden(string piece) => $"{GetLanguageText(2003)} \n[{piece}]";

    public static string ContainSpecialText(string text) => NameRules.ForbiddenSign(text);

    /// <summary>True if the name contains no spaces.</summary>
    public static bool ContainIsNullOrSpace(string text) => !text.Any(char.IsWhiteSpace);

    /// <summary>True if the name contains no emoji.</summary>
    public static bool ContainsEmoji(string text) => !text.Any(char.IsSurrogate);

    public static bool Contains(string? source, string? toCheck, StringComparison comp) =>
        source is not null && toCheck is not null && source.Contains(toCheck, comp);

    public static bool ContainHangul(string s) => NameRules.HasUncasedLetters(s);

    public static string[] InvailidText() => NameRules.BannedWords();
}
