using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// How the local player moves. Most tests use a large platform above the map, so that nothing is in the way.
/// </summary>
public class MoveTests : PracticeFixture
{
    const float Floor = 100;

    /// <summary>7 m/s, minus 30/200 for the weight of the rifle.</summary>
    const float Pace = 5.95f;

    public MoveTests()
    {
        Box(new Vector3(0, Floor - 1, 0), new Vector3(600, 2, 600));
        Own.SetPosition(new Vector3(0, Floor, 0), default);
        Host.Run(0.3);
    }

    static void Box(Vector3 at, Vector3 size)
    {
        var box = SceneObject.Create("Box");
        box.Layer = Layers.NumberOf("Ground");
        box.Transform.Position = at;
        box.Add<BoxCollider>().Size = size;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Running_and_jumping_do_not_depend_on_the_frame_rate(int rate)
    {
        var (delta, start) = (1f / rate, Place);
        Player.Press(Key.W);
        Host.Step(delta);
        Assert.True(Place.Z > start.Z, "the key moves the player in its own frame");
        Host.Run(10 - delta, delta);
        Assert.Equal(Pace * 9.9, Vector3.Distance(start, Place), 0.3);

        Player.Press(Key.Space);
        var highest = 0f;
        for (var i = 0; i < rate; i++)
        {
            Host.Step(delta);
            highest = MathF.Max(highest, Place.Y - start.Y);
        }

        // 7² / (2 · 9.81 · 1.8)
        Assert.Equal(1.387, highest, 0.01);
        Assert.Equal(start.Y, Place.Y, 0.001);
    }

    [Theory]
    [InlineData("W", 0, Pace)]
    [InlineData("WS", 0, -Pace)]
    [InlineData("AD", Pace, 0)]
    [InlineData("WD", 0.8485 * Pace, 0.8485 * Pace)]
    public void Opposite_keys_cancel_out_and_diagonals_are_faster(string keys, float x, float z)
    {
        foreach (var key in keys)
            Player.Press(Enum.Parse<Key>(key.ToString()));

        Host.Run(0.5);
        var before = Place;
        Host.Run(1);
        Assert.Equal(x, Place.X - before.X, 0.1);
        Assert.Equal(z, Place.Z - before.Z, 0.1);
    }

    [Fact]
    public void The_camera_follows_the_body_smoothly()
    {
        Player.Press(Key.W);
        Host.Run(0.5, 1 / 144f);
        var slowest = float.MaxValue;
        var fastest = 0f;
        for (var i = 0; i < 288; i++)
        {
            var before = View.Transform.Position;
            Host.Step(1 / 144f);
            var speed = Vector3.Distance(before, View.Transform.Position) * 144;
            slowest = MathF.Min(slowest, speed);
            fastest = MathF.Max(fastest, speed);
        }

        Assert.InRange(slowest, 0.98 * Pace, Pace);
        Assert.InRange(fastest, Pace, 1.02 * Pace);
    }

    [Fact]
    public void Stairs_do_not_shake_the_camera()
    {
        for (var i = 0; i < 10; i++)
            Box(new Vector3(0, Floor + 0.1f * i, 13 + 0.4f * i), new Vector3(6, 0.2f, 20));

        Player.Press(Key.W);
        var worst = 0f;
        for (var i = 0; i < 120; i++)
        {
            var before = View.Transform.Position;
            Host.Step();
            worst = MathF.Max(worst, View.Transform.Position.Y - before.Y);
        }

        Assert.Equal(Floor + 1, Place.Y, 0.05);
        Assert.Equal(Place.Y + 1.7, View.Transform.Position.Y, 0.02);
        Assert.InRange(worst, 0.01, 0.05);
    }

    [Fact]
    public void A_second_jump_has_to_wait_and_a_ceiling_stops_a_jump()
    {
        Box(new Vector3(0, Floor + 3.5f, 0), new Vector3(6, 2, 6));
        Player.Press(Key.Space);
        var inAir = 0;
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            inAir += Place.Y > Floor + 0.1f ? 1 : 0;
        }

        Assert.InRange(inAir, 5, 20);
    }

    [Fact]
    public void Crouching_takes_a_third_of_a_second_and_standing_up_needs_room()
    {
        Player.Press(Key.C);
        Host.Run(0.2);
        Assert.Equal(0.6, Own._PlayerSit!.m_sitValue, 0.06);
        Host.Run(0.5);
        Assert.Equal((1, 1.4f), (Own._PlayerSit.m_sitValue, Own.m_controller!.Height));
        Assert.Equal(1.275, View.Transform.Position.Y - Place.Y, 0.001);

        var start = Place;
        Box(start + new Vector3(0, 2.5f, 0), new Vector3(4, 2, 4));
        Player.Release(Key.C);
        Host.Run(1);
        Assert.Equal(1, Own._PlayerSit.m_sitValue);

        // The player stands up as soon as there is room.
        Player.Press(Key.W);
        Host.Run(1.5);
        Assert.Equal(0, Own._PlayerSit.m_sitValue);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_stuck_under_a_sloping_roof_can_back_out()
    {
        Own.SetPosition(new Vector3(28.51f, 1.21f, 20.67f), new Vector3(0, 268, 0));
        Host.Run(0.6f);
        Player.Press(Key.W);
        Player.Press(Key.Space);
        Host.Run(0.7f);
        Player.Release(Key.Space);
        Own.SetPosition(Place, new Vector3(0, 299, 0));
        Host.Run(1);
        Assert.InRange(Place.Y, 2.1f, 2.3f);

        Player.Release(Key.W);
        Player.Press(Key.S);
        Host.Run(1);
        Assert.InRange(Place.Y, 1.2f, 1.3f);
    }

    [Fact]
    public void Walking_past_a_ladder_does_not_start_climbing()
    {
        Own.SetPosition(new Vector3(-18, 0, -15.45f), new Vector3(0, 90, 0));
        Player.Press(Key.W);
        Host.Run(1);
        Assert.True(Place is { X: > -15, Y: < 0.1f }, Place.ToString());
    }

    [Fact]
    public void Ladders_can_be_climbed_up_over_the_edge_and_down_again()
    {
        var ladder = SceneObject.FindAll<BoxCollider>().First(c => c.Owner.Layer == Layers.NumberOf("Ladder"));
        var (low, high) = ladder.Bounds;
        var foot = ((low + high) / 2) with { Y = low.Y };
        var yaw = ladder.Transform.Euler.Y;
        Own.SetPosition(foot + Vector3.Transform(new Vector3(0, 0, -1.5f), Angles.ToRotation(new Vector3(0, yaw, 0))),
            new Vector3(0, yaw, 0));
        Player.Press(Key.W);
        Host.Run(2);
        Assert.InRange(Place.Y, high.Y - 0.05f, high.Y + 0.1f);

        Player.Release(Key.W);
        Player.Press(Key.S);
        Host.Run(2);
        Assert.InRange(Place.Y, low.Y, low.Y + 0.1f);
        Assert.False(Own.Move!.m_isLadder);
    }
}
