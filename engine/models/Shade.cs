using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Computes how much of its surroundings each corner of a model sees, which makes folds and inner corners darker.
/// </summary>
static class Shade
{
    const int Rays = 48;

    /// <summary>
    /// Triangles further away than <paramref name="reach"/> metres are ignored. The rest matrices place the corners
    /// of each bone.
    /// </summary>
    public static void Apply(List<Corner> corners, Matrix4x4[] restMatrices, List<Blocker> blockers, float reach)
    {
        using var tree = new RayTree(blockers);
        var openness = new float[corners.Count];
        Parallel.For(0, corners.Count, i =>
        {
            var corner = corners[i];
            var restMatrix = corner.Bone < restMatrices.Length ? restMatrices[corner.Bone] : Matrix4x4.Identity;
            var normal = Vector3.Normalize(Vector3.TransformNormal(corner.Normal, restMatrix));
            // Slightly above the surface, so that the rays don't hit it.
            var point = Vector3.Transform(corner.Point, restMatrix) + normal * 0.006f;
            openness[i] = OpennessOf(tree, point, normal, reach);
        });

        for (var i = 0; i < openness.Length; i++)
            corners[i] = corners[i] with { Openness = openness[i] };
    }

    /// <summary>
    /// Averages the shade of neighbouring corners. Otherwise the few rays per corner would cause visible spots, and
    /// intersections of solids would look jagged.
    /// </summary>
    /// <param name="minimum">
    /// The minimum openness of a corner inside another solid, since its triangles may still be visible.
    /// </param>
    public static void Blur(List<Corner> corners, List<int> triangles, float minimum)
    {
        const int rounds = 3;
        var openness = corners.ConvertAll(c => MathF.Max(c.Openness, minimum)).ToArray();
        for (var round = 0; round < rounds; round++)
        {
            var sums = new Vector2[openness.Length];
            for (var i = 0; i < triangles.Count; i += 3)
            {
                var mean = (openness[triangles[i]] + openness[triangles[i + 1]] + openness[triangles[i + 2]]) / 3;
                for (var k = i; k < i + 3; k++)
                    sums[triangles[k]] += new Vector2(mean, 1);
            }

            openness = Array.ConvertAll(sums, s => s.X / MathF.Max(s.Y, 1));
        }

        for (var i = 0; i < openness.Length; i++)
            corners[i] = corners[i] with { Openness = openness[i] };
    }

    static float OpennessOf(RayTree tree, Vector3 point, Vector3 normal, float reach)
    {
        var notParallel = MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        var across = Vector3.Normalize(Vector3.Cross(notParallel, normal));
        var along = Vector3.Cross(normal, across);
        var visible = 0f;
        for (var i = 0; i < Rays; i++)
        {
            // A golden spiral distributes points evenly over a disc. Raised to the hemisphere above it, they are
            // denser around the normal, where light counts most.
            var radius = MathF.Sqrt((i + 0.5f) / Rays);
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var direction = across * (radius * cos) + along * (radius * sin) + normal * MathF.Sqrt(1 - radius * radius);
            var isHit = tree.Cast(point, direction, reach, stopsAtFirst: false, out var hit);
            // The nearer the other surface, the less light comes from there.
            visible += isHit ? MathF.Pow(hit.Distance / reach, 0.8f) : 1;
        }

        // The exponent makes medium shades a little brighter.
        return MathF.Pow(visible / Rays, 0.9f);
    }
}
