namespace Ironveil.Tests;

public class DynamicResolutionTests
{
    /// <summary>The time for a frame. All times here are in milliseconds, since only their ratio counts.</summary>
    const double Allowed = 16.7;

    /// <summary>The last scales chosen on a machine that needs this long to draw a frame at full resolution.</summary>
    static float[] Settle(DynamicResolution resolution, double whole)
    {
        var scales = new List<float>();
        for (var frame = 0; frame < 600; frame++)
        {
            // A single slow frame now and then must not change anything.
            var hitch = frame % 20 == 0 ? 300 : 0;
            const int atAnyResolution = 3;
            resolution.AddFrame(atAnyResolution + whole * resolution.Scale * resolution.Scale + hitch, Allowed);
            scales.Add(resolution.Scale);
        }

        return [.. scales.Skip(200).Distinct()];
    }

    [Fact]
    public void The_resolution_settles_where_frames_are_in_time_and_rises_again()
    {
        var resolution = new DynamicResolution();
        Assert.Equal([1f], Settle(resolution, 12));
        Assert.Equal([0.75f], Settle(resolution, 20));
        Assert.Equal([0.5f], Settle(resolution, 200));
        Assert.Equal([1f], Settle(resolution, 5));
    }
}
