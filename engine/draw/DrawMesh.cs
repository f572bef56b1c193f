using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Triangles that are ready to be drawn. It can be created on any thread and host, and is uploaded to the graphics
/// card when it is first drawn. Its memory on the card is freed after the mesh was garbage collected.
/// </summary>
sealed unsafe class DrawMesh
{
    /// <summary>The values of OpenGL for number types.</summary>
    const int FloatType = 0x1406, SignedByteType = 0x1400, ByteType = 0x1401, ShortType = 0x1403;

    /// <summary>OpenGL objects of collected meshes. Only the drawing thread may free them.</summary>
    static readonly ConcurrentQueue<(uint Array, uint Corners, uint Triangles)> Unused = [];

    readonly int indexCount;
    MeshCorner[]? corners;
    ushort[]? triangles;
    uint vertexArray, cornerBuffer, triangleBuffer;

    public DrawMesh(MeshCorner[] corners, ushort[] triangles)
    {
        this.corners = corners;
        this.triangles = triangles;
        indexCount = triangles.Length;
        Low = new Vector3(float.MaxValue);
        High = new Vector3(float.MinValue);
        foreach (var corner in corners)
        {
            Low = Vector3.Min(Low, corner.Point);
            High = Vector3.Max(High, corner.Point);
        }
    }

    ~DrawMesh()
    {
        if (vertexArray != 0)
            Unused.Enqueue((vertexArray, cornerBuffer, triangleBuffer));
    }

    public Vector3 Low { get; }

    public Vector3 High { get; }

    public int TriangleCount => indexCount / 3;

    /// <summary>Empty once the mesh has been uploaded.</summary>
    public ReadOnlySpan<MeshCorner> Corners => corners;

    /// <summary>The indexes of three corners for each triangle. Empty once the mesh has been uploaded.</summary>
    public ReadOnlySpan<ushort> Triangles => triangles;

    /// <summary>Uploads it to the graphics card, so that the first frame that uses it doesn't have to wait.</summary>
    public void Prepare()
    {
        if (vertexArray == 0)
            Upload();
    }

    /// <summary>
    /// Draws the mesh with the current shader program. Its corners use the attribute locations 0 to 5.
    /// </summary>
    public void Draw()
    {
        Prepare();
        Rlgl.EnableVertexArray(vertexArray);
        Rlgl.DrawVertexArrayElements(0, indexCount, null);
    }

    void Upload()
    {
        vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vertexArray);
        fixed (MeshCorner* first = corners)
            cornerBuffer = Rlgl.LoadVertexBuffer(first, corners!.Length * MeshCorner.Bytes, dynamic: false);

        DescribeCorners();
        fixed (ushort* first = triangles)
            triangleBuffer = Rlgl.LoadVertexBufferElement(first, indexCount * sizeof(ushort), dynamic: false);

        Rlgl.DisableVertexArray();
        corners = null;
        triangles = null;
    }

    /// <summary>Describes the layout of a <see cref="MeshCorner"/> to the current vertex array.</summary>
    public static void DescribeCorners()
    {
        // In the order of the shader file Corner.glsl.
        Describe(location: 0, count: 3, FloatType, isNormalised: false, offset: 0);
        Describe(1, 4, SignedByteType, true, 12);
        Describe(2, 4, ByteType, true, 16);
        Describe(3, 2, ShortType, true, 20);
        Describe(4, 2, FloatType, false, 24);
        Describe(5, 4, ByteType, false, 32);

        static void Describe(uint location, int count, int type, bool isNormalised, int offset)
        {
            Rlgl.SetVertexAttribute(location, count, type, isNormalised, MeshCorner.Bytes, offset);
            Rlgl.EnableVertexAttribute(location);
        }
    }

    public static void FreeUnused()
    {
        while (Unused.TryDequeue(out var mesh))
        {
            Rlgl.UnloadVertexArray(mesh.Array);
            Rlgl.UnloadVertexBuffer(mesh.Corners);
            Rlgl.UnloadVertexBuffer(mesh.Triangles);
        }
    }
}
