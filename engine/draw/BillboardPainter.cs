using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws texts and pictures that stand in the world.</summary>
sealed class BillboardPainter
{
    /// <summary>Nearer than this, in metres, a text or picture does not look larger any more.</summary>
    const float LargestAt = 4;

    public static readonly List<Billboard> Shown = [];

    readonly ShaderProgram program = new(Shaders.BillboardVertex, Shaders.BillboardFragment);
    readonly DrawMesh sheet = new([Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1)], [0, 1, 2, 0, 2, 3]);

    static MeshCorner Corner(float x, float y) => new() { Point = new Vector3(x, y, 0) };

    public void Draw(in Eye eye, int mask)
    {
        var isPrepared = false;
        foreach (var board in Shown)
        {
            if ((mask >> board.Owner.Layer & 1) == 0 || board.UpdateTexture() is not (> 0 and var texture))
                continue;

            var place = board.Transform.Position;
            // Neither a scope nor somebody who comes close makes writing so large that it hides what happens.
            var share = eye.Width * MathF.Min(1, Vector3.Distance(place, eye.Position) / LargestAt);
            var half = board.Size * new Vector2(board.Transform.Scale.X, board.Transform.Scale.Y) * (share / 2);
            var reach = new Vector3(MathF.Max(MathF.Abs(half.X), MathF.Abs(half.Y)));
            if (!eye.Sees(place - reach, place + reach))
                continue;

            if (!isPrepared)
            {
                isPrepared = true;
                Begin();
            }

            // Seen from behind it is turned round, so that nobody reads it mirrored.
            var right = board.Transform.Right;
            program.Set("viewProjection", board.Material?.Way == DrawWay.ThroughWalls ? eye.InFront : eye.ViewProjection);
            program.Set("middle", place);
            program.Set("across", (Vector3.Dot(right, eye.Right) < 0 ? -right : right) * half.X);
            program.Set("upwards", board.Transform.Up * half.Y);
            program.Set("tint", new Vector4(board.Color.R, board.Color.G, board.Color.B, board.Color.A));
            program.SetTexture("picture", 0, texture);
            sheet.Draw();
        }

        if (isPrepared)
            End();
    }

    /// <summary>An empty picture, wherever the eye is.</summary>
    public void DrawSample()
    {
        Begin();
        sheet.Draw();
        End();
    }

    void Begin()
    {
        Rlgl.DisableBackfaceCulling();
        Blending.BeginPremultiplied();
        Rlgl.DisableDepthMask();
        program.Use();
    }

    static void End()
    {
        Rlgl.EnableDepthMask();
        Blending.End();
    }
}
