using System.Numerics;

namespace Ironveil.Engine;

// Boxes and bars.
sealed partial class Solids
{
    /// <summary>
    /// A box with rounded edges: six inset faces, strips between them, and corner triangles. The strips use the
    /// normals of both faces, which makes them look round. <paramref name="bottom"/> is the centre of the bottom.
    /// </summary>
    public void Box(Vector3 bottom, Vector3 size, float bevel = 0.03f, Sides without = Sides.None)
    {
        // Collisions use the far version, so details that are only visible from near have none.
        if (InFar)
            Body?.AddBox(bottom, size, Placement);

        if (!IsDrawn)
            return;

        // The triangles only add to the picture, since the whole box is already in the collision shape.
        hasBody = true;
        BeginSolid();
        DrawBox(bottom, size, bevel, without);
        hasBody = false;
    }

    void DrawBox(Vector3 bottom, Vector3 size, float bevel, Sides without)
    {
        if (bevel < MinBevel)
            bevel = 0;

        bevel = MathF.Min(bevel, MathF.Min(size.X, MathF.Min(size.Y, size.Z)) * 0.45f);
        var box = new BoxShape(bottom + new Vector3(0, size.Y / 2, 0), size / 2, bevel, without);
        if (bevel > 0)
            anchor ??= PlacePoint(box.Middle);

        var charts = new LightChart?[6];
        for (var axis = 0; axis < 3; axis++)
        {
            for (var side = -1; side <= 1; side += 2)
            {
                if (box.IsLeftOut(axis, side))
                    continue;

                var unbevelled = bevel > 0 ? box.Side(axis, side, isInset: false) : null;
                charts[BoxShape.Index(axis, side)] =
                    FlatFace(BoxShape.Normal(axis, side), box.Side(axis, side, isInset: true), unbevelled);
            }
        }

        if (bevel <= 0)
            return;

        // From far away, the box has sharp edges. Its sides were added to that version without an inset.
        addsToFar = false;
        for (var a = 0; a < 3; a++)
        {
            for (var b = a + 1; b < 3; b++)
            {
                BevelEdge(box, charts, a, b, -1, -1);
                BevelEdge(box, charts, a, b, 1, -1);
                BevelEdge(box, charts, a, b, -1, 1);
                BevelEdge(box, charts, a, b, 1, 1);
            }
        }

        for (var z = -1; z <= 1; z += 2)
        {
            for (var y = -1; y <= 1; y += 2)
            {
                BevelCorner(box, charts, -1, y, z);
                BevelCorner(box, charts, 1, y, z);
            }
        }

        addsToFar = true;
    }

    /// <summary>
    /// Fills the gap between two neighbouring sides. a and b are their axes, and sideA and sideB are -1 or 1.
    /// </summary>
    void BevelEdge(BoxShape box, LightChart?[] charts, int a, int b, int sideA, int sideB)
    {
        if (box.IsLeftOut(a, sideA) || box.IsLeftOut(b, sideB))
            return;

        // Use the light of the upper face, or else of the larger one.
        var chartA = charts[BoxShape.Index(a, sideA)]!;
        var chartB = charts[BoxShape.Index(b, sideB)]!;
        LightChart chart;
        if (b == 1 && sideB > 0)
            chart = chartB;
        else if (a == 1 && sideA > 0)
            chart = chartA;
        else
            chart = chartA.Width * chartA.Height > chartB.Width * chartB.Height ? chartA : chartB;

        // The third axis, which the edge runs along.
        var along = 3 - a - b;
        var from = -box.HalfSize[along] + box.Inset(along, -1);
        var to = box.HalfSize[along] - box.Inset(along, 1);
        var normalA = PlaceNormal(BoxShape.Normal(a, sideA));
        var normalB = PlaceNormal(BoxShape.Normal(b, sideB));
        var outer = box.HalfSize;
        var inner = box.HalfSize - new Vector3(box.Bevel);
        Vector3 OnA(float position) =>
            PlacePoint(box.Point(a, sideA * outer[a], b, sideB * inner[b], along, position));
        Vector3 OnB(float position) =>
            PlacePoint(box.Point(a, sideA * inner[a], b, sideB * outer[b], along, position));
        // The corners can run either way round, because Quad makes the surface face the side of its normals.
        Quad(AddCorner(OnA(from), normalA, chart), AddCorner(OnA(to), normalA, chart),
            AddCorner(OnB(to), normalB, chart), AddCorner(OnB(from), normalB, chart));
    }

