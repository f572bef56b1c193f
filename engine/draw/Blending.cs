using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>How transparent objects are mixed with what is behind them.</summary>
static class Blending
{
    /// <summary>The values of OpenGL for blend factors, and for adding both colours.</summary>
    const int Zero = 0, One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303, Add = 0x8006;

    /// <param name="keepsAlpha">
    /// Whether the alpha of the picture behind is left unchanged. Finish.frag draws outlines around figures by it. All
    /// callers set this at the moment.
    /// </param>
    public static void Begin(bool keepsAlpha)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(SourceAlpha, OneMinusSourceAlpha, keepsAlpha ? Zero : One,
            keepsAlpha ? One : OneMinusSourceAlpha, Add, Add);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
    }

    /// <summary>For colours that are already multiplied by their alpha.</summary>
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
