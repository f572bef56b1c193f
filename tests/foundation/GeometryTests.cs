using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Angles and projections.</summary>
public class GeometryTests
{
    static readonly KXO_Math Math = new();

    /// <summary>
    /// Each angle is the difference of two angles from 0 to 360, so a small turn across the x axis is a large angle.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1, 0, 90)]
    [InlineData(1, 0, 0, 1, -90)]
    [InlineData(1, -0.01, 1, 0.01, 358.854)]
    [InlineData(2, 3, 4, 6, 0)]
    public void Angles_in_the_plane_have_a_sign(float ax, float ay, float bx, float by, float degrees) =>
        Assert.Equal(degrees, Math.GetAngleByTwoVector(new Vector2(ax, ay), new Vector2(bx, by)), 0.001f);

    [Fact]
    public void Angles_in_space_have_no_sign()
    {
        Assert.Equal(0, Math.GetAngleByTwoVector(Vector3.One, Vector3.One * 3));
        Assert.Equal(180, Math.GetAngleByTwoVector(Vector3.One, -Vector3.One), 0.1f);
        Assert.Equal(90, Math.GetAngleByTwoVector(Vector3.UnitX, Vector3.UnitY));

        // Rounding errors of nearly equal directions must not lead to an impossible cosine.
        var vector = new Vector3(0.3f, 0.5f, 0.7f);
        for (var i = 0; i < 1000; i++)
            Assert.False(float.IsNaN(Math.GetAngleByTwoVector(vector, vector with { Y = 0.5f + i * 1e-6f })));
    }

    [Fact]
    public void Lines_intersect_planes_even_beyond_their_ends()
    {
        // The normal of the plane and a point on it, and two points of the line.
        Assert.Equal(new Vector3(0, 0, 5),
            Math.planePositionCrossing(Vector3.UnitZ * 3, new Vector3(9, 9, 5), Vector3.Zero, Vector3.UnitZ));
        var parallel = Math.planePositionCrossing(Vector3.UnitZ, Vector3.UnitZ, Vector3.Zero, Vector3.UnitX);
        Assert.True(float.IsNaN(parallel.X));

        // The line from a camera to an object, and a plane before the camera.
        Assert.Equal(new Vector3(0.5f, 0, 0.5f),
            Math.UseCameraPlaneProjectionObjectPos(Vector3.UnitZ * 2, Vector3.Zero, new Vector3(4, 0, 4), 0.5f));
    }

    [Fact]
    public void Vectors_are_projected_onto_lines_and_planes()
    {
        Assert.Equal(new Vector3(0, 2, 0), Math.ProjectionVectorAtoB(new Vector3(5, 2, 1), Vector3.UnitY * 7));
        Assert.Equal(new Vector3(5, 9, 1),
            Math.ProjectionVectorToPlane(new Vector3(5, 2, 1), Math.getPlane(Vector3.UnitY * 7, new Vector3(0, 9, 0))));
    }

    [Fact]
    public void A_corner_of_a_box_is_not_inside()
    {
        Assert.False(Math.crossingPosintOtBox(Vector2.One, Vector2.Zero, Vector2.One));
        Assert.True(Math.crossingPosintOtBox(Vector2.One / 2, Vector2.Zero, Vector2.One));
    }
}
