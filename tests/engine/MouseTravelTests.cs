using System.Numerics;

namespace Ironveil.Tests;

/// <summary>How far a locked mouse moves, from what the window system reports.</summary>
public class MouseTravelTests
{
    static readonly Vector2 Middle = new(640, 360);

    readonly MouseTravel travel = new();

    /// <summary>Sends an event, after which the window library moves the pointer back to the middle.</summary>
    float Send(float reported, float position)
    {
        var before = travel.Sum.X;
        travel.Add(new Vector2(reported, 0));
        travel.SetPosition(Middle with { X = position });
        travel.SetPosition(Middle);
        return travel.Sum.X - before;
    }

    [Fact]
    public void Mice_report_movements()
    {
        Assert.Equal(5, Send(5, Middle.X + 5));
        Assert.Equal(-300, Send(-300, Middle.X - 300));
        // Some systems don't move the pointer of a locked mouse.
        travel.Add(new Vector2(20, 10));
        Assert.Equal(new Vector2(-275, 10), travel.Sum);
    }

    /// <summary>Virtual machines count in smaller units than pixels.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(50)]
    public void Pointers_of_virtual_machines_and_remote_desktops_report_positions(float unitsPerPixel)
    {
        float MoveTo(float x, float y)
        {
            var before = travel.Sum;
            travel.Add(new Vector2(x, y) * unitsPerPixel);
            travel.SetPosition(new Vector2(MathF.Min(x, 1000), y));
            travel.SetPosition(Middle);
            Assert.Equal(0, travel.Sum.Y);
            return travel.Sum.X - before.X;
        }

        Assert.Equal(0, MoveTo(400, 300));
        Assert.Equal(10, MoveTo(410, 300));
        Assert.Equal(-4, MoveTo(406, 300));
        Assert.Equal(594, MoveTo(1000, 300));
        // Outside the window.
        Assert.Equal(0, MoveTo(1050, 300));

        // The pointer was free in a menu.
        travel.Restart();
        Assert.Equal(0, MoveTo(200, 300));
        Assert.Equal(1, MoveTo(201, 300));

        // A real mouse is used again.
        Assert.Equal(7, Send(7, Middle.X + 7));
    }
}
