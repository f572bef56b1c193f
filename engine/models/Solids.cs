using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A corner of a triangle.</summary>
struct Corner
{
    public Vector3 Point, Normal, Color;
    public Grain Grain;
    public float Gloss, Glow;

    /// <summary>How much of its surroundings the corner sees, from 0 to 1.</summary>
    public float Openness;

    public LightChart? Chart;

    /// <summary>The position on the chart, in metres.</summary>
    public Vector2 ChartPosition;

    /// <summary>The position in the pattern of the grain, in metres.</summary>
    public Vector2 GrainPosition;

    /// <summary>The bone that moves the corner.</summary>
    public byte Bone;

    /// <summary>The colour slot of its surface.</summary>
    public byte Slot;

    /// <summary>The part of the model that it belongs to; other models can hide parts.</summary>
    public byte Part;

    public bool IsRoof;

    public bool IsGrass;

    /// <summary>For corners near a <see cref="Weld"/>: the shape's link that they also follow.</summary>
    public byte Link;

    /// <summary>How strongly the corner follows that link.</summary>
    public float LinkWeight;

    /// <summary>
    /// Set for all solids that look different from far away. Their near and far triangles don't fit together, so each
    /// solid must be drawn entirely near or entirely far: all its triangles go into the <see cref="MapCell"/> of this
    /// point.
    /// </summary>
    public Vector3? Anchor;
}

/// <summary>A triangle that blocks light, facing outwards.</summary>
struct Blocker
{
    public Vector3 A, B, C;
    public LightChart Chart;
    public Vector2 ChartPositionA, ChartPositionB, ChartPositionC;
    public Vector3 Albedo;
    public float Glow;
    public byte Bone;
}

/// <summary>Sides of a box that are left out because nobody can see them.</summary>
[Flags]
enum Sides : byte
{
    None = 0,
    Left = 1,
    Right = 2,
    Bottom = 4,
    Top = 8,
    Back = 16,
    Front = 32,
}

/// <summary>
/// Converts simple solids to triangles, for maps (with light charts) and for models (with bones). Every solid has two
/// versions: a near one with bevels and small parts, and a far one with fewer sides and without them.
/// </summary>
sealed partial class Solids
{
    readonly Stack<Matrix4x4> placements = new();

    /// <summary>Always starts with the same seed, so that a file always gives the same solids.</summary>
    readonly Random random = new(7);

    /// <summary>The colour of the current solid: that of its surface, slightly brighter or darker.</summary>
    Vector3 tint;

    /// <summary>Moves the grain, so that it looks different on each solid.</summary>
    Vector2 grainShift;

    /// <summary>See <see cref="Corner.Anchor"/>.</summary>
    Vector3? anchor;

    /// <summary>Whether the triangles of the current solid go into its near version.</summary>
    bool addsToNear = true;

    /// <summary>Whether the triangles of the current solid go into its far version.</summary>
    bool addsToFar = true;

    public readonly List<Corner> Corners = [];

    /// <summary>The triangles of the near and the far version, three corners each.</summary>
    public readonly List<int> Near = [], Far = [];

    public readonly List<LightChart> Charts = [];
    public readonly List<Blocker> Blockers = [];

    /// <summary>The position of the next solids.</summary>
    public Matrix4x4 Placement = Matrix4x4.Identity;

    public Surface Surface = new(new Color(0.72f, 0.69f, 0.64f));

    /// <summary>Whether solids get light charts, as in maps. Models are lit at their corners.</summary>
    public bool HasCharts = true;

    /// <summary>Whether the next solids cast shadows in the computed light.</summary>
    public bool StopsLight = true;

    /// <summary>Whether the next solids are part of the near and the far version.</summary>
    public bool InNear = true, InFar = true;

    /// <summary>
    /// If set, the next solids share this <see cref="Corner.Anchor"/>, because some of them replace others from far
    /// away.
    /// </summary>
    public Vector3? SharedAnchor;

    /// <summary>Smaller bevels are left out, in metres.</summary>
    public float MinBevel;

    /// <summary>The bone and the part of the model to which the next solids belong.</summary>
    public byte Bone, Part;

    /// <summary>How finely the next solids are lit, relative to the others.</summary>
    public float ChartDensity = 1;

    /// <summary>The width of the dark line along the edges of the next solids, in metres.</summary>
    public float Dirt;

    /// <summary>How much the brightness of solids varies at most.</summary>
    public float Variation = 0.035f;

    /// <summary>Removes everything but the <see cref="Bodies"/>.</summary>
    public void ClearDrawing()
    {
        Corners.Clear();
        Near.Clear();
        Far.Clear();
        Charts.Clear();
        Blockers.Clear();
    }

