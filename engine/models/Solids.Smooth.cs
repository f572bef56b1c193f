using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A line up a <see cref="Form"/>: its angle, its lower and upper end, and its distance from the form.
/// </summary>
readonly record struct Column(float Angle, float Low, float High, float Lift);

// Smooth solids, for bodies and clothing.
sealed partial class Solids
{
    /// <summary>How far the outline of a form may be off in the near and in the far version, in metres.</summary>
    const float NearTolerance = 0.006f, FarTolerance = 0.018f;

    /// <summary>Pieces thinner than this, in metres, have no visible rim in a match or in a close look.</summary>
    const float MinRimThickness = 0.009f, MinCloseRimThickness = 0.0035f;

    /// <summary>
    /// Whether the solids are built for a close look, with many more corners. There is no far version then.
    /// </summary>
    public bool IsClose;

    /// <summary>The levels of detail of a solid.</summary>
    enum Version
    {
        Close,
        Near,
        Far,
    }

    /// <summary>The whole form, closed at both ends.</summary>
    public void Shell(Form form) => InEachVersion(version =>
    {
        var angles = AnglesOf(form, version);
        var distances = version == Version.Close
            ? Spread(0, form.Length, form.RowStep)
            : form.ShapingDistances(version == Version.Near ? NearTolerance : FarTolerance);
        var points = new Vector3[angles.Length, distances.Length];
        for (var i = 0; i < angles.Length; i++)
        {
            for (var k = 0; k < distances.Length; k++)
                points[i, k] = SurfacePoint(form, version, angles[i], distances[k], 0);
        }

        Skin(points, isClosed: true,
            version == Version.Close ? (i, k) => form.Stained(tint, angles[i], points[i, k].Y) : null);
        foreach (var (row, side) in new[] { (0, -Vector3.UnitY), (distances.Length - 1, Vector3.UnitY) })
        {
            const float minCapWidth = 0.004f;
            var opposite = angles.Length / 2;
            var isPointed = Vector3.Distance(points[0, row], points[opposite, row]) <= minCapWidth;
            if (isPointed)
                continue;

            var cap = angles.Select((_, i) => PlacePoint(points[i, row])).ToArray();
            Polygon(cap, PlaceNormal(side), version != Version.Far);
        }
    });

