using System.Numerics;

namespace Ironveil.Engine;

// Round solids: outlines that are rotated about an axis.
sealed partial class Solids
{
    /// <summary>From this radius in metres, a round solid keeps all its sides in the far version.</summary>
    const float LargeRadius = 2;

    /// <summary>
    /// A profile of radius and height, rotated about the y axis. Steps shorter than <paramref name="smallStep"/> use
    /// the normals of their neighbours, which makes them look like rounded edges.
    /// </summary>
    public void Lathe(int sides, float smallStep, params ReadOnlySpan<Vector2> profile)
    {
        BeginSolid(isRound: true);
        var steps = profile.Length - 1;
        var normals = new Vector2[steps];
        var lengths = new float[steps];
        for (var i = 0; i < steps; i++)
        {
            var direction = profile[i + 1] - profile[i];
            lengths[i] = direction.Length();
            normals[i] = new Vector2(direction.Y, -direction.X) / lengths[i];
        }

        var charts = new LightChart?[steps];
        addsToFar = false;
        // Small steps use the edges of the charts beside them, so build them afterwards.
        for (var i = 0; i < steps; i++)
        {
            if (lengths[i] < smallStep)
                continue;

            var chart = LatheChart(profile[i], profile[i + 1], normals[i]);
            charts[i] = chart;
            AddLatheStep(sides, profile[i], profile[i + 1], normals[i], normals[i], chart,
                fromFraction: 0, toFraction: 1);
        }

        for (var i = 0; i < steps; i++)
        {
            if (lengths[i] >= smallStep)
                continue;

            // Without a chart beside it, the step gets a new chart.
            var (chart, edge) = LightBeside(charts, i)
                ?? (charts[i] = LatheChart(profile[i], profile[i + 1], normals[i]), 0);
            AddLatheStep(sides, profile[i], profile[i + 1], normals[Math.Max(i - 1, 0)],
                normals[Math.Min(i + 1, steps - 1)], chart, edge, edge);
        }

        addsToFar = true;
        if (!InFar)
            return;

        addsToNear = false;
        var widest = 0f;
        foreach (var point in profile)
            widest = MathF.Max(widest, point.X);

        // The tolerance of the simpler outline, in metres.
        var tolerance = MathF.Min(0.028f, widest * 0.3f);
        // The far version has a simpler outline, and small solids with many sides have fewer of them.
        var farSides = sides > 8 && widest < LargeRadius ? Math.Max(7, sides * 5 / 8) : sides;
        var coarse = Simplified(profile.ToArray(), tolerance);
        for (var i = 0; i + 1 < coarse.Count; i++)
        {
            var from = profile[coarse[i]];
            var to = profile[coarse[i + 1]];
            // Use the light of the longest step that this one replaces.
            var longest = coarse[i];
            for (var k = coarse[i]; k < coarse[i + 1]; k++)
            {
                if (charts[k] is not null && (charts[longest] is null || lengths[k] > lengths[longest]))
                    longest = k;
            }

            var direction = Vector2.Normalize(to - from);
            var normal = new Vector2(direction.Y, -direction.X);
            if (charts[longest] is { } chart)
                AddLatheStep(farSides, from, to, normal, normal, chart, fromFraction: 0, toFraction: 1);
            else if (LightBeside(charts, longest) is var (beside, edge))
                AddLatheStep(farSides, from, to, normal, normal, beside, edge, edge);
        }

        addsToNear = true;
    }

    /// <summary>
    /// The light of a small step: the end of the chart before it, or else the start of the one after it.
    /// </summary>
    static (LightChart Chart, float Edge)? LightBeside(LightChart?[] charts, int step)
    {
        if (step > 0 && charts[step - 1] is { } before)
            return (before, 1);

        if (step + 1 < charts.Length && charts[step + 1] is { } after)
            return (after, 0);

        return null;
    }

