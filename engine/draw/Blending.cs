using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>How see-through things mix with what stands behind them.</summary>
static class Blending
{
    const int Zero = 0, One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303, Add = 0x8006;

    /// <param name="keepsMarks">The alpha of the picture marks figures: what is not to cover them leaves it alone.</param>
    public static void Begin(bool keepsMarks)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(SourceAlpha, OneMinusSourceAlpha, keepsMarks ? Zero : One, keepsMarks ? One : OneMinusSourceAlpha, Add, Add);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
    }

    /// <summary>For colours that are already multiplied with their alpha.</summary>
    public static void BeginPremultiplied()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactors(One, OneMinusSourceAlpha, Add);
        Rlgl.SetBlendMode(BlendMode.Custom);
    }

    public static void End()
    {
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableColorBlend();
    }
}