    /// <summary>
    /// A piece that lies on a form and has a rounded rim: hair, a strap, a pocket. Its outline runs smoothly through
    /// the ends of the columns. If these cover a full turn, it becomes a ring.
    /// </summary>
    /// <param name="ribs">The number of vertical ribs in a full turn, with a groove between each two.</param>
    public void Patch(Form form, Column[] columns, float ribs) => InEachVersion(version =>
    {
        var columnAngles = Array.ConvertAll(columns, c => c.Angle);
        Curve CurveOf(Converter<Column, float> value) => new(columnAngles, Array.ConvertAll(columns, value));
        var low = CurveOf(c => form.DistanceAt(c.Low));
        var high = CurveOf(c => form.DistanceAt(c.High));
        var lift = CurveOf(c => c.Lift);
        var isRing = columnAngles[^1] - columnAngles[0] >= 360;
        var thickness = columns.Max(c => c.Lift);
        var meanLift = columns.Average(c => c.Lift);
        // The rim is as wide as the patch is thick. Thin patches have none.
        var minRimThickness = version == Version.Close ? MinCloseRimThickness : MinRimThickness;
        var rim = version != Version.Far && thickness >= minRimThickness ? thickness : 0;
        var length = columnAngles.Max(a => high[a] - low[a]);
        var lowest = columnAngles.Min(a => low[a]);
        var highest = columnAngles.Max(a => high[a]);
        var width = (columnAngles[^1] - columnAngles[0]) / 360 * form.Girth;

        // The positions of the patch's corners, from 0 to 1 across it and up it.
        var (across, up) = version == Version.Close ? ClosePositions() : CoarsePositions();
        // The same positions with the height of the surface there, from 0 on the form to 1 at the full lift.
        var xs = isRing
            ? Array.ConvertAll(across[..^1], x => (Position: x, Height: 1f))
            : WithRim(across, rim / width, version);
        var ys = WithRim(up, rim / length, version);
        var points = new Vector3[xs.Length, ys.Length];
        var grooves = new float[xs.Length];
        for (var i = 0; i < xs.Length; i++)
        {
            var angle = float.Lerp(columnAngles[0], columnAngles[^1], xs[i].Position);
            grooves[i] = version == Version.Close && ribs > 0 ? GrooveAt(angle * ribs / 360) : 0;
            for (var k = 0; k < ys.Length; k++)
            {
                // In the coarse versions, each row has one height all around, because it follows a ring of the form.
                var distance = version == Version.Close
                    ? float.Lerp(low[angle], high[angle], ys[k].Position)
                    : MathF.Max(low[angle], MathF.Min(high[angle], float.Lerp(lowest, highest, ys[k].Position)));
                // At the tip of a form, all columns meet. A rim there would be a dent.
                var isTip = form.EndsInTip && distance >= form.Length - 1e-4f;
                var rise = isTip ? 1 : MathF.Min(xs[i].Height, ys[k].Height);
                // Without folds, a small gap keeps the form from showing through.
                var gap = version == Version.Close ? 0 : 0.003f;
                var height = LiftAt(angle, distance, grooves[i]) * rise + gap;
                points[i, k] = SurfacePoint(form, version, angle, distance, height);
            }
        }

        Skin(points, isRing, (i, _) => tint * (1 - 0.22f * grooves[i]));

        (float[] Across, float[] Up) ClosePositions()
        {
            // A thick piece can be simplified more without sinking into the form.
            var slack = 1 + MathF.Min(thickness / 0.008f, 1);
            var step = MathF.Min(form.Step * MathF.Sqrt(slack), width / (2 * columns.Length - 2));
            // Each rib needs at least two corners.
            if (ribs > 0)
                step = MathF.Min(step, form.Girth / ribs / 2.4f);

            return (Spread(0, 1, step / width), Spread(0, 1, form.RowStep * slack / length));
        }

        (float[] Across, float[] Up) CoarsePositions()
        {
            // Add the angles at which the form below it bends. A patch can start at a negative angle, so each bend is
            // tried one full turn earlier too.
            var bends = AnglesOf(form, version)
                .SelectMany(a => new[] { a - 360, a })
                .Where(a => a > columnAngles[0] + 1 && a < columnAngles[^1] - 1);
            float[] angles = [columnAngles[0], .. bends, columnAngles[^1]];
            var positions = Array.ConvertAll(angles, a => (a - angles[0]) / (angles[^1] - angles[0]));
            Array.Sort(positions);
            // Add the rings that shape the form too. Without them, a rounded form would show through. Those near an end
            // make no visible difference.
            const float minDistance = 0.016f;
            var rings = form.ShapingDistances(version == Version.Near ? NearTolerance : FarTolerance)
                .Where(d => d > lowest + minDistance && d < highest - minDistance)
                .Select(d => (d - lowest) / (highest - lowest));
            return (positions, [0, .. rings, 1]);
        }

        float LiftAt(float angle, float distance, float groove)
        {
            var columnLift = lift[angle] - MathF.Min(0.004f, lift[angle] * 0.4f) * groove;
            // Where all columns meet, they must have the same height.
            return form.EndsInTip
                ? float.Lerp(meanLift, columnLift, MathF.Min(1, (form.Length - distance) / 0.05f))
                : columnLift;
        }
    });

    /// <summary>
    /// The depth of the groove between two ribs: 1 at about every whole number, 0 between them. The ribs are slightly
    /// uneven.
    /// </summary>
    static float GrooveAt(float rib) => 1 - MathF.Abs(MathF.Sin(MathF.PI * rib + 0.9f * MathF.Sin(rib * 1.7f)));

    public void Ball(Vector3 middle, Vector3 radii) => InEachVersion(version =>
    {
        var largest = MathF.Max(radii.X, MathF.Max(radii.Y, radii.Z));
        var sides = version switch
        {
            Version.Close => Math.Clamp((int)(largest * 400), 6, 16),
            Version.Near => 6,
            _ => 4,
        };
        var points = new Vector3[sides, sides / 2 + 2];
        for (var i = 0; i < sides; i++)
        {
            for (var k = 0; k < points.GetLength(1); k++)
            {
                var around = MathF.SinCos(MathF.Tau * i / sides);
                var up = MathF.SinCos(MathF.PI * k / (sides / 2 + 1));
                points[i, k] = middle + radii * new Vector3(around.Sin * up.Sin, -up.Cos, around.Cos * up.Sin);
            }
        }

        Skin(points, isClosed: true, colorAt: null);
    });