    /// <summary>
    /// The corners needed for the outline. All others are within the tolerance of the line between them.
    /// </summary>
    static List<int> Simplified(Vector2[] profile, float tolerance)
    {
        var result = new List<int> { 0 };
        void Simplify(int from, int to)
        {
            var farthest = -1;
            var distance = tolerance;
            var line = profile[to] - profile[from];
            var length = MathF.Max(line.Length(), 1e-5f);
            for (var i = from + 1; i < to; i++)
            {
                var direction = profile[i] - profile[from];
                var deviation = MathF.Abs(direction.X * line.Y - direction.Y * line.X) / length;
                if (deviation > distance)
                {
                    distance = deviation;
                    farthest = i;
                }
            }

            if (farthest < 0)
            {
                result.Add(to);
                return;
            }

            Simplify(from, farthest);
            Simplify(farthest, to);
        }

        Simplify(0, profile.Length - 1);
        return result;
    }

    LightChart LatheChart(Vector2 from, Vector2 to, Vector2 normal)
    {
        if (MathF.Abs(to.Y - from.Y) < 1e-4f)
            return DiscChart(MathF.Max(from.X, to.X), MathF.Min(from.X, to.X), from.Y, normal.Y);

        var width = MathF.PI * (from.X + to.X);
        var height = (to - from).Length();
        var placement = Placement;
        var chart = new LightChart
        {
            Width = width,
            Height = height,
            Density = ChartDensity,
            Albedo = tint * tint,
            Glow = Surface.Glow,
            // A round chart has no plane, but flat steps of the far version that use it need one.
            Origin = PlacePoint(new Vector3(0, from.Y, 0)),
            U = PlaceNormal(Vector3.UnitX),
            V = PlaceNormal(Vector3.UnitY),
            PointAt = (s, t) =>
            {
                var (sin, cos) = MathF.SinCos(s / width * MathF.Tau);
                var point = Vector2.Lerp(from, to, Math.Clamp(t / height, 0.02f, 0.98f));
                var localPoint = new Vector3(point.X * cos, point.Y, point.X * sin);
                var localNormal = new Vector3(normal.X * cos, normal.Y, normal.X * sin);
                return (Vector3.Transform(localPoint, placement),
                    Vector3.Normalize(Vector3.TransformNormal(localNormal, placement)));
            },
        };
        if (HasCharts)
            Charts.Add(chart);

        return chart;
    }

    /// <summary>The chart of a disc or, with a hole, of a ring.</summary>
    LightChart DiscChart(float radius, float hole, float height, float up)
    {
        var normal = PlaceNormal(new Vector3(0, up, 0));
        var u = PlaceNormal(Vector3.UnitX);
        var v = PlaceNormal(Vector3.UnitZ);
        var origin = PlacePoint(new Vector3(-radius, height, -radius));
        var chart = FlatChart(origin, u, v, 2 * radius, 2 * radius, normal);
        chart.PointAt = (s, t) =>
        {
            var offset = new Vector2(s - radius, t - radius);
            var length = offset.Length();
            var clamped = Math.Clamp(length, hole + 0.01f, MathF.Max(radius - 0.01f, hole + 0.01f));
            offset = length < 1e-4f ? new Vector2(clamped, 0) : offset * (clamped / length);
            return (origin + u * (offset.X + radius) + v * (offset.Y + radius), normal);
        };
        return chart;
    }