    public void Push(Matrix4x4 placement)
    {
        placements.Push(Placement);
        Placement = placement * Placement;
    }

    public void Push(Vector3 position, Vector3 euler = default) =>
        Push(Matrix4x4.CreateFromQuaternion(Angles.ToRotation(euler)) * Matrix4x4.CreateTranslation(position));

    public void Pop() => Placement = placements.Pop();

    /// <summary>A flat polygon. Its front is the side that the hint points to.</summary>
    public void Face(Vector3 hint, params Vector3[] points)
    {
        BeginSolid();
        FlatFace(hint, points);
    }

    Vector3 PlacePoint(Vector3 point) => Vector3.Transform(point, Placement);

    Vector3 PlaceNormal(Vector3 normal) => Vector3.Normalize(Vector3.TransformNormal(normal, Placement));

    void BeginSolid(bool isRound = false)
    {
        anchor = SharedAnchor ?? (isRound ? Placement.Translation : null);
        var brightness = 1 + ((float)random.NextDouble() * 2 - 1) * Variation;
        tint = Vector3.Clamp(Surface.Rgb * brightness, Vector3.Zero, Vector3.One);
        grainShift = new Vector2((float)random.NextDouble() * 9, (float)random.NextDouble() * 9);
        // All other patterns continue from one part of a wall or of the ground to the next.
        if (Surface.Grain is not (Grain.Concrete or Grain.Wood or Grain.Metal))
            grainShift = Vector2.Zero;
    }

    int AddCorner(Vector3 point, Vector3 normal, LightChart? chart, Vector2 chartPosition, Vector2 grainPosition)
    {
        Corners.Add(new Corner
        {
            Point = point,
            Normal = normal,
            Color = tint,
            Grain = Surface.Grain,
            Gloss = Surface.Gloss,
            Glow = Surface.Glow,
            Openness = 1,
            Chart = chart,
            ChartPosition = chartPosition,
            GrainPosition = grainPosition + grainShift,
            Bone = Bone,
            Part = Part,
            Slot = IsFoliage ? MeshCorner.FoliageSlot : Surface.Slot,
            IsRoof = IsRoof,
            IsGrass = IsGrass,
            Anchor = anchor,
        });
        return Corners.Count - 1;
    }

    int AddCorner(Vector3 point, Vector3 normal, LightChart chart) =>
        AddCorner(point, normal, chart, chart.Project(point), GrainPositionOn(chart, point));

