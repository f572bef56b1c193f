using System.Text;

namespace Ironveil.Client;

/// <summary>Puts stars in place of the words that nobody should have to read.</summary>
public sealed class WordFilter
{
    const string textPath = "InvalidText/InvalidText";

    /// <summary>In capitals, in the order of the list.</summary>
    readonly string[] invalidT;

    /// <param name="readstr">Entries with "/" between them. Blanks do not count; every other sign stands for itself.</param>
    public WordFilter(string readstr) => invalidT = readstr.Replace(" ", "").ToUpperInvariant().Split('/', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The list that the game ships, of which the player's data keeps a copy. Without one nothing is masked.</summary>
    public static WordFilter Load()
    {
        var readstr = Assets.Load<TextAsset>(textPath)?.Text ?? "";
        try
        {
            File.WriteAllBytes(Path.Combine(App.DataFolder, "db"), Encoding.UTF8.GetBytes(readstr));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the chat's list of words can't be copied: {e.Message}");
        }

        return new WordFilter(readstr);
    }

    /// <summary>Keeps the length of the text. Later entries see the stars of earlier ones.</summary>
    public string Mask(string text)
    {
        Span<char> capitals = text.ToUpperInvariant().ToCharArray();
        char[]? masked = null;
        foreach (var entry in invalidT)
        {
            for (var from = 0; capitals[from..].IndexOf(entry) is var found and >= 0; from += found + entry.Length)
            {
                capitals.Slice(from + found, entry.Length).Fill('*');
                (masked ??= text.ToCharArray()).AsSpan(from + found, entry.Length).Fill('*');
            }
        }

        return masked is null ? text : new string(masked);
    }
}
