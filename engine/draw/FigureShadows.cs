using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The shadows of moving objects: a depth map seen from the sun, covering the ground in front of the camera. Only
/// visible shadows are drawn, and only map cells that a shadow touches use the depth map.
/// </summary>
sealed class FigureShadows
{
    /// <summary>The width and height of the depth map.</summary>
    public const int Texels = 512;

    /// <summary>Half the width of the covered square, in metres.</summary>
    const float Reach = 18;

    /// <summary>Half the covered distance along the sun's direction, in metres.</summary>
    const float Depth = 60;

    readonly PictureBuffer picture = new(Texels, Texels, hasColor: false);
    readonly ShaderProgram program = new("Shadow", "Plain");
    readonly List<(Vector2 Low, Vector2 High)> shadowAreas = [];
    readonly List<DrawnModel> casters = [];

    public uint Texture => picture.Depth;

    public Matrix4x4 Projection { get; private set; }

    /// <summary>Whether a shadow may fall into a box.</summary>
    public bool Touches(Vector3 low, Vector3 high)
    {
        foreach (var area in shadowAreas)
        {
            if (high.X > area.Low.X && low.X < area.High.X && high.Z > area.Low.Y && low.Z < area.High.Y)
                return true;
        }

        return false;
    }

    /// <summary>Draws the depth map with all models whose shadows are visible.</summary>
    public void Draw(List<DrawnModel> models, in Eye eye, int mask, Vector3 toSun)
    {
        AimAtGround(eye, toSun);
        shadowAreas.Clear();
        casters.Clear();
        foreach (var model in models)
        {
            var isInMask = (mask >> model.Layer & 1) != 0;
            if (isInMask && model is { Shadow: not null, Opacity: >= 1 }
                && TryGetShadowBox(model, eye, toSun, out var low, out var high))
            {
                casters.Add(model);
                shadowAreas.Add((new Vector2(low.X, low.Z), new Vector2(high.X, high.Z)));
            }
        }

        if (casters.Count == 0)
            return;

        picture.Begin();
        Raylib_cs.Rlgl.EnableDepthTest();
        Raylib_cs.Rlgl.DisableBackfaceCulling();
        program.Use();
        program.Set("viewProjection", Projection);
        foreach (var model in casters)
        {
            ModelPainter.SetBones(program, model);
            model.Shadow!.Draw();
        }
    }

    /// <summary>
    /// Points the sun's view at the ground in front of the camera. It moves in whole texels, so that the edges of
    /// shadows don't flicker.
    /// </summary>
    void AimAtGround(in Eye eye, Vector3 toSun)
    {
        var x = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, toSun));
        var y = Vector3.Cross(toSun, x);
        var forward = eye.Forward with { Y = 0 };
        var middle = eye.Position with { Y = 0 };
        if (forward.LengthSquared() > 0.01f)
            middle += Vector3.Normalize(forward) * (Reach * 0.8f);

        const float texel = 2 * Reach / Texels;
        var centreX = MathF.Round(Vector3.Dot(middle, x) / texel) * texel;
        var centreY = MathF.Round(Vector3.Dot(middle, y) / texel) * texel;
        var centreZ = Vector3.Dot(middle, toSun);
        Projection = new Matrix4x4(
            x.X / Reach, y.X / Reach, -toSun.X / Depth, 0,
            x.Y / Reach, y.Y / Reach, -toSun.Y / Depth, 0,
            x.Z / Reach, y.Z / Reach, -toSun.Z / Depth, 0,
            -centreX / Reach, -centreY / Reach, centreZ / Depth, 1);
    }

    /// <summary>
    /// The box between a model and the end of its shadow. Returns false if the camera can't see any of it.
    /// </summary>
    bool TryGetShadowBox(DrawnModel model, in Eye eye, Vector3 toSun, out Vector3 low, out Vector3 high)
    {
        var foot = model.Foot;
        // The shadow of a two metre high figure, down to the height 0. A low sun doesn't make it endless.
        const float figureHeight = 2, lowestSun = 0.12f, maxLength = 14;
        var length = MathF.Min((foot.Y + figureHeight) / MathF.Max(toSun.Y, lowestSun), maxLength);
        var end = foot - toSun * length;
        var margin = new Vector3(model.Reach * 0.6f, 0.2f, model.Reach * 0.6f);
        low = Vector3.Min(foot, end) - margin;
        high = Vector3.Max(foot, end) + margin with { Y = model.Height };
        // From -1 to 1 on the covered ground.
        var projected = Vector3.Transform(foot, Projection);
        return MathF.Abs(projected.X) <= 1.02f && MathF.Abs(projected.Y) <= 1.02f && eye.Sees(low, high);
    }
}
