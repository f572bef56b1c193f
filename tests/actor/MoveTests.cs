using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// How the local player moves. Most tests use a large platform above the map, so that nothing is in the way.
/// </summary>
public class MoveTests : PracticeFixture
{
    /// <summary>The height of the platform above the map, in metres.</summary>
    const float FloorHeight = 100;

    /// <summary>In metres per second: 7, of which the weight of the rifle (30 of 200) takes 15%.</summary>
    const float RunningSpeed = 5.95f;

    /// <summary>In metres: the speed of a jump is 7 m/s, and players fall with 1.8 times the usual gravity.</summary>
    const double JumpHeight = 7 * 7 / (2 * 9.81 * 1.8);

    /// <summary>The height of the camera above the feet, in metres.</summary>
    const double StandingEyeHeight = 1.7, CrouchedEyeHeight = 1.275;

    public MoveTests()
    {
        Box(new Vector3(0, FloorHeight - 1, 0), new Vector3(600, 2, 600));
        Own.SetPosition(new Vector3(0, FloorHeight, 0), default);
        Host.Run(0.3);
    }

    /// <param name="centre">The centre of the box.</param>
    static void Box(Vector3 centre, Vector3 size)
    {
        var box = SceneObject.Create("Box");
        box.Layer = Layers.NumberOf("Ground");
        box.Transform.Position = centre;
        box.Add<BoxCollider>().Size = size;
    }

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(240)]
    public void Running_and_jumping_do_not_depend_on_the_frame_rate(int rate)
    {
        var delta = 1f / rate;
        var start = Place;
        Player.Press(Key.W);
        Host.Step(delta);
        Assert.True(Place.Z > start.Z, "the key moves the player in its own frame");
        Host.Run(10 - delta, delta);
        // Accelerating costs about a tenth of a second.
        Assert.Equal(RunningSpeed * 9.9, Vector3.Distance(start, Place), 0.3);

        Player.Press(Key.Space);
        var highest = 0f;
        for (var i = 0; i < rate; i++)
        {
            Host.Step(delta);
            highest = MathF.Max(highest, Place.Y - start.Y);
        }

        Assert.Equal(JumpHeight, highest, 0.01);
        Assert.Equal(start.Y, Place.Y, 0.001);

        // The player slides for a fifth of a second. Without input, the speed is the diagonal one, which is 1.2 times as
        // high.
        var release = Place;
        Player.Release(Key.W);
        Host.Run(1, delta);
        Assert.Equal(RunningSpeed * 1.2 * 0.2 / 2, Vector3.Distance(release, Place), 0.01);
    }

    [Fact]
    public void Players_do_not_run_on_during_a_long_pause()
    {
        Player.Press(Key.W);
        Host.Run(1);
        var start = Place;
        Host.Step(5);
        Assert.InRange(Vector3.Distance(start, Place), 0.1, 2);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(240)]
    public void Stairs_take_the_same_time_at_every_frame_rate(int rate)
    {
        // Forty steep steps: 25 centimetres high and deep. They begin three metres away.
        const int steps = 40;
        const float size = 0.25f;
        for (var i = 1; i <= steps; i++)
            Box(new Vector3(0, FloorHeight + size * i / 2, 13 + size * (i - 1)), new Vector3(6, size * i, 20));

        var delta = 1f / rate;
        Player.Press(Key.W);
        const double wayToTop = 3 + size * (steps - 1);
        // Accelerating costs a tenth of a second.
        Host.Run(wayToTop / RunningSpeed + 0.1, delta);
        Assert.Equal(FloorHeight + size * steps, Place.Y, 2 * size);
    }

    /// <summary>Diagonally the player is 1.2 times as fast, which is 0.8485 on each axis.</summary>
    [Theory]
    [InlineData("W", 0, RunningSpeed)]
    [InlineData("WS", 0, -RunningSpeed)]
    [InlineData("AD", RunningSpeed, 0)]
    [InlineData("WD", 0.8485 * RunningSpeed, 0.8485 * RunningSpeed)]
    public void Back_and_right_win_over_their_opposites_and_diagonals_are_faster(string keys, float x, float z)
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
        const int rate = 144, frames = 2 * rate;
        const float delta = 1f / rate;
        Host.Run(0.5, delta);
        var slowest = float.MaxValue;
        var fastest = 0f;
        for (var i = 0; i < frames; i++)
        {
            var before = View.Transform.Position;
            Host.Step(delta);
            var speed = Vector3.Distance(before, View.Transform.Position) * rate;
            slowest = MathF.Min(slowest, speed);
            fastest = MathF.Max(fastest, speed);
        }

        Assert.InRange(slowest, 0.98 * RunningSpeed, RunningSpeed);
        Assert.InRange(fastest, RunningSpeed, 1.02 * RunningSpeed);
    }

    [Fact]
    public void Stairs_do_not_shake_the_camera()
    {
        // Ten steps of ten centimetres.
        for (var i = 0; i < 10; i++)
            Box(new Vector3(0, FloorHeight + 0.1f * i, 13 + 0.4f * i), new Vector3(6, 0.2f, 20));

        Player.Press(Key.W);
        var largestStep = 0f;
        for (var i = 0; i < 120; i++)
        {
            var before = View.Transform.Position;
            Host.Step();
            largestStep = MathF.Max(largestStep, View.Transform.Position.Y - before.Y);
        }

        Assert.Equal(FloorHeight + 1, Place.Y, 0.05);
        Assert.Equal(Place.Y + StandingEyeHeight, View.Transform.Position.Y, 0.02);
        Assert.InRange(largestStep, 0.01, 0.05);
    }

    [Fact]
    public void A_second_jump_has_to_wait_and_a_ceiling_stops_a_jump()
    {
        // The key is held for a second, but there is only one short jump.
        Box(new Vector3(0, FloorHeight + 3.5f, 0), new Vector3(6, 2, 6));
        Player.Press(Key.Space);
        var framesInAir = 0;
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            if (Place.Y > FloorHeight + 0.1f)
                framesInAir++;
        }

        Assert.InRange(framesInAir, 5, 20);
    }

    [Fact]
    public void Crouching_takes_a_third_of_a_second_and_standing_up_needs_room()
    {
        const float standing = 0, crouched = 1, crouchedHeight = 1.4f;
        Player.Press(Key.C);
        Host.Run(0.2);
        Assert.Equal(0.6, Own._PlayerSit!.m_sitValue, 0.06);
        Host.Run(0.5);
        Assert.Equal(crouched, Own._PlayerSit.m_sitValue);
        Assert.Equal(crouchedHeight, Own.m_controller!.Height);
        Assert.Equal(CrouchedEyeHeight, View.Transform.Position.Y - Place.Y, 0.001);

        // A ceiling, 1.5 metres above the floor.
        var start = Place;
        Box(start + new Vector3(0, 2.5f, 0), new Vector3(4, 2, 4));
        Player.Release(Key.C);
        Host.Run(1);
        Assert.Equal(crouched, Own._PlayerSit.m_sitValue);

        // The player stands up as soon as there is room.
        Player.Press(Key.W);
        Host.Run(1.5);
        Assert.Equal(standing, Own._PlayerSit.m_sitValue);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_stuck_under_a_sloping_roof_can_back_out()
    {
        // The player jumps from the dock of the practice map, at 1.2 metres, onto a crate whose top is at 2.2 metres.
        // There, the roof touches their head.
        Own.SetPosition(new Vector3(28.51f, 1.21f, 20.67f), new Vector3(0, 268, 0));
        Host.Run(0.6f);
        Player.Press(Key.W);
        Player.Press(Key.Space);
        Host.Run(0.7f);
        Player.Release(Key.Space);
        // They turn and keep walking, but are stuck.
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
        // A path of the practice map that touches the side of a ladder.
        Own.SetPosition(new Vector3(-18, 0, -15.45f), new Vector3(0, 90, 0));
        Player.Press(Key.W);
        Host.Run(1);
        Assert.True(Place is { X: > -15, Y: < 0.1f }, Place.ToString());
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(240)]
    public void Ladders_can_be_climbed_up_over_the_edge_and_down_again(int rate)
    {
        var delta = 1f / rate;
        var ladder = SceneObject.FindAll<BoxCollider>().First(c => c.Owner.Layer == Layers.NumberOf("Ladder"));
        var (low, high) = ladder.Bounds;
        var foot = ((low + high) / 2) with { Y = low.Y };
        var yaw = ladder.Transform.Euler.Y;
        var facingLadder = new Vector3(0, yaw, 0);
        var toLadder = Vector3.Transform(Vector3.UnitZ * 1.5f, Angles.ToRotation(facingLadder));
        Own.SetPosition(foot - toLadder, facingLadder);
        Player.Press(Key.W);
        Host.Run(2, delta);
        Assert.InRange(Place.Y, high.Y - 0.05f, high.Y + 0.1f);

        Player.Release(Key.W);
        Player.Press(Key.S);
        Host.Run(2, delta);
        Assert.InRange(Place.Y, low.Y, low.Y + 0.1f);
        Assert.False(Own.Move!.m_isLadder);
    }
}
