using System.Globalization;
using System.Text.RegularExpressions;

namespace Ironveil.Client;

/// <summary>The rules for the names of players and clans.</summary>
public static partial class NameRules
{
    public const int MinLength = 2, MaxLength = 12;

    /// <summary>
    /// The first character in a name that isn't allowed, or an empty string. Hangul isn't allowed either, but has its
    /// own message, so only <see cref="HasUncasedLetters"/> finds it.
    /// </summary>
    public static string ForbiddenSign(string name) => Forbidden().Match(name).Value;

    /// <summary>
    /// Whether a name contains letters without upper and lower case. They aren't allowed, because the fonts of other
    /// languages don't have them.
    /// </summary>
    public static bool HasUncasedLetters(string name) =>
        name.Any(c => char.GetUnicodeCategory(c) == UnicodeCategory.OtherLetter);

    /// <summary>The first banned word in a name, or null.</summary>
    public static string? BannedWord(string name) =>
        Array.Find(BannedWords(), word => name.Contains(word, StringComparison.OrdinalIgnoreCase));

    /// <summary>Insults, and words reserved for staff.</summary>
    public static string[] BannedWords() =>
        (Assets.Load<TextAsset>("BannedNames")?.Text ?? "")
        .Replace(" ", "").Split(['/', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex("[^a-zA-Z0-9가-힣 ]")]
    private static partial Regex Forbidden();
}
