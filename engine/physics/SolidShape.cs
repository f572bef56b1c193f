using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A solid box: its centre, its rotation, and half its size.</summary>
public readonly record struct SolidBox(Vector3 Centre, Quaternion Rotation, Vector3 HalfSize);

/// <summary>The collision shape of a map or a model: plain boxes, and triangles for everything else.</summary>
public sealed class SolidShape(IReadOnlyList<SolidBox> boxes, IReadOnlyList<Vector3> triangles)
{
    public IReadOnlyList<SolidBox> Boxes { get; } = boxes;

    /// <summary>
    /// Three points per triangle, clockwise when seen from outside. Cross(b - a, c - a) points outwards, because the
    /// axes are left-handed: x right, y up, z forward.
    /// </summary>
    public IReadOnlyList<Vector3> Triangles { get; } = triangles;
}
