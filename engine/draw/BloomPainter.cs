using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Creates the glow of a picture from its bright areas, reduced and blurred.</summary>
sealed class BloomPainter
{
    /// <summary>Pixels of the picture per pixel of the glow.</summary>
    const int Coarseness = 8;

    readonly ShaderProgram gather = new("Screen", "Bright", $"COARSE {Coarseness}");
    readonly ShaderProgram blur = new("Screen", "Blur");
    readonly PictureBuffer glow = new(1, 1), between = new(1, 1);

    /// <param name="cover">A mesh that covers the whole picture.</param>
    /// <returns>The texture of the glow.</returns>
    public uint Draw(PictureBuffer scene, Bloom bloom, DrawMesh cover)
    {
        var width = Math.Max(1, scene.Width / Coarseness);
        var height = Math.Max(1, scene.Height / Coarseness);
        glow.Resize(width, height);
        between.Resize(width, height);
        Rlgl.DisableColorBlend();
        Rlgl.DisableBackfaceCulling();

        glow.Begin();
        gather.Use();
        gather.SetTexture("scene", 0, scene.Color);
        gather.Set("threshold", bloom.Threshold);
        gather.Set("intensity", MathF.Max(0, bloom.Intensity));
        cover.Draw();

        // In texels. The shader goes four steps to each side, which is about a tenth of the height at a radius of 1.
        var step = MathF.Max(0, bloom.Radius) * height / 45f;
        Blur(glow, between, new Vector2(step, 0), cover);
        Blur(between, glow, new Vector2(0, step), cover);
        return glow.Color;
    }

    void Blur(PictureBuffer from, PictureBuffer to, Vector2 step, DrawMesh cover)
    {
        to.Begin();
        blur.Use();
        blur.SetTexture("scene", 0, from.Color);
        blur.Set("along", step);
        cover.Draw();
    }
}
