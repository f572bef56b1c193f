using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// An upright box that isn't part of the map because it can move. Bots walk round it and can't see through it.
/// </summary>
public abstract class Obstacle(Vector3 size)
{
    /// <summary>The centre of the bottom.</summary>
    protected abstract Vector3 Bottom { get; }

    protected abstract float Yaw { get; }

    /// <summary>Returns whether a line between two points passes through the box.</summary>
    /// <param name="margin">In metres, added on each side.</param>
    public bool Intersects(Vector3 from, Vector3 to, float margin = 0)
    {
        // In the coordinates of the box, whose centre is at the origin.
        var rotation = Angles.ToRotation(new Vector3(0, -Yaw, 0));
        var start = Vector3.Transform(from - Bottom, rotation) - Vector3.UnitY * (size.Y / 2);
        var line = Vector3.Transform(to - from, rotation);
        var half = size / 2 + new Vector3(margin, 0, margin);

        // For each axis, the shares of the line at which it enters and leaves the box. They are infinite for an axis
        // along which the line doesn't move.
        var first = (-half - start) / line;
        var second = (half - start) / line;
        var enters = Vector3.Min(first, second);
        var leaves = Vector3.Max(first, second);
        var lastEntry = MathF.Max(MathF.Max(enters.X, enters.Y), MathF.Max(enters.Z, 0));
        var firstExit = MathF.Min(MathF.Min(leaves.X, leaves.Y), MathF.Min(leaves.Z, 1));
        return lastEntry <= firstExit;
    }

    public bool Contains(Vector3 point, float margin = 0) => Intersects(point, point, margin);

    /// <summary>The four corners on the ground, in order.</summary>
    public Vector3[] Corners(float margin)
    {
        var x = size.X / 2 + margin;
        var z = size.Z / 2 + margin;
        var rotation = Angles.ToRotation(new Vector3(0, Yaw, 0));
        return Array.ConvertAll<Vector3, Vector3>([new(x, 0, z), new(x, 0, -z), new(-x, 0, -z), new(-x, 0, z)],
            corner => Bottom + Vector3.Transform(corner, rotation));
    }
}
