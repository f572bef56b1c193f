using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Maps the 1920 × 1080 design units of all screens to the window: as large as fits, and centred.</summary>
public static class DesignView
{
    public const float Width = 1920;
    public const float Height = 1080;

    /// <summary>Window pixels per design unit.</summary>
    public static float Scale(float windowWidth, float windowHeight) =>
        Math.Min(windowWidth / Width, windowHeight / Height);

    /// <summary>The top left corner of the design, in window pixels from the window's top left.</summary>
    public static Vector2 Origin(float windowWidth, float windowHeight) =>
        new Vector2(windowWidth, windowHeight) / 2
            - new Vector2(Width, Height) * (Scale(windowWidth, windowHeight) / 2);

    /// <summary>Converts window pixels, y down, to design units from the bottom left, y up.</summary>
    public static Vector2 FromWindow(Vector2 position, float windowWidth, float windowHeight)
    {
        var design = (position - Origin(windowWidth, windowHeight)) / Scale(windowWidth, windowHeight);
        return new Vector2(design.X, Height - design.Y);
    }

    public static Vector2 ToWindow(Vector2 design, float windowWidth, float windowHeight) =>
        Origin(windowWidth, windowHeight) + new Vector2(design.X, Height - design.Y) * Scale(windowWidth, windowHeight);
}
