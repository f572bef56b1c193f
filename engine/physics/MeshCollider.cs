using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The triangles of a model or of a map: closed solids whose faces look outwards. They may be many, but they should
/// stay where they are.
/// </summary>
public sealed class MeshCollider : Collider
{
    /// <summary>
    /// Three indices a triangle. Seen from outside, the corners run clockwise (x right, y up, z away from the eye).
    /// </summary>
    public void SetTriangles(Vector3[] corners, int[] indices)
    {
    }

    /// <summary>The same for a shape that knows which of its parts are plain boxes.</summary>
    public void SetShape(SolidShape shape)
    {
    }
}
