namespace Ironveil.Engine;

/// <summary>What the player traded between looks and speed.</summary>
public static class Quality
{
    /// <summary>0 draws pictures of the world whole, 1, 2, 3 at a half, a quarter, an eighth.</summary>
    public static int TextureLimit { get; set; }

    /// <summary>0 or 2 samples.</summary>
    public static int AntiAliasing { get; set; } = 2;

    public static ShadowKind Shadows { get; set; } = ShadowKind.Soft;

    public static bool Fog { get; set; } = true;

    /// <summary>Share of the window's pixels that the 3D picture is drawn with.</summary>
    public static float RenderScale { get; set; } = 1;

    internal static void Reset() =>
        (TextureLimit, AntiAliasing, Shadows, Fog, RenderScale) = (0, 2, ShadowKind.Soft, true, 1);
}

/// <summary>A soft glow around bright places of the window's picture; it sits on or below the camera.</summary>
public sealed class Bloom : Component
{
    /// <summary>Brightness from which on a place glows; white is 1.</summary>
    public float Threshold = 0.82f;
    public float Intensity = 0.5f;

    /// <summary>At 1 the glow reaches a tenth of the picture's height.</summary>
    public float Radius = 0.5f;
}
