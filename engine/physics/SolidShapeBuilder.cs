using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Collects the parts of a <see cref="SolidShape"/>.</summary>
sealed class SolidShapeBuilder
{
    readonly List<SolidBox> boxes = [];
    readonly List<Vector3> triangles = [];

    /// <param name="bottomCentre">In the space that the placement converts from.</param>
    public void AddBox(Vector3 bottomCentre, Vector3 size, in Matrix4x4 placement)
    {
        if (!Matrix4x4.Decompose(placement, out var scale, out var rotation, out _))
            throw new ArgumentException("a box can't be scaled at an angle");

        var centre = Vector3.Transform(bottomCentre + new Vector3(0, size.Y / 2, 0), placement);
        boxes.Add(new SolidBox(centre, rotation, Vector3.Abs(size / 2 * scale)));
    }

    /// <summary>Seen from outside, the points run clockwise.</summary>
    public void AddTriangle(Vector3 a, Vector3 b, Vector3 c) => triangles.AddRange(a, b, c);

    public SolidShape Build() => new(boxes.ToArray(), triangles.ToArray());
}
