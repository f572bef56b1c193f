using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>How transparent objects are mixed with what is behind them.</summary>
static class Blending
{
    /// <summary>The values of OpenGL for blend factors, and for adding both colours.</summary>
    const int Zero = 0, One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303, Add = 0x8006;

    /// <summary>Leaves the alpha of the picture behind unchanged. Finish.frag draws outlines around figures by it.</summary>
    public static void Begin()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(SourceAlpha, OneMinusSourceAlpha, Zero, One, Add, Add);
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
