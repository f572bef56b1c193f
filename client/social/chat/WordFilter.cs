using System.Text;

namespace Ironveil.Client;

/// <summary>Replaces offensive words with asterisks.</summary>
public sealed class WordFilter
{
    const string textPath = "InvalidText/InvalidText";

    /// <summary>In capitals, in the order of the list.</summary>
    readonly string[] invalidT;

    /// <param name="readstr">The words, separated by "/". Spaces are ignored; all other characters are literal.</param>
    public WordFilter(string readstr) =>
        invalidT = readstr.Replace(" ", "").ToUpperInvariant().Split('/', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Loads the list that ships with the game. Without one, nothing is masked. This also copies the list to the
    /// player's data folder, but nothing reads that copy.
    /// </summary>
    public static WordFilter Load()
    {
        var readstr = Assets.Load<TextAsset>(textPath)?.Text ?? "";
        try
        {
            File.WriteAllBytes(Path.Combine(App.DataFolder, "db"), Encoding.UTF8.GetBytes(readstr));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the chat's word list can't be copied: {e.Message}");
        }

        return new WordFilter(readstr);
    }

    /// <summary>Keeps the length of the text. Later entries are searched in the already masked text.</summary>
    public string Mask(string text)
    {
        Span<char> capitals = text.ToUpperInvariant().ToCharArray();
        char[]? masked = null;
        foreach (var entry in invalidT)
        {
            var start = capitals.IndexOf(entry);
            while (start >= 0)
            {
                masked ??= text.ToCharArray();
                masked.AsSpan(start, entry.Length).Fill('*');
                capitals.Slice(start, entry.Length).Fill('*');

                var end = start + entry.Length;
                var next = capitals[end..].IndexOf(entry);
                start = next < 0 ? -1 : end + next;
            }
        }

        return masked is null ? text : new string(masked);
    }
}
