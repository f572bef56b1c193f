using System.Numerics;

namespace Ironveil.Engine;

// Flat outlines with a thickness.
sealed partial class Solids
{
    /// <summary>
    /// An outline in the xy plane, extruded along z to both sides of <paramref name="middle"/>. The caps are inset by
    /// the bevel. Neighbouring sides whose directions differ by less than <paramref name="smoothBelow"/> degrees
    /// share their normals and look round.
    /// </summary>
    public void Prism(Vector2[] outline, float middle, float depth, float bevel = 0.02f, bool hasBack = true,
        bool hasFront = true, float smoothBelow = 0)
    {
        BeginSolid();
        if (Engine.Outline.Area(outline) < 0)
            outline = outline.Reverse().ToArray();

        if (bevel < MinBevel)
            bevel = 0;

        // Leaves part of the side between the two bevels.
        bevel = MathF.Min(bevel, depth * 0.45f);
        var count = outline.Length;
        if (bevel > 0)
            anchor ??= PlacePoint(new Vector3(outline.Aggregate(Vector2.Add) / count, middle));

        // The direction in which each side of the outline faces.
        var sides = new Vector2[count];
        for (var i = 0; i < count; i++)
        {
            var edge = Vector2.Normalize(outline[(i + 1) % count] - outline[i]);
            sides[i] = new Vector2(edge.Y, -edge.X);
        }

        // The outline of the caps. Corners move inwards along the middle between both sides, so that each side is inset
        // by the bevel. Very sharp corners move less far.
        var inner = new Vector2[count];
        for (var i = 0; i < count; i++)
        {
            var before = sides[(i + count - 1) % count];
            var after = sides[i];
            inner[i] = outline[i] - (before + after) * (bevel / MathF.Max(1 + Vector2.Dot(before, after), 0.35f));
        }

        var back = middle - depth / 2;
        var front = middle + depth / 2;
        Vector3[] Cap(Vector2[] polygon, float z) => Array.ConvertAll(polygon, p => new Vector3(p, z));
        // The last argument of FlatFace is the same face without the bevel, for the version seen from far away.
        if (hasFront)
            FlatFace(Vector3.UnitZ, Cap(inner, front), bevel > 0 ? Cap(outline, front) : null);

        if (hasBack)
            FlatFace(-Vector3.UnitZ, Cap(inner, back), bevel > 0 ? Cap(outline, back) : null);

        var backBevel = hasBack ? bevel : 0;
        var frontBevel = hasFront ? bevel : 0;
        // No dot product reaches 2, so nothing is smooth then.
        var minimumDot = smoothBelow > 0 ? MathF.Cos(Angles.Radians(smoothBelow)) : 2;
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            Vector3 SharedNormal(int neighbour)
            {
                var isSmooth = Vector2.Dot(sides[neighbour], sides[i]) > minimumDot;
                return PlaceNormal(new Vector3(isSmooth ? sides[neighbour] + sides[i] : sides[i], 0));
            }

            var normalHere = SharedNormal((i + count - 1) % count);
            var normalNext = SharedNormal(next);
            Vector3[] Strip(float z1, float z2) =>
                [new(outline[i], z1), new(outline[next], z1), new(outline[next], z2), new(outline[i], z2)];
            var first = Corners.Count;
            var chart = FlatFace(new Vector3(sides[i], 0), Strip(back + backBevel, front - frontBevel),
                bevel > 0 ? Strip(back, front) : null);
            // The strips have four corners each: the first and the last are here, the others at the next corner.
            for (var index = first; index < Corners.Count; index++)
            {
                var corner = Corners[index];
                corner.Normal = (index - first) % 4 is 0 or 3 ? normalHere : normalNext;
                Corners[index] = corner;
            }

            if (bevel <= 0)
                continue;

            // The version seen from far away has sharp edges, so the bevels are only added to the near one.
            addsToFar = false;
            // Quad turns the bevel towards these normals, so the same order of corners fits both sides.
            void Round(float onSide, float onCap, Vector3 capNormal) => Quad(
                AddCorner(PlacePoint(new Vector3(outline[i], onSide)), normalHere, chart),
                AddCorner(PlacePoint(new Vector3(outline[next], onSide)), normalNext, chart),
                AddCorner(PlacePoint(new Vector3(inner[next], onCap)), PlaceNormal(capNormal), chart),
                AddCorner(PlacePoint(new Vector3(inner[i], onCap)), PlaceNormal(capNormal), chart));

            if (hasFront)
                Round(front - frontBevel, front, Vector3.UnitZ);

            if (hasBack)
                Round(back + backBevel, back, -Vector3.UnitZ);

            addsToFar = true;
        }
    }
}
