using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Triangles ready to be drawn. It can be made on any thread and on any host, and goes to the graphics card when it is
/// first drawn.
/// </summary>
sealed class DrawMesh
{
    readonly MeshCorner[] corners;
    readonly ushort[] triangles;

    public DrawMesh(MeshCorner[] corners, ushort[] triangles)
    {
        this.corners = corners;
        this.triangles = triangles;
        Low = new Vector3(float.MaxValue);
        High = new Vector3(float.MinValue);
        foreach (var corner in corners)
        {
            Low = Vector3.Min(Low, corner.Point);
            High = Vector3.Max(High, corner.Point);
        }
    }

    public Vector3 Low { get; }

    public Vector3 High { get; }

    public int TriangleCount => triangles.Length / 3;
}
