namespace Ironveil.Engine;

/// <summary>Colours, text styles and the looks of controls, from one file: content/theme.xml.</summary>
public static class Theme
{
    public static bool TryColor(string name, out Color color)
    {
        color = default;
        return false;
    }
}
