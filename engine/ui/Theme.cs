namespace Ironveil.Engine;

/// <summary>Colours, fonts, text styles and the looks of controls, read from content/theme.xml.</summary>
public static class Theme
{
    static ThemeFile? loaded;

    /// <summary>The theme file. It is read on first use, and again until it is found.</summary>
    static ThemeFile Loaded => loaded is { IsFound: true } ? loaded : loaded = ThemeFile.Read("theme");

    internal static IReadOnlyDictionary<string, Color> Colors => Loaded.Colors;

    /// <summary>
    /// Whether the theme has a look for a kind of control, such as "primary" for "Button"; for "Text", a text style.
    /// </summary>
    public static bool HasLook(string kind, string name) =>
        kind == "Text" ? Loaded.Texts.ContainsKey(name) : FindLook(kind, name) is not null;

    /// <summary>Whether the icon set has an icon of that name.</summary>
    public static bool HasIcon(string name) => Icon(name) is not null;

    /// <summary>The look of a kind of control, such as ("Button", "primary"), or null if the theme has none.</summary>
    public static Look? FindLook(string kind, string name) => Loaded.Looks.GetValueOrDefault((kind, name));

    internal static Sprite? Icon(string name) => name.Length == 0 ? null : Assets.Load<Sprite>("Icons/" + name);

    internal static TextStyle Text(string name) =>
        Loaded.Texts.TryGetValue(name, out var style) ? style : Loaded.Texts["body"];

    /// <summary>A named colour of the theme; white if the name is unknown.</summary>
    public static Color Color(string name) => Loaded.Colors.GetValueOrDefault(name, Engine.Color.White);
}
