using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// An upright box that isn't part of the map because it can move. Bots walk round it and can't see through it.
/// </summary>
public abstract class Obstacle(Vector3 size)
{
    /// <summary>The centre of the bottom.</summary>
    protected abstract Vector3 Foot { get; }

    protected abstract float Yaw { get; }

    /// <param name="room">A margin in metres that is added on each side.</param>
    public bool Intersects(Vector3 from, Vector3 to, float room = 0)
    {
        var back = Angles.ToRotation(new Vector3(0, -Yaw, 0));
        var start = Vector3.Transform(from - Foot, back) - Vector3.UnitY * (size.Y / 2);
        var way = Vector3.Transform(to - from, back);
        var half = size / 2 + new Vector3(room, 0, room);
        var first = (-half - start) / way;
        var second = (half - start) / way;
        var enters = Vector3.Min(first, second);
        var leaves = Vector3.Max(first, second);
        return MathF.Max(MathF.Max(enters.X, enters.Y),
            MathF.Max(enters.Z, 0)) <= MathF.Min(MathF.Min(leaves.X, leaves.Y), MathF.Min(leaves.Z, 1));
    }

    public bool Holds(Vector3 point, float room = 0) => Intersects(point, point, room);

    /// <summary>The four corners on the ground, in order.</summary>
    public Vector3[] Corners(float room)
    {
        var x = size.X / 2 + room;
        var z = size.Z / 2 + room;
        var turn = Angles.ToRotation(new Vector3(0, Yaw, 0));
        return Array.ConvertAll<Vector3, Vector3>([new(x, 0, z), new(x, 0, -z), new(-x, 0, -z), new(-x, 0, z)],
            c => Foot + Vector3.Transform(c, turn));
    }
}
