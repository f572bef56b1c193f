using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A box that others run into: its middle, how it is turned, and half its size.</summary>
public readonly record struct SolidBox(Vector3 Middle, Quaternion Turn, Vector3 Half);

/// <summary>What others run into of a map or a model: plain boxes, and triangles for all that is no box.</summary>
public sealed class SolidShape(IReadOnlyList<SolidBox> boxes, IReadOnlyList<Vector3> triangles)
{
    public IReadOnlyList<SolidBox> Boxes { get; } = boxes;

    /// <summary>Three points each. Seen from outside they run clockwise: Cross(b - a, c - a) points out.</summary>
    public IReadOnlyList<Vector3> Triangles { get; } = triangles;
}
