namespace Ironveil.Engine;

/// <summary>The player's settings for picture quality.</summary>
public static class Quality
{
    /// <summary>The size of textures in the world: 0 is full size, 1 a half, 2 a quarter, 3 an eighth.</summary>
    public static int TextureLimit { get; set; }

    /// <summary>The number of samples: 0 or 2.</summary>
    public static int AntiAliasing { get; set; } = 2;

    public static ShadowKind Shadows { get; set; } = ShadowKind.Soft;

    public static bool Fog { get; set; } = true;

    /// <summary>Whether maps have grass and other plants that are too small to hide anybody.</summary>
    public static bool Grass { get; set; } = true;

    /// <summary>The fraction of the window's resolution used for the 3D picture.</summary>
    public static float RenderScale { get; set; } = 1;

    internal static void Reset()
    {
        TextureLimit = 0;
        AntiAliasing = 2;
        Shadows = ShadowKind.Soft;
        Fog = true;
        Grass = true;
        RenderScale = 1;
    }
}

/// <summary>Adds a soft glow around bright areas of the picture. Put it on or below the camera.</summary>
public sealed class Bloom : Component
{
    /// <summary>The brightness from which an area glows; white is 1.</summary>
    public float Threshold = 0.82f;
    public float Intensity = 0.5f;

    /// <summary>At 1 the glow extends to a tenth of the picture's height.</summary>
    public float Radius = 0.5f;
}
