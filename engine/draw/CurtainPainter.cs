using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws every <see cref="Curtain"/>, a transparent wall of light, after all solid objects.</summary>
sealed class CurtainPainter
{
    /// <summary>The radius in metres from which a curtain needs the finer circle.</summary>
    const float WideRadius = 3;

    public static readonly List<Curtain> Active = [];

    readonly ShaderProgram program = new("Curtain", "Curtain");
    readonly DrawMesh coarse = Tube(16), fine = Tube(128);

    /// <summary>Creates an open tube along the z axis, with a radius and a length of 1.</summary>
    static DrawMesh Tube(int sides)
    {
        var corners = new MeshCorner[sides * 2 + 2];
        var triangles = new List<ushort>();
        for (var i = 0; i < corners.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 2 * MathF.Tau / sides);
            corners[i].Point = new Vector3(cos, sin, i % 2);
            if (i >= 2)
                triangles.AddRange([(ushort)(i - 2), (ushort)(i - 1), (ushort)i]);
        }

        return new DrawMesh(corners, [.. triangles]);
    }

    /// <param name="mask">The layers to draw.</param>
    public void Draw(in Eye eye, int mask)
    {
        if (Active.Count == 0)
            return;

        Rlgl.DisableBackfaceCulling();
        Blending.Begin();
        Rlgl.DisableDepthMask();
        program.Use();
        program.Set("viewProjection", eye.ViewProjection);
        program.Set("eye", eye.Position);
        foreach (var curtain in Active)
        {
            var isLayerDrawn = (mask >> curtain.Owner.Layer & 1) != 0;
            if (isLayerDrawn)
                Draw(curtain, eye);
        }

        Rlgl.EnableDepthMask();
        Blending.End();
    }

    void Draw(Curtain curtain, in Eye eye)
    {
        const float cyclesPerSecond = 0.6f;
        var transform = curtain.Transform;
        var scale = curtain.Transform.Scale;
        var radius = curtain.Radius * scale.X;
        var ends = new Vector2(-curtain.Depth, curtain.Height) * scale.Z;
        // The depth isn't needed here, because no template has a curtain that is deeper than high.
        var reach = new Vector3(MathF.Max(radius, ends.Y));
        if (!eye.Sees(transform.Position - reach, transform.Position + reach))
            return;

        program.Set("foot", transform.Position);
        program.Set("across", transform.Right * radius);
        program.Set("sideways", transform.Up * (curtain.Radius * scale.Y));
        program.Set("along", transform.Forward);
        program.Set("ends", ends);
        var linesPerMetre = curtain.LineDistance > 0 ? 1 / curtain.LineDistance : 0;
        program.Set("lines", new Vector2(linesPerMetre, (float)(Clock.Now * cyclesPerSecond % 1)));
        program.Set("tint", new Vector4(curtain.Color.R, curtain.Color.G, curtain.Color.B, curtain.Color.A));
        (radius < WideRadius ? coarse : fine).Draw();
    }
}
