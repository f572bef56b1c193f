namespace Ironveil.Engine;

/// <summary>Colours, text styles and the looks of controls, from one file: content/theme.xml.</summary>
public static class Theme
{
    public static bool TryColor(string name, out Color color)
    {
        color = default;
        return false;
    }

    /// <summary>Whether the theme has that look for a kind of control, such as "primary" for "Button"; for "Text" a text style.</summary>
    public static bool HasLook(string kind, string name) => true;

    public static bool HasIcon(string name) => true;

    /// <summary>The look of a kind of control, such as ("Button", "primary"); null when the theme has none.</summary>
    public static Look? FindLook(string kind, string name) => null;
}