    /// <summary>Fills the gap between three sides. Each of x, y and z is -1 or 1.</summary>
    void BevelCorner(BoxShape box, LightChart?[] charts, int x, int y, int z)
    {
        if (box.IsLeftOut(0, x) || box.IsLeftOut(1, y) || box.IsLeftOut(2, z))
            return;

        var chart = charts[BoxShape.Index(1, y)]!;
        var half = box.HalfSize;
        var inner = box.HalfSize - new Vector3(box.Bevel);
        Triangle(
            AddCorner(PlacePoint(box.Middle + new Vector3(x * half.X, y * inner.Y, z * inner.Z)),
                PlaceNormal(new Vector3(x, 0, 0)), chart),
            AddCorner(PlacePoint(box.Middle + new Vector3(x * inner.X, y * half.Y, z * inner.Z)),
                PlaceNormal(new Vector3(0, y, 0)), chart),
            AddCorner(PlacePoint(box.Middle + new Vector3(x * inner.X, y * inner.Y, z * half.Z)),
                PlaceNormal(new Vector3(0, 0, z)), chart));
    }

    /// <summary>The geometry of a box, by axis (0 to 2) and side (-1 or 1).</summary>
    readonly record struct BoxShape(Vector3 Middle, Vector3 HalfSize, float Bevel, Sides Without)
    {
        public static int Index(int axis, int side) => axis * 2 + (side > 0 ? 1 : 0);

        public static Vector3 Normal(int axis, int side)
        {
            var normal = Vector3.Zero;
            normal[axis] = side;
            return normal;
        }

        public bool IsLeftOut(int axis, int side) => ((int)Without & 1 << Index(axis, side)) != 0;

        /// <summary>How much the neighbouring faces end before that side to leave room for the rounded edge.</summary>
        public float Inset(int axis, int side) => IsLeftOut(axis, side) ? 0 : Bevel;

        public Vector3 Point(int a, float onA, int b, float onB, int c, float onC)
        {
            var point = Vector3.Zero;
            point[a] = onA;
            point[b] = onB;
            point[c] = onC;
            return Middle + point;
        }

        /// <summary>The rectangle of a side, with or without the inset for the bevel.</summary>
        public Vector3[] Side(int axis, int side, bool isInset)
        {
            var u = (axis + 1) % 3;
            var v = (axis + 2) % 3;
            var insetFactor = isInset ? 1 : 0;
            var u0 = -HalfSize[u] + insetFactor * Inset(u, -1);
            var u1 = HalfSize[u] - insetFactor * Inset(u, 1);
            var v0 = -HalfSize[v] + insetFactor * Inset(v, -1);
            var v1 = HalfSize[v] - insetFactor * Inset(v, 1);
            var onAxis = side * HalfSize[axis];
            return
            [
                Point(axis, onAxis, u, u0, v, v0),
                Point(axis, onAxis, u, u1, v, v0),
                Point(axis, onAxis, u, u1, v, v1),
                Point(axis, onAxis, u, u0, v, v1),
            ];
        }
    }

    /// <summary>A square bar between two points.</summary>
    public void Bar(Vector3 from, Vector3 to, float width, float depth, float bevel = 0.01f, Sides without = Sides.None)
    {
        Push(Along(from, to, steep: 0.95f, whenSteep: Vector3.UnitZ));
        Box(Vector3.Zero, new Vector3(width, (to - from).Length(), depth), bevel, without);
        Pop();
    }

    /// <summary>
    /// A space with its origin at the first point and its y axis towards the second. Its x axis is horizontal. If the
    /// line is too steep for that, whenSteep determines the x axis.
    /// </summary>
    static Matrix4x4 Along(Vector3 from, Vector3 to, float steep, Vector3 whenSteep)
    {
        var y = Vector3.Normalize(to - from);
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(y.Y) > steep ? whenSteep : Vector3.UnitY, y));
        var z = Vector3.Cross(x, y);
        return new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, from.X, from.Y, from.Z, 1);
    }
}
