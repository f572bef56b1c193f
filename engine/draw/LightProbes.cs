using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A grid of points with the light from above and from below. On a terrain it is coarser and follows the ground.
/// </summary>
sealed class LightProbes
{
    readonly MapFile map;

    /// <summary>Distance between two probes in metres.</summary>
    readonly Vector3 step;
    readonly Vector3 low;
    readonly int countX, countY, countZ;
    readonly Probe[] probes;

    /// <param name="measure">Computes the probe for a position, on many threads. Returns null inside solids.</param>
    public LightProbes(MapFile map, Func<Vector3, int, Probe?> measure)
        : this(map)
    {
        Parallel.For(0, probes.Length, i =>
        {
            var position = low + new Vector3(i % countX, i / countX % countY, i / countX / countY) * step;
            probes[i] = measure(position + map.GroundOffsetAt(position), i) ?? default;
        });
    }

    LightProbes(MapFile map)
    {
        this.map = map;
        low = map.Low;
        step = map.Terrain is null ? new Vector3(2, 1.5f, 2) : new Vector3(3.5f, 2.5f, 3.5f);
        var cells = (map.High - low) / step;
        countX = (int)cells.X + 2;
        countY = (int)cells.Y + 2;
        countZ = (int)cells.Z + 2;
        probes = new Probe[countX * countY * countZ];
    }

    /// <summary>
    /// The light on a surface that faces up and on one that faces down. The weight is 0 inside solids.
    /// </summary>
    public readonly record struct Probe(Vector3 Above, Vector3 Below, float Weight = 1);

    /// <summary>The light at a point, interpolated between the eight probes around it.</summary>
    public (Vector3 Above, Vector3 Below) LightAt(Vector3 point)
    {
        // In cells of the grid. At the upper border it stays in the last cell, which still has a next probe.
        var position = Vector3.Clamp((point - map.GroundOffsetAt(point) - low) / step, Vector3.Zero,
            new Vector3(countX - 1.001f, countY - 1.001f, countZ - 1.001f));
        var x = (int)position.X;
        var y = (int)position.Y;
        var z = (int)position.Z;
        var fraction = position - new Vector3(x, y, z);
        var above = Vector3.Zero;
        var below = Vector3.Zero;
        var total = 1e-5f;
        for (var i = 0; i < 8; i++)
        {
            var right = i & 1;
            var up = i >> 1 & 1;
            var forward = i >> 2;
            var probe = probes[((z + forward) * countY + y + up) * countX + x + right];
            var weight = probe.Weight
                * (right == 1 ? fraction.X : 1 - fraction.X) * (up == 1 ? fraction.Y : 1 - fraction.Y)
                * (forward == 1 ? fraction.Z : 1 - fraction.Z);
            above += probe.Above * weight;
            below += probe.Below * weight;
            total += weight;
        }

        return (above / total, below / total);
    }

    public void Write(BinaryWriter writer)
    {
        foreach (var probe in probes)
        {
            for (var i = 0; i < 3; i++)
            {
                writer.Write((Half)probe.Above[i]);
                writer.Write((Half)probe.Below[i]);
            }

            writer.Write(probe.Weight > 0);
        }
    }

    public static LightProbes Read(BinaryReader reader, MapFile map)
    {
        var result = new LightProbes(map);
        for (var i = 0; i < result.probes.Length; i++)
        {
            Vector3 above = default, below = default;
            for (var k = 0; k < 3; k++)
            {
                above[k] = (float)reader.ReadHalf();
                below[k] = (float)reader.ReadHalf();
            }

            result.probes[i] = new Probe(above, below, reader.ReadBoolean() ? 1 : 0);
        }

        return result;
    }
}