    /// <summary>
    /// The position before <see cref="grainShift"/> is added. Wood and metal have their grain along the longest edge. All
    /// other patterns are upright.
    /// </summary>
    Vector2 GrainPositionOn(LightChart chart, Vector3 point)
    {
        if (Surface.Grain is Grain.Wood or Grain.Metal)
            return new Vector2(Vector3.Dot(point - chart.Origin, chart.U), Vector3.Dot(point - chart.Origin, chart.V));

        var normal = Vector3.Cross(chart.U, chart.V);
        if (MathF.Abs(normal.Y) > 0.95f)
            return new Vector2(point.X, point.Z);

        var along = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, normal));
        return new Vector2(Vector3.Dot(point, along), Vector3.Dot(point, Vector3.Cross(normal, along)));
    }

    /// <summary>Orders the corners so that the triangle faces the given side or, without one, its normals.</summary>
    void Triangle(int a, int b, int c, Vector3 side = default)
    {
        var pa = Corners[a];
        var pb = Corners[b];
        var pc = Corners[c];
        var across = Vector3.Cross(pb.Point - pa.Point, pc.Point - pa.Point);
        if (across.LengthSquared() < 1e-14f)
            return;

        var facing = side == default ? pa.Normal + pb.Normal + pc.Normal : side;
        // The corners of drawn triangles run anticlockwise, seen from the front. Their cross product points backwards.
        if (Vector3.Dot(across, facing) > 0)
            (b, c) = (c, b);

        if (InNear && addsToNear)
            Near.AddRange(a, b, c);

        if (!InFar || !addsToFar)
            return;

        Far.AddRange(a, b, c);
        // The corners of collision shapes run clockwise.
        Body?.AddTriangle(Corners[a].Point, Corners[c].Point, Corners[b].Point);
    }

    void Quad(int a, int b, int c, int d, Vector3 side = default)
    {
        Triangle(a, b, c, side);
        Triangle(a, c, d, side);
    }

    /// <summary>Makes a flat convex polygon block light.</summary>
    void BlockLight(LightChart chart, Vector3 normal, params ReadOnlySpan<Vector3> points)
    {
        // Solids that are only in the far version must not darken what they enclose.
        if (!StopsLight || !InNear)
            return;

        for (var i = 2; i < points.Length; i++)
        {
            var a = points[0];
            var b = points[i - 1];
            var c = points[i];
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), normal) < 0)
                (b, c) = (c, b);

            Blockers.Add(new Blocker
            {
                A = a,
                B = b,
                C = c,
                Chart = chart,
                ChartPositionA = chart.Project(a),
                ChartPositionB = chart.Project(b),
                ChartPositionC = chart.Project(c),
                Albedo = chart.Albedo,
                Glow = Surface.Glow,
                Bone = Bone,
            });
        }
    }

    /// <summary>Creates the light chart of a flat face. The outline is needed if the face is not a rectangle.</summary>
    LightChart FlatChart(Vector3 origin, Vector3 u, Vector3 v, float width, float height, Vector3 normal,
        Vector2[]? outline = null)
    {
        // Light is computed a little inside the edges, where other solids are less likely to cover the point.
        var inset = MathF.Min(0.012f, MathF.Min(width, height) * 0.3f);
        var chart = new LightChart
        {
            Origin = origin,
            U = u,
            V = v,
            Width = width,
            Height = height,
            Density = ChartDensity,
            Albedo = tint * tint,
            Glow = Surface.Glow,
            Dirt = Dirt,
            PointAt = (s, t) =>
            {
                var position = new Vector2(Math.Clamp(s, inset, width - inset), Math.Clamp(t, inset, height - inset));
                if (outline is not null)
                    position = Outline.Nearest(outline, position);

                return (origin + u * position.X + v * position.Y, normal);
            },
        };
        if (HasCharts)
            Charts.Add(chart);

        return chart;
    }

    /// <summary>
    /// A flat face with its own light chart. If <paramref name="unbevelled"/> is given, the far version and the light
    /// use that larger polygon.
    /// </summary>
    LightChart FlatFace(Vector3 hint, Vector3[] points, Vector3[]? unbevelled = null)
    {
        var near = Array.ConvertAll(points, PlacePoint);
        var outer = unbevelled is null ? near : Array.ConvertAll(unbevelled, PlacePoint);
        var normal = Vector3.Zero;
        for (var i = 1; i + 1 < outer.Length; i++)
            normal += Vector3.Cross(outer[i] - outer[0], outer[i + 1] - outer[0]);

        normal = Vector3.Normalize(normal);
        if (Vector3.Dot(normal, Vector3.TransformNormal(hint, Placement)) < 0)
            normal = -normal;

        var (u, v) = AlongLongestEdge(outer, normal);
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        foreach (var point in outer)
        {
            var flat = new Vector2(Vector3.Dot(point - outer[0], u), Vector3.Dot(point - outer[0], v));
            low = Vector2.Min(low, flat);
            high = Vector2.Max(high, flat);
        }

        var origin = outer[0] + u * low.X + v * low.Y;
        Vector2[] Flatten(Vector3[] polygon) =>
            Array.ConvertAll(polygon, p => new Vector2(Vector3.Dot(p - origin, u), Vector3.Dot(p - origin, v)));

        var outline = Flatten(outer);
        var size = high - low;
        var isRectangle = outer.Length == 4 && MathF.Abs(Outline.Area(outline)) > 0.999f * size.X * size.Y;
        var chart = FlatChart(origin, u, v, size.X, size.Y, normal, isRectangle ? null : outline);

        void Fill(Vector3[] polygon)
        {
            var first = Corners.Count;
            foreach (var point in polygon)
                AddCorner(point, normal, chart);

            foreach (var (a, b, c) in Outline.Triangles(Flatten(polygon)))
                Triangle(first + a, first + b, first + c);
        }

        if (unbevelled is null)
        {
            Fill(near);
        }
        else
        {
            addsToNear = false;
            Fill(outer);
            addsToNear = true;
            addsToFar = false;
            Fill(near);
            addsToFar = true;
        }

        if (StopsLight && InNear)
        {
            foreach (var (a, b, c) in Outline.Triangles(outline))
                BlockLight(chart, normal, outer[a], outer[b], outer[c]);
        }

        return chart;
    }

    /// <summary>Two directions in the plane of a polygon, the first along its longest edge.</summary>
    static (Vector3 U, Vector3 V) AlongLongestEdge(Vector3[] polygon, Vector3 normal)
    {
        var longest = Vector3.Zero;
        for (var i = 0; i < polygon.Length; i++)
        {
            var edge = polygon[(i + 1) % polygon.Length] - polygon[i];
            if (edge.LengthSquared() > longest.LengthSquared() * 1.002f)
                longest = edge;
        }

        var u = Vector3.Normalize(longest);
        return (u, Vector3.Cross(normal, u));
    }
}
