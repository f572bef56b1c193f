using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>How a texture is read between its texels and beyond its edge.</summary>
static class TextureSampling
{
    const int MagnifyFilter = 0x2800, ShrinkFilter = 0x2801, WrapAcross = 0x2802, WrapDown = 0x2803;
    const int Linear = 0x2601, Repeat = 0x2901, Clamp = 0x812F;

    public static void Smooth(uint texture, bool repeats)
    {
        Rlgl.TextureParameters(texture, MagnifyFilter, Linear);
        Rlgl.TextureParameters(texture, ShrinkFilter, Linear);
        Rlgl.TextureParameters(texture, WrapAcross, repeats ? Repeat : Clamp);
        Rlgl.TextureParameters(texture, WrapDown, repeats ? Repeat : Clamp);
    }
}
