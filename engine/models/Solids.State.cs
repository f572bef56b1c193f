using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The settings for the next solids.</summary>
readonly record struct SolidState(Surface Surface, bool IsSolid, bool StopsLight, bool InNear, bool InFar,
    float ChartDensity, float Dirt, float Variation, bool IsRoof, bool IsFoliage, bool IsGrass);

// The settings that change while a file is read, and corrugated sheets.
sealed partial class Solids
{
    /// <summary>
    /// Whether the current solid already has a collision shape, so that its triangles must not be added again.
    /// </summary>
    bool hasBody;

    /// <summary>
    /// If set, collects the collision shapes: the far versions without small details, one for each layer and
    /// material.
    /// </summary>
    public Dictionary<(string Layer, Grain Material), SolidShapeBuilder>? Bodies;

    /// <summary>Whether the next solids have collisions.</summary>
    public bool IsSolid = true;

    /// <summary>Whether the next solids are hidden in the view from above.</summary>
    public bool IsRoof;

    /// <summary>
    /// Whether the next solids are leaves that a camera can look through, see <see cref="Camera.FoliageGap"/>.
    /// </summary>
    public bool IsFoliage;

    /// <summary>Whether the next solids are small plants, which <see cref="Quality.Grass"/> can turn off.</summary>
    public bool IsGrass;

    /// <summary>False if only the <see cref="Bodies"/> are needed, which is much faster.</summary>
    public bool IsDrawn = true;

    /// <summary>The collision shape that the next triangles belong to, if any.</summary>
    SolidShapeBuilder? Body
    {
        get
        {
            if (Bodies is null || !IsSolid || hasBody)
                return null;

            var key = (Surface.Layer, Surface.Grain);
            return Bodies.TryGetValue(key, out var body) ? body : Bodies[key] = new SolidShapeBuilder();
        }
    }

    public SolidState State
    {
        get => new(Surface, IsSolid, StopsLight, InNear, InFar, ChartDensity, Dirt, Variation, IsRoof, IsFoliage,
            IsGrass);
        set => (Surface, IsSolid, StopsLight, InNear, InFar, ChartDensity, Dirt, Variation, IsRoof, IsFoliage,
            IsGrass) = value;
    }

    /// <summary>Remembers the settings and the position of the next solids.</summary>
    public (SolidState State, int Depth) Mark() => (State, placements.Count);

    /// <summary>Returns to a mark after a solid that couldn't be built.</summary>
    public void Restore((SolidState State, int Depth) mark)
    {
        State = mark.State;
        while (placements.Count > mark.Depth)
            Pop();

        hasBody = false;
        addsToNear = true;
        addsToFar = true;
    }

    /// <summary>
    /// A corrugated sheet with ribs along y. The position is the centre of its bottom, and its front faces z. In the
    /// far version, the ribs are sharp and have no gaps.
    /// </summary>
    public void Sheet(Vector3 bottom, float width, float height, float pitch, float depth)
    {
        if (pitch <= 0)
            throw new FormatException("its pitch must be above 0");

        BeginSolid();
        anchor ??= PlacePoint(bottom);
        var ribs = Math.Max(1, (int)MathF.Round(width / pitch));
        var step = width / ribs;
        var left = bottom - new Vector3(width / 2, 0, 0);
        var normal = PlaceNormal(Vector3.UnitZ);
        var right = PlaceNormal(Vector3.UnitX);
        var up = PlaceNormal(Vector3.UnitY);
        var chart = FlatChart(PlacePoint(left), right, up, width, height, normal);
        Vector3 PointOn(float x, float y, float z) => PlacePoint(left + new Vector3(x, y, z));
        BlockLight(chart, normal,
            PointOn(0, 0, 0), PointOn(width, 0, 0), PointOn(width, height, 0), PointOn(0, height, 0));

        // The gaps are darker, because in the shade the light is the same on all sides of a rib.
        var color = tint;
        int CornerOn(float x, float y, float z, Vector3 facing)
        {
            tint = color * (z > 0 ? 1 : 0.78f);
            return AddCorner(PointOn(x, y, z), facing, chart);
        }

        void Strip(float from, float fromDepth, float to, float toDepth)
        {
            var facing = PlaceNormal(new Vector3(fromDepth - toDepth, 0, to - from));
            Quad(
                CornerOn(from, 0, fromDepth, facing),
                CornerOn(to, 0, toDepth, facing),
                CornerOn(to, height, toDepth, facing),
                CornerOn(from, height, fromDepth, facing));
        }

        for (var i = 0; i < ribs; i++)
        {
            var from = i * step;
            // Far ribs have two slopes; near ones also have flat tops and gaps.
            addsToNear = false;
            Strip(from, 0, from + step * 0.5f, depth);
            Strip(from + step * 0.5f, depth, from + step, 0);
            addsToNear = true;
            addsToFar = false;
            Strip(from, 0, from + step * 0.35f, 0);
            Strip(from + step * 0.35f, 0, from + step * 0.5f, depth);
            Strip(from + step * 0.5f, depth, from + step * 0.85f, depth);
            Strip(from + step * 0.85f, depth, from + step, 0);
            addsToFar = true;
        }
    }
}