    /// <summary>
    /// Rotates one step of the profile. The fractions give the positions of its two ends on the chart.
    /// </summary>
    void AddLatheStep(int sides, Vector2 from, Vector2 to, Vector2 fromNormal, Vector2 toNormal, LightChart chart,
        float fromFraction, float toFraction)
    {
        var direction = Vector2.Normalize(to - from);
        // Each point of a flat face has its own place on the chart. A small step is different: its fractions are equal,
        // so it uses the edge of the chart beside it.
        var isFlat = MathF.Abs(to.Y - from.Y) < 1e-4f && fromFraction != toFraction;
        Vector3 Round(Vector2 point, float angle) =>
            new(point.X * MathF.Cos(angle), point.Y, point.X * MathF.Sin(angle));

        var first = Corners.Count;
        for (var i = 0; i <= sides; i++)
        {
            var angle = i * MathF.Tau / sides;
            var low = PlacePoint(Round(from, angle));
            var high = PlacePoint(Round(to, angle));
            var (onLow, onHigh) = isFlat
                ? (chart.Project(low), chart.Project(high))
                : (new Vector2(chart.Width * i / sides, chart.Height * fromFraction),
                    new Vector2(chart.Width * i / sides, chart.Height * toFraction));
            // Both ends use the same radius for the grain, so that it runs straight.
            var grainX = from.X * angle;
            AddCorner(low, PlaceNormal(Round(fromNormal, angle)), chart, onLow,
                isFlat ? onLow : new Vector2(grainX, from.Y));
            AddCorner(high, PlaceNormal(Round(toNormal, angle)), chart, onHigh,
                isFlat ? onHigh : new Vector2(grainX, to.Y));
            if (i == 0)
                continue;

            var index = first + i * 2;
            var outward = PlaceNormal(Round(new Vector2(direction.Y, -direction.X), angle - MathF.PI / sides));
            Quad(index - 2, index, index + 1, index - 1, outward);
            // Only the near version blocks light, and without its small steps.
            if (addsToNear && fromFraction != toFraction)
            {
                BlockLathe(index - 2, index, index + 1, outward);
                BlockLathe(index - 2, index + 1, index - 1, outward);
            }
        }
    }

    /// <summary>Adds a triangle of a lathe to the blockers, with the light that the chart has at its place.</summary>
    void BlockLathe(int a, int b, int c, Vector3 outward)
    {
        var ca = Corners[a];
        var cb = Corners[b];
        var cc = Corners[c];
        var across = Vector3.Cross(cb.Point - ca.Point, cc.Point - ca.Point);
        if (!StopsLight || !InNear || across.LengthSquared() < 1e-12f)
            return;

        if (Vector3.Dot(across, outward) < 0)
            (cb, cc) = (cc, cb);

        Blockers.Add(new Blocker
        {
            A = ca.Point,
            B = cb.Point,
            C = cc.Point,
            Chart = ca.Chart!,
            ChartPositionA = ca.ChartPosition,
            ChartPositionB = cb.ChartPosition,
            ChartPositionC = cc.ChartPosition,
            Albedo = ca.Chart!.Albedo,
            Glow = Surface.Glow,
            Bone = Bone,
        });
    }

    /// <summary>A round block that stands on the xz plane, with rounded rims.</summary>
    public void Cylinder(float lowRadius, float highRadius, float height, int sides = 12, float bevel = 0.02f)
    {
        bevel = MathF.Min(bevel, MathF.Min(height, MathF.Min(lowRadius, highRadius)) * 0.4f);
        // The steps of the rims are 1.4 times as long as the bevel.
        if (bevel <= 0)
            Lathe(sides, 0, new(0, 0), new(lowRadius, 0), new(highRadius, height), new(0, height));
        else
            Lathe(sides, bevel * 1.6f, new(0, 0), new(lowRadius - bevel, 0), new(lowRadius, bevel),
                new(highRadius, height - bevel), new(highRadius - bevel, height), new(0, height));
    }

    /// <summary>A round bar between two points.</summary>
    public void Rod(Vector3 from, Vector3 to, float radius, int sides = 8, bool hasEnds = false, float endRadius = -1)
    {
        if (endRadius < 0)
            endRadius = radius;

        var length = (to - from).Length();
        Push(Along(from, to, steep: 0.95f, whenSteep: Vector3.UnitX));
        if (hasEnds)
            Cylinder(radius, endRadius, length, sides, radius * 0.25f);
        else
            Lathe(sides, 0, new(radius, 0), new(endRadius, length));

        Pop();
    }
}
