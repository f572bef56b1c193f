using System.Globalization;
using System.Text;

namespace Ironveil.Client;

/// <summary>All texts of the game in three languages, by number.</summary>
public class TLanguageManager : SingleTon<TLanguageManager>
{
    /// <summary>The values are also those of the option "Language".</summary>
    public enum Language
    {
        None = 0,
        English = 1,
        Thai = 2,
        Filipino = 3,
    }

    /// <summary>A language and its column in the table.</summary>
    public record struct Pair(Language language, int index);

    static readonly Pair[] Pairs = [new(Language.English, 1), new(Language.Thai, 2), new(Language.Filipino, 3)];

    /// <summary>Shared by code that joins texts on the main thread.</summary>
    internal readonly StringBuilder Builder = new();

    readonly Dictionary<Language, string?[]> m_data = [];
    Language m_language;

    TLanguageManager()
    {
        var entries = ReadTable();
        var length = entries.Count == 0 ? 0 : entries.Max(e => e.Id) + 1;
        foreach (var pair in Pairs)
        {
            var texts = new string?[length];
            foreach (var (id, fields) in entries)
                texts[id] = fields[pair.index].Replace("\\n", "\n").Replace("\\c", ",");

            m_data[pair.language] = texts;
        }
    }

    public static Language Current => Instance.m_language;

    /// <summary>Applies the player's language.</summary>
    public void Init()
    {
        var language = (Language)Game_Optione.instance.LanguageValue;
        if (language is >= Language.English and <= Language.Filipino)
            m_language = language;
    }

    /// <summary>
    /// A text in the current language, or in English if it isn't translated. Before the player's language was applied,
    /// this is Thai. An unknown number gives "ErrorCode 9" or "ErrorCode 10", a negative one an empty text.
    /// </summary>
    public static string GetText(int id, bool isCapital = false)
    {
        if (id < 0)
            return "";

        var manager = Instance;
        if (manager.m_language == Language.None)
            manager.m_language = Language.Thai;

        var texts = manager.m_data[manager.m_language];
        if (id >= texts.Length)
            return "ErrorCode 9";

        var text = texts[id] is "" ? manager.m_data[Language.English][id] : texts[id];
        if (text is null)
            return "ErrorCode 10";

        return isCapital ? text.ToUpperInvariant() : text;
    }

    /// <summary>Whether the table has a text with that number.</summary>
    public static bool HasText(int id)
    {
        var texts = Instance.m_data[Language.English];
        return id >= 0 && id < texts.Length && texts[id] is not null;
    }

    /// <summary>Whether a text is the one with that number, in any language.</summary>
    public static bool Says(int id, string text) =>
        HasText(id) && Instance.m_data.Values.Any(texts => texts[id] == text);

    /// <summary>Changes the language and updates every open screen. The caller saves the choice.</summary>
    public static void ChangeLanguage(Language language)
    {
        Instance.m_language = language;
        var screens = UIManager.instance;
        if (screens == null)
            return;

        // Updating a screen may create others.
        foreach (var screen in screens.GetUIGroupList(eUIGroup.All).ToArray())
        {
            foreach (var text in screen.Owner.GetAllBelow<TextLanguage>(includeHidden: true))
                text.SetText();

            foreach (var entries in screen.Owner.GetAllBelow<DropdownOptionSetting>(includeHidden: true))
                entries.SetUp();

            screen.OnLanguageChanged();
        }
    }

    /// <summary>Reads lines with number, English, Thai and Filipino. Shorter lines are ignored.</summary>
    static List<(int Id, string[] Fields)> ReadTable()
    {
        var entries = new List<(int, string[])>();
        if (ResourceManager.Instance.Load<TextAsset>("CSV/Language") is not { } file)
        {
            Log.Error("the text table is missing");
            return entries;
        }

        var unread = 0;
        using var lines = new StringReader(file.Text);
        lines.ReadLine();
        while (lines.ReadLine() is { } line)
        {
            var fields = line.Split(',');
            // A line whose number can't be read counts as text 0.
            if (!int.TryParse(fields[0], CultureInfo.InvariantCulture, out var id))
                id = 0;

            if (fields.Length > Pairs.Length && id >= 0)
                entries.Add((id, fields));
            else
                unread++;
        }

        if (unread > 0)
            Log.Warning($"{unread} lines of the text table can't be read");

        return entries;
    }
}
