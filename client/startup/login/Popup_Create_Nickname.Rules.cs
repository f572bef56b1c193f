using System.Globalization;
using System.Text.RegularExpressions;

namespace Ironveil.Client;

// What a nickname may be.
public sealed partial class Popup_Create_Nickname
{
    const int ShortestName = 2;
    const int LongestName = 12;

    /// <summary>The first thing that is wrong with a name, as the player reads it; null when nothing is.</summary>
    static string? FindFault(string name)
    {
        if (ContainSpecialText(name) is { Length: > 0 } sign)
            return Forbidden(sign);

        if (!ContainIsNullOrSpace(name))
            return GetLanguageText(2015);

        if (!ContainsEmoji(name))
            return GetLanguageText(2016);

        if (name.Length is < ShortestName or > LongestName)
            return GetLanguageText(2017);

        if (Array.Find(InvailidText(), entry => name.Contains(entry, StringComparison.OrdinalIgnoreCase)) is { } banned)
            return Forbidden(banned);

        return ContainHangul(name) ? GetLanguageText(2024) : null;
    }

    static string Forbidden(string piece) => $"{GetLanguageText(2003)} \n[{piece}]";

    /// <summary>The first character that no name can have; nothing when there is none.</summary>
    public static string ContainSpecialText(string text) => AllowedCharacters().Match(text) is { Success: true } found ? found.Value : "";

    /// <summary>True for a name without blanks.</summary>
    public static bool ContainIsNullOrSpace(string text) => !text.Any(char.IsWhiteSpace);

    /// <summary>True for a name without emoji.</summary>
    public static bool ContainsEmoji(string text) => !text.Any(char.IsSurrogate);

    public static bool Contains(string? source, string? toCheck, StringComparison comp) =>
        source is not null && toCheck is not null && source.Contains(toCheck, comp);

    /// <summary>True for a name with letters that have no capitals, such as Hangul or Thai.</summary>
    public static bool ContainHangul(string s) => s.Any(c => char.GetUnicodeCategory(c) == UnicodeCategory.OtherLetter);

    /// <summary>What no name may hold: insults, and words that staff and game go by.</summary>
    public static string[] InvailidText() =>
        (ResourceManager.Instance.Load<TextAsset>("BannedNames")?.Text ?? "")
        .Replace(" ", "").Split(['/', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex("[^a-zA-Z0-9가-힣 ]")]
    private static partial Regex AllowedCharacters();
}
