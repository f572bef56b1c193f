using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The position, direction and view volume from which a picture is drawn.</summary>
readonly struct Eye
{
    /// <summary>The spread of a field of view of 66 degrees.</summary>
    const float UsualSpread = 0.65f;

    public Eye(Vector3 position, Quaternion rotation, float fieldOfView, float aspect, float near, float far)
    {
        Position = position;
        Right = Vector3.Transform(Vector3.UnitX, rotation);
        Up = Vector3.Transform(Vector3.UnitY, rotation);
        Forward = Vector3.Transform(Vector3.UnitZ, rotation);
        Spread = MathF.Tan(Angles.Radians(fieldOfView) / 2);
        View = new Matrix4x4(
            Right.X, Up.X, Forward.X, 0,
            Right.Y, Up.Y, Forward.Y, 0,
            Right.Z, Up.Z, Forward.Z, 0,
            -Vector3.Dot(Right, position), -Vector3.Dot(Up, position), -Vector3.Dot(Forward, position), 1);
        Projection = new Matrix4x4(
            1 / (Spread * aspect), 0, 0, 0,
            0, 1 / Spread, 0, 0,
            0, 0, (far + near) / (far - near), 1,
            0, 0, -2 * far * near / (far - near), 0);
        ViewProjection = View * Projection;
    }

    public Vector3 Position { get; }

    /// <summary>Metres within which no foliage is drawn.</summary>
    public float FoliageGap { get; init; }

    public Vector3 Right { get; }

    public Vector3 Up { get; }

    public Vector3 Forward { get; }

    /// <summary>Tangent of half the vertical angle.</summary>
    public float Spread { get; }

    public Matrix4x4 View { get; }

    public Matrix4x4 Projection { get; }

    public Matrix4x4 ViewProjection { get; }

    /// <summary>
    /// The same view, limited to the front of the depth range, so that nothing in the scene covers it.
    /// </summary>
    public Matrix4x4 InFront
    {
        get
        {
            // Depths from -1 to 1 become -1 to -0.9.
            var squeezed = Projection;
            squeezed.M13 = squeezed.M13 * 0.05f - squeezed.M14 * 0.95f;
            squeezed.M23 = squeezed.M23 * 0.05f - squeezed.M24 * 0.95f;
            squeezed.M33 = squeezed.M33 * 0.05f - squeezed.M34 * 0.95f;
            squeezed.M43 = squeezed.M43 * 0.05f - squeezed.M44 * 0.95f;
            return View * squeezed;
        }
    }

    /// <summary>How far away something appears to be. A scope brings it nearer.</summary>
    public float ApparentDistance(Vector3 point) => Vector3.Distance(point, Position) * Spread / UsualSpread;

    /// <summary>The fraction of the usual view that is visible; below 1 in a scope.</summary>
    public float Width => MathF.Min(1, Spread / UsualSpread);

    public bool Sees(Vector3 low, Vector3 high) => IsInside(ViewProjection, low, high);

    /// <summary>Whether a box is inside the view volume of a projection.</summary>
    public static bool IsInside(in Matrix4x4 projection, Vector3 low, Vector3 high)
    {
        Span<Vector4> corners = stackalloc Vector4[8];
        for (var i = 0; i < 8; i++)
        {
            var corner = new Vector3((i & 1) == 0 ? low.X : high.X, (i & 2) == 0 ? low.Y : high.Y,
                (i & 4) == 0 ? low.Z : high.Z);
            corners[i] = Vector4.Transform(new Vector4(corner, 1), projection);
        }

        for (var axis = 0; axis < 3; axis++)
        {
            var isBelow = true;
            var isAbove = true;
            foreach (var corner in corners)
            {
                isBelow &= corner[axis] <= -corner.W;
                isAbove &= corner[axis] >= corner.W;
            }

            if (isBelow || isAbove)
                return false;
        }

        return true;
    }
}
