using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws every <see cref="Curtain"/> after all solid objects.</summary>
sealed class CurtainPainter
{
    /// <summary>The radius in metres from which a curtain needs the finer circle.</summary>
    const float Wide = 3;

    const string Vertex = """
        layout(location = 0) in vec3 point;
        uniform mat4 viewProjection;
        uniform vec3 foot, across, sideways, along;
        uniform vec2 ends;
        out vec3 place;
        out float height;

        void main() {
            height = mix(ends.x, ends.y, point.z);
            place = foot + across * point.x + sideways * point.y + along * height;
            gl_Position = viewProjection * vec4(place, 1);
        }
        """;

    /// <summary>
    /// Lines fade where they would be thinner than a pixel, and everything fades before the maximum view distance.
    /// </summary>
    const string Fragment = """
        in vec3 place;
        in float height;
        uniform vec4 tint;
        uniform vec3 eye;
        uniform vec2 ends, lines;
        out vec4 result;

        void main() {
            float rest = 1. - max(height, 0.) / ends.y;
            float phase = height * lines.x - lines.y;
            float line = lines.x > 0. ? smoothstep(.36, .5, abs(fract(phase) - .5)) * max(0., 1. - fwidth(phase) * 4.) : 0.;
            float near = 1. - smoothstep(90., 145., distance(place, eye));
            result = vec4(tint.rgb + line * .25, tint.a * rest * rest * (1. + line * 1.2) * near);
        }
        """;

    public static readonly List<Curtain> Shown = [];

    readonly ShaderProgram program = new(Vertex, Fragment);
    readonly DrawMesh coarse = Tube(16), fine = Tube(128);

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

    public void Draw(in Eye eye, int mask)
    {
        if (Shown.Count == 0)
            return;

        Rlgl.DisableBackfaceCulling();
        Blending.Begin(keepsMarks: true);
        Rlgl.DisableDepthMask();
        program.Use();
        program.Set("viewProjection", eye.ViewProjection);
        program.Set("eye", eye.Position);
        foreach (var curtain in Shown)
        {
            if ((mask >> curtain.Owner.Layer & 1) != 0)
                Draw(curtain, eye);
        }

        Rlgl.EnableDepthMask();
        Blending.End();
    }

    void Draw(Curtain curtain, in Eye eye)
    {
        const float risesASecond = 0.6f;
        var (place, scale) = (curtain.Transform, curtain.Transform.Scale);
        var (radius, ends) = (curtain.Radius * scale.X, new Vector2(-curtain.Depth, curtain.Height) * scale.Z);
        var reach = new Vector3(MathF.Max(radius, ends.Y));
        if (!eye.Sees(place.Position - reach, place.Position + reach))
            return;

        program.Set("foot", place.Position);
        program.Set("across", place.Right * radius);
        program.Set("sideways", place.Up * (curtain.Radius * scale.Y));
        program.Set("along", place.Forward);
        program.Set("ends", ends);
        program.Set("lines", new Vector2(curtain.Lines > 0 ? 1 / curtain.Lines : 0, (float)(Clock.Now * risesASecond % 1)));
        program.Set("tint", new Vector4(curtain.Color.R, curtain.Color.G, curtain.Color.B, curtain.Color.A));
        (radius < Wide ? coarse : fine).Draw();
    }
}
