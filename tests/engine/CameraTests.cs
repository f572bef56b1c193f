using System.Numerics;

namespace Ironveil.Tests;

/// <summary>How finely the depth buffer separates distant surfaces.</summary>
public class CameraTests : EngineFixture
{
    /// <summary>The number of steps of a 24-bit depth buffer.</summary>
    const float DepthSteps = 1 << 24;

    /// <summary>Two surfaces in the same step flicker, because either may be drawn in front.</summary>
    /// <param name="minimumFar">How far the camera has to see because of distant scenery, in metres.</param>
    [Theory]
    [InlineData(0.08f, 0)]
    [InlineData(0.0005f, 0)]
    [InlineData(0.0005f, 800)]
    public void Surfaces_stay_distinct_in_the_depth_buffer_however_close_the_near_plane_is(float near,
        float minimumFar)
    {
        var camera = SceneObject.Create("camera").Add<Camera>();
        camera.Near = near;
        var eye = camera.ToEye(aspect: 1, minimumFar);

        float DepthOf(float distance)
        {
            var point = Vector4.Transform(new Vector4(0, 0, distance, 1), eye.Projection);
            // Z / W goes from -1 to 1, which is a range of 2.
            return point.Z / point.W / 2 * DepthSteps;
        }

        // Two surfaces that are five centimetres apart, sixty metres away.
        Assert.True(DepthOf(60.05f) - DepthOf(60) > 2);
    }
}