    /// <summary>
    /// A hose with round ends through points, each with its radius as W. Its width along x is multiplied by <paramref
    /// name="wide"/>.
    /// </summary>
    public void Tube(Vector4[] path, float wide, int nearSides) => InEachVersion(version =>
    {
        if (path.Length < 2)
            throw new FormatException("it needs two points");

        var isClose = version == Version.Close;
        var line = new List<Vector4>();
        for (var i = 0; i + 1 < path.Length; i++)
        {
            var before = path[Math.Max(i - 1, 0)];
            var after = path[Math.Min(i + 2, path.Length - 1)];
            // In a close look, a bent tube gets another ring halfway between two points.
            var positions = isClose && path.Length > 2 ? (float[])[0, 0.5f] : [0];
            foreach (var t in positions)
            {
                // A cubic Hermite curve through the points.
                line.Add(Vector4.Lerp(path[i], path[i + 1], t * t * (3 - 2 * t))
                    + t * (1 - t) * ((path[i + 1] - before) * (1 - t) - (after - path[i]) * t) / 2);
            }
        }

        line.Add(path[^1]);
        var sides = version switch
        {
            Version.Close => path.Max(p => p.W) > 0.014f ? 10 : 6,
            Version.Near => nearSides,
            _ => 3,
        };
        var rows = new List<Vector3[]>();
        var side = Vector3.UnitX;
        for (var k = 0; k < line.Count; k++)
        {
            var middle = line[k].AsVector3();
            var radius = line[k].W;
            var forward =
                Vector3.Normalize((line[Math.Min(k + 1, line.Count - 1)] - line[Math.Max(k - 1, 0)]).AsVector3());
            // Each ring takes its orientation from the one before, so that the tube isn't twisted. Only where the tube
            // runs almost in that direction, it starts again from another one.
            side = MathF.Abs(Vector3.Dot(side, forward)) > 0.95f ? Vector3.UnitZ : side;
            side = Vector3.Normalize(side - forward * Vector3.Dot(side, forward));
            var front = Vector3.Cross(side, forward);
            foreach (var latitude in Latitudes(k == 0, k == line.Count - 1))
            {
                // The ring's distance from the point and its size, both relative to the radius.
                var (beyond, girth) = MathF.SinCos(Angles.Radians(latitude));
                var row = new Vector3[sides];
                for (var i = 0; i < sides; i++)
                {
                    var (sin, cos) = MathF.SinCos(MathF.Tau * i / sides);
                    var outwards = side * (sin * wide) + front * cos;
                    row[i] = middle + (forward * beyond + outwards * girth) * radius;
                }

                rows.Add(row);
            }
        }

        var points = new Vector3[sides, rows.Count];
        for (var row = 0; row < rows.Count; row++)
        {
            for (var i = 0; i < sides; i++)
                points[i, row] = rows[row][i];
        }

        Skin(points, isClosed: true, colorAt: null);

        // The rings of the round ends lie at these angles, in degrees.
        float[] Latitudes(bool isStart, bool isEnd)
        {
            if (isStart)
                return isClose ? [-90, -45, 0] : [-90, 0];

            if (isEnd)
                return isClose ? [0, 45, 90] : [0, 90];

            return [0];
        }
    });

    /// <summary>Builds a solid once for each level of detail that is needed.</summary>
    void InEachVersion(Action<Version> build)
    {
        BeginSolid();
        addsToFar = false;
        if (InNear)
            build(IsClose ? Version.Close : Version.Near);

        addsToNear = false;
        addsToFar = true;
        if (InFar && !IsClose)
            build(Version.Far);

        addsToNear = true;
    }

    /// <summary>The number of sides of a form. In the close version it is even, with sides of about one step.</summary>
    static int SidesOf(Form form, Version version) => version switch
    {
        Version.Close => Math.Max(12, (int)(form.Girth / form.Step / 2.3f) * 2),
        Version.Near => form.Sides,
        _ => Math.Min(form.Sides - 2, 6),
    };

    static float[] AnglesOf(Form form, Version version) =>
        [.. Enumerable.Range(0, SidesOf(form, version)).Select(i => (i + 0.5f) * 360 / SidesOf(form, version))];

