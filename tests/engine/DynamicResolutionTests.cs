namespace Ironveil.Tests;

/// <summary>
/// The game draws the scene at a lower resolution when frames take too long. All times are in milliseconds instead of
/// seconds, because only their ratio counts.
/// </summary>
public class DynamicResolutionTests
{
    /// <summary>The time for a frame at 60 frames per second.</summary>
    const double Allowed = 16.7;

    /// <summary>The scales chosen on a machine that needs this long to draw the scene at full resolution.</summary>
    static float[] Settle(DynamicResolution resolution, double fullSceneTime)
    {
        const int frames = 600, framesToSettle = 200;
        const double interfaceTime = 3;
        var scales = new List<float>();
        for (var frame = 0; frame < frames; frame++)
        {
            // Now and then, something else holds up the machine for a moment.
            var hitch = frame % 20 == 0 ? 300 : 0;
            var sceneTime = fullSceneTime * resolution.Scale * resolution.Scale;
            resolution.AddFrame(interfaceTime + sceneTime + hitch, Allowed);
            scales.Add(resolution.Scale);
        }

        return [.. scales.Skip(framesToSettle).Distinct()];
    }

    [Fact]
    public void The_resolution_settles_where_frames_are_in_time_and_rises_again()
    {
        var resolution = new DynamicResolution();
        Assert.Equal([1f], Settle(resolution, 12));
        // With the interface, a frame takes 3 + 20 * 0.75² = 14.3 ms, but 18.3 ms at the next scale, 0.875.
        Assert.Equal([0.75f], Settle(resolution, 20));
        Assert.Equal([0.5f], Settle(resolution, 200));
        Assert.Equal([1f], Settle(resolution, 5));
    }
}
