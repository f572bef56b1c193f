using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws texts and pictures in the world.</summary>
sealed class BillboardPainter
{
    /// <summary>A text or picture that is nearer than this, in metres, doesn't get any larger.</summary>
    const float MaxSizeDistance = 4;

    /// <summary>Height of a near label's letters, in design units.</summary>
    const float NearLetterHeight = 22;

    /// <summary>Height of a far label's letters, in design units.</summary>
    const float FarLetterHeight = 18;

    /// <summary>The smallest readable height of letters, in pixels.</summary>
    const float MinLetterPixels = 13;

    /// <summary>The distance in metres from which a label has its smallest size.</summary>
    const float FarLabelDistance = 30;

    public static readonly List<Billboard> Active = [];

    readonly ShaderProgram program = new("Billboard", "Billboard");
    readonly DrawMesh sheet = new([Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1)], [0, 1, 2, 0, 2, 3]);

    readonly List<(float Distance, WorldText Label)> labels = [];
    readonly List<(Vector2 Low, Vector2 High)> usedAreas = [];

    static MeshCorner Corner(float x, float y) => new() { Point = new Vector3(x, y, 0) };

    /// <param name="withLabels">False if <see cref="DrawLabels"/> follows.</param>
    public void Draw(in Eye eye, int mask, bool withLabels)
    {
        var isPrepared = false;
        foreach (var board in Active)
        {
            var isDrawnLater = !withLabels && board is WorldText { IsLabel: true };
            if ((mask >> board.Owner.Layer & 1) == 0 || isDrawnLater)
                continue;

            var texture = board.UpdateTexture();
            if (texture == 0)
                continue;

            var position = board.Transform.Position;
            // Neither a scope, in which eye.Width is below 1, nor a short distance may make a text so large that it
            // hides the game.
            var scale = eye.Width * MathF.Min(1, Vector3.Distance(position, eye.Position) / MaxSizeDistance);
            var halfSize = board.Size * new Vector2(board.Transform.Scale.X, board.Transform.Scale.Y) * (scale / 2);
            var reach = new Vector3(MathF.Max(MathF.Abs(halfSize.X), MathF.Abs(halfSize.Y)));
            if (!eye.Sees(position - reach, position + reach))
                continue;

            if (!isPrepared)
            {
                isPrepared = true;
                Begin();
            }

            // Turn it round when seen from behind, so that it is never mirrored.
            var right = board.Transform.Right;
            program.Set("viewProjection",
                board.Material?.Mode == RenderMode.ThroughWalls ? eye.InFront : eye.ViewProjection);
            program.Set("middle", position);
            program.Set("across", (Vector3.Dot(right, eye.Right) < 0 ? -right : right) * halfSize.X);
            program.Set("upwards", board.Transform.Up * halfSize.Y);
            program.Set("tint", new Vector4(board.Color.R, board.Color.G, board.Color.B, board.Color.A));
            program.SetTexture("picture", 0, texture);
            sheet.Draw();
        }

        if (isPrepared)
            End();
    }

    /// <summary>Draws the labels into a window of that size in pixels, the nearest first.</summary>
    public void DrawLabels(in Eye eye, int mask, Vector2 window)
    {
        labels.Clear();
        usedAreas.Clear();
        foreach (var board in Active)
        {
            if (board is WorldText { IsLabel: true } label && (mask >> label.Owner.Layer & 1) != 0
                && label.UpdateTexture() > 0)
                labels.Add((Vector3.Distance(label.Transform.Position, eye.Position), label));
        }

        if (labels.Count == 0)
            return;

        labels.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        Begin();
        program.Set("viewProjection", Matrix4x4.Identity);
        foreach (var (distance, label) in labels)
        {
            var bottom = label.Transform.Position - label.Transform.Up * (label.Size.Y * label.Transform.Scale.Y / 2);
            var projected = Vector4.Transform(new Vector4(bottom, 1), eye.ViewProjection);
            if (projected.W <= 0)
                continue;

            var letterPixels = float.Lerp(NearLetterHeight, FarLetterHeight, MathF.Min(1, distance / FarLabelDistance))
                * DesignView.Scale((int)window.X, (int)window.Y);
            var sizeInPixels = label.Size / label.LetterHeight * MathF.Max(MinLetterPixels, letterPixels);
            // The graphics card sees the window as a square from -1 to 1.
            var halfSize = sizeInPixels / window;
            var middle = new Vector2(projected.X / projected.W, projected.Y / projected.W + halfSize.Y);
            program.Set("middle", new Vector3(middle, 0));
            program.Set("across", new Vector3(halfSize.X, 0, 0));
            program.Set("upwards", new Vector3(0, halfSize.Y, 0));
            var opacity = label.Color.A * label.Opacity * ReserveSpace(middle - halfSize, middle + halfSize);
            program.Set("tint", new Vector4(label.Color.R, label.Color.G, label.Color.B, opacity));
            program.SetTexture("picture", 0, label.UpdateTexture());
            sheet.Draw();
        }

        End();
    }

    /// <summary>
    /// Reserves the space of a label. Returns its opacity: it fades as it moves behind a label that is already there.
    /// </summary>
    float ReserveSpace(Vector2 low, Vector2 high)
    {
        const float maxCovered = 0.15f;
        var covered = 0f;
        foreach (var other in usedAreas)
        {
            var shared = Vector2.Max(Vector2.Zero, Vector2.Min(high, other.High) - Vector2.Max(low, other.Low))
                / (high - low);
            covered += shared.X * shared.Y;
        }

        if (covered >= maxCovered)
            return 0;

        usedAreas.Add((low, high));
        return 1 - covered / maxCovered;
    }

    /// <summary>Draws an empty picture, so that the shader is compiled before a match needs it.</summary>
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