    /// <summary>
    /// A point at the distance <paramref name="lift"/> above a form. The close version has folds. In the others, the
    /// form has flat sides, and the point lies on the straight line between two edges.
    /// </summary>
    static Vector3 SurfacePoint(Form form, Version version, float angle, float distance, float lift)
    {
        if (version == Version.Close)
        {
            var point = form.PointAt(angle, distance);
            // The folds also show on thin pieces that lie on the form. With more lift they fade, and end at 14 mm.
            lift += form.FoldAt(angle, point.Y) * MathF.Max(0, 1 - lift / 0.014f);
            return lift == 0 ? point : point + form.NormalAt(angle, distance) * lift;
        }

        var step = 360f / SidesOf(form, version);
        // The edges are at half a step, one and a half steps and so on.
        var edge = (MathF.Floor(angle / step - 0.5f) + 0.5f) * step;
        Vector3 Above(float edgeAngle) =>
            form.PointAt(edgeAngle, distance) + form.NormalAt(edgeAngle, distance) * lift;

        return Vector3.Lerp(Above(edge), Above(edge + step), (angle - edge) / step);
    }

    /// <summary>Evenly spaced values between two limits, about one step apart.</summary>
    static float[] Spread(float from, float to, float step)
    {
        var count = Math.Max(1, (int)MathF.Round((to - from) / step));
        return [.. Enumerable.Range(0, count + 1).Select(i => float.Lerp(from, to, i / (float)count))];
    }

    /// <summary>Adds the positions at which the rim of a patch rises from its form, each with its height.</summary>
    static (float Position, float Height)[] WithRim(float[] positions, float rim, Version version)
    {
        var flat = Array.ConvertAll(positions, s => (Position: s, Height: 1f));
        if (rim <= 0)
            return flat;

        // A vertical rim: both ends appear twice, on the form and at the full height.
        if (version != Version.Close)
            return [(0, 0), .. flat, (1, 0)];

        // A rounded rim: it starts slightly below the surface of the form, rises steeply, and then flattens out.
        const float belowForm = -0.1f, steepHeight = 0.72f;
        var round = MathF.Min(rim * 0.45f, 0.25f);
        var steepEnd = round * 0.15f;
        return [(0, belowForm), (steepEnd, steepHeight),
            .. flat.Select(f => (float.Lerp(round, 1 - round, f.Position), 1f)),
            (1 - steepEnd, steepHeight), (1, belowForm)];
    }

    /// <summary>
    /// Adds the surface through a grid of points, with smooth normals. Seen from outside, the first index runs to the
    /// right and the second one upwards.
    /// </summary>
    /// <param name="isClosed">Whether the last column is joined to the first.</param>
    /// <param name="colorAt">The colour of a point; null uses the colour of the solid everywhere.</param>
    void Skin(Vector3[,] points, bool isClosed, Func<int, int, Vector3>? colorAt)
    {
        var columns = points.GetLength(0);
        var rows = points.GetLength(1);
        var normals = new Vector3[columns, rows];
        var quads = new List<(int Column, int Next, int Row, Vector3 Normal)>();
        for (var i = 0; i < (isClosed ? columns : columns - 1); i++)
        {
            var next = (i + 1) % columns;
            for (var k = 0; k + 1 < rows; k++)
            {
                var normal = Vector3.Cross(points[next, k + 1] - points[i, k], points[i, k + 1] - points[next, k]);
                if (normal.LengthSquared() < 1e-16f)
                    continue;

                quads.Add((i, next, k, normal));
                foreach (var (column, row) in (ReadOnlySpan<(int, int)>)[(i, k), (next, k), (i, k + 1), (next, k + 1)])
                    normals[column, row] += normal;
            }
        }

        var chart = new LightChart { Albedo = tint * tint };
        var first = Corners.Count;
        // The cross products of small quads are tiny, so they are scaled up before they are normalized.
        const float normalScale = 1e6f;
        var solidTint = tint;
        for (var column = 0; column < columns; column++)
        {
            for (var row = 0; row < rows; row++)
            {
                var normal = normals[column, row];
                var direction = normal == default ? Vector3.UnitY : normal * normalScale;
                // colorAt uses the tint of the solid, and new corners take the current one.
                tint = colorAt?.Invoke(column, row) ?? solidTint;
                AddCorner(PlacePoint(points[column, row]), PlaceNormal(direction), chart, default, default);
                tint = solidTint;
            }
        }

        foreach (var (column, next, row, normal) in quads)
        {
            var a = first + column * rows + row;
            var b = first + next * rows + row;
            var side = PlaceNormal(normal * normalScale);
            Quad(a, b, b + 1, a + 1, side);
            if (addsToNear)
                BlockLight(chart, side,
                    Corners[a].Point, Corners[b].Point, Corners[b + 1].Point, Corners[a + 1].Point);
        }
    }
}
