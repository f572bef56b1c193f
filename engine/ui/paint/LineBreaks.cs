namespace Ironveil.Engine;

/// <summary>Where a line of text may be broken.</summary>
static class LineBreaks
{
    /// <summary>An invisible character that joins two emoji into one.</summary>
    const char Joiner = '\u200D';

    public enum Kind
    {
        /// <summary>
        /// No break: at both ends of the text, before a space, and where it would separate what belongs together, such
        /// as a letter and its tone mark.
        /// </summary>
        Never,

        /// <summary>Inside a word, if nothing else fits.</summary>
        Letter,

        /// <summary>Between a number and its unit, as in "3 days", if there is no other space.</summary>
        Unit,

        /// <summary>Between two syllables of Thai, which has no spaces between words.</summary>
        Syllable,

        /// <summary>Between words, or between phrases of Thai, which are separated by spaces.</summary>
        Word,
    }

    /// <summary>The kind of break before the letter at an index.</summary>
    public static Kind KindBefore(string text, int index)
    {
        if (index <= 0 || index >= text.Length)
            return Kind.Never;

        var last = text[index - 1];
        var next = text[index];
        if (char.IsLowSurrogate(next) || IsMark(next) || last == Joiner)
            return Kind.Never;

        if (char.IsWhiteSpace(last))
        {
            if (char.IsWhiteSpace(next))
                return Kind.Never;

            var isAfterNumber = index >= 2 && char.IsDigit(text[index - 2]) && char.IsLetter(next);
            return isAfterNumber ? Kind.Unit : Kind.Word;
        }

        if (char.IsWhiteSpace(next))
            return Kind.Never;

        if (FontRole.IsThai(last) || FontRole.IsThai(next))
            return BeforeThai(last, next);

        var isAfterHyphen = last is '-' or '/' && char.IsLetter(next);
        if (isAfterHyphen || IsIdeograph(last) || IsIdeograph(next))
            return IsClosing(next) ? Kind.Letter : Kind.Word;

        return Kind.Letter;
    }

    /// <summary>Whether a letter is drawn on top of the one before it.</summary>
    public static bool IsMark(char letter) =>
        letter is '\u0E31' or >= '\u0E34' and <= '\u0E3A' or >= '\u0E47' and <= '\u0E4E' or Joiner
            or >= '\uFE00' and <= '\uFE0F' or >= '\u0300' and <= '\u036F';

    /// <summary>
    /// Without a dictionary, only reliable syllable boundaries are used: before a vowel written ahead of its
    /// consonant, and after vowels that always end a syllable.
    /// </summary>
    static Kind BeforeThai(char last, char next)
    {
        var continuesWord = next is 'ะ' or 'า' or 'ำ' or 'ๅ' or 'ๆ' or 'ฯ';
        if (IsLeadingVowel(last) || continuesWord || IsClosing(next) || IsOpening(last))
            return Kind.Never;

        if (IsLeadingVowel(next) || last is 'ะ' or 'ำ' or 'ๆ' or 'ฯ')
            return Kind.Syllable;

        return FontRole.IsThai(last) == FontRole.IsThai(next) ? Kind.Letter : Kind.Syllable;
    }

    static bool IsLeadingVowel(char letter) => letter is >= 'เ' and <= 'ไ';

    static bool IsClosing(char letter) => letter is ')' or ']' or '}' or '"' or '\'' or ',' or '.' or ':' or ';' or '!'
        or '?' or '%' or '…' or '、' or '。' or '」';

    static bool IsOpening(char letter) => letter is '(' or '[' or '{' or '"' or '\'';

    static bool IsIdeograph(char letter) => letter is >= '\u3040' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF';
}
