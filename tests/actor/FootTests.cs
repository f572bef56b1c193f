using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// The feet of players in motion. The local player moves on a platform above the map. Its reports also move the other
/// player, a few metres beside it.
/// </summary>
public class FootTests : ServerMatchFixture
{
    const int Rate = 60;
    const float FloorHeight = 100;

    /// <summary>The view turns by this many degrees per unit of mouse movement.</summary>
    const float DegreesOfMouse = 3.81f;

    /// <summary>How far a foot is from a running character at most, in metres. An overstretched leg reaches further.</summary>
    const float MaxReach = 0.75f;

    static readonly Vector3 Beside = new(8, 0, 0);

    readonly FootMeter own, other;

    public FootTests() : base(EGameModeType.MODETYPE_TEAMSLAYER)
    {
        Start();
        Box(new Vector3(0, FloorHeight - 1, 0), new Vector3(600, 2, 600));
        Own.SetPosition(new Vector3(0, FloorHeight, 0), default);
        Other.SetPosition(Own.Transform.Position + Beside, default);
        own = new FootMeter(Own);
        other = new FootMeter(Other);
        Run(0.5f);
    }

    static void Box(Vector3 centre, Vector3 size, float pitch = 0)
    {
        var box = SceneObject.Create("Box");
        box.Layer = Layers.NumberOf("Ground");
        box.Transform.Position = centre;
        box.Transform.Euler = new Vector3(pitch, 0, 0);
        box.Add<BoxCollider>().Size = size;
    }

    /// <summary>Runs the match and measures the feet. What the local player reports also happens to the other one.</summary>
    /// <param name="turn">By how many degrees the local player turns in this time.</param>
    void Run(float seconds, float turn = 0)
    {
        own.Reset();
        other.Reset();
        var frames = (int)(seconds * Rate);
        for (var frame = 0; frame < frames; frame++)
        {
            if (turn != 0)
                Player.MoveMouse(new Vector2(turn / DegreesOfMouse / frames, 0));

            // Half a frame's time is exactly one step.
            Play(0.5 / Rate, Rate).ForEach(Copy);
            own.Measure(1f / Rate);
            other.Measure(1f / Rate);
        }
    }

    static void Copy(string datagram)
    {
        var fields = FieldsOf(datagram);
        float Number(int index) => BitConverter.ToSingle(fields, 2 + 4 * index);
        if (NameOf(datagram) == nameof(NG_GAME_PROTOCOL_MOVE_REQ))
            Report(new Vector3(Number(0), Number(1), Number(2)) + Beside, Number(3), Number(4), Number(5));
        else if (NameOf(datagram) == nameof(NG_GAME_PROTOCOL_SIT_WALK_REQ))
            SendFromMatch(NG_GAME_PROTOCOL_SIT_WALK_ACK, OtherId, fields[2] != 0, fields[3] != 0);
    }

    static void Report(Vector3 position, float yaw, float sideways, float forward)
    {
        const float aimAngle = 0;
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, position, yaw, sideways, forward, aimAngle);
    }

    void Press(string keys)
    {
        foreach (var key in keys)
            Player.Press(KeyOf(key));
    }

    void Release(string keys)
    {
        foreach (var key in keys)
            Player.Release(KeyOf(key));
    }

    static Key KeyOf(char name) => name == '^' ? Key.LeftShift : Enum.Parse<Key>(name.ToString());

    /// <param name="posture">C for crouching, ^ for walking.</param>
    [Theory]
    [InlineData("", "W")]
    [InlineData("", "D")]
    [InlineData("", "WA")]
    [InlineData("", "SD")]
    [InlineData("^", "A")]
    [InlineData("^", "WD")]
    [InlineData("C", "D")]
    [InlineData("C", "SA")]
    public void A_foot_on_the_ground_stays_there_while_the_body_moves_and_stops(string posture, string keys)
    {
        // In metres per second. Without a correction, it is up to 2.9.
        const float maxSpeed = 0.25f;
        // In metres, for both feet together. The body slides further than this while it stops.
        const float maxSlide = 0.2f;
        Press(posture + keys);
        Run(0.7f);
        Run(1.5f);
        Assert.InRange(own.Speed, 0, maxSpeed);
        Assert.InRange(other.Speed, 0, maxSpeed);
        Assert.InRange(other.Contacts, 0.2f, 1.5f);

        Release(keys);
        Run(1);
        Assert.InRange(own.Slide, 0, maxSlide);
        Assert.InRange(other.Slide, 0, maxSlide);
        Assert.InRange(other.Reach, 0.1f, 0.5f);
    }

    [Theory]
    [InlineData("", 90)]
    [InlineData("", -300)]
    [InlineData("C", 90)]
    public void Players_who_turn_on_the_spot_take_steps(string posture, float turn)
    {
        // Both feet together would slide 0.7 metres for 90 degrees.
        const float maxSlide = 0.3f;
        const float maxTwist = 80;
        Press(posture);
        Run(0.7f);
        Run(2, turn);
        Assert.InRange(own.Slide, 0, maxSlide);
        Assert.InRange(other.Slide, 0, maxSlide);
        Run(0.5f);
        Assert.InRange(own.Twist, 0, maxTwist);
        Assert.InRange(other.Twist, 0, maxTwist);
    }

    /// <summary>Bots report ten times per second, and start and stop at once.</summary>
    [Fact]
    public void The_feet_of_bots_stay_on_the_ground_while_they_fight()
    {
        const int framesPerReport = 6;
        const float speed = 3.5f, fullSpeed = 5;
        var position = Other.Transform.Position;
        var slide = 0f;
        for (var report = 0; report < 60; report++)
        {
            // A second to the right, half a second of rest, a second to the left ...
            var side = (report / 5 % 6) switch { 0 or 1 => 1, 3 or 4 => -1, _ => 0 };
            position.X += side * speed * framesPerReport / Rate;
            Report(position, yaw: 0, side * speed / fullSpeed, forward: 0);
            Run((float)framesPerReport / Rate);
            slide += other.Slide;
            Assert.InRange(other.Reach, 0, MaxReach);
        }

        // The body covers 14 metres.
        Assert.InRange(slide, 0, 1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_stairs_and_slopes_feet_stay_on_the_ground(bool hasStairs)
    {
        const int steps = 40;
        if (hasStairs)
        {
            for (var i = 1; i <= steps; i++)
                Box(new Vector3(0, FloorHeight + 0.1f * i, 13 + 0.4f * i), new Vector3(40, 0.2f * i, 20));
        }
        else
        {
            // It begins at the floor, three metres away.
            Box(new Vector3(0, FloorHeight + 6.37f, 22), new Vector3(40, 1, 40), pitch: -20);
        }

        const float maxSpeed = 0.3f, maxDepth = 0.05f;
        Press("W");
        Run(1);
        Run(1.5f);
        Assert.InRange(Own.Transform.Position.Y, FloorHeight + 3, FloorHeight + 7);
        Assert.InRange(other.Contacts, 0.02f, 1.5f);
        Assert.InRange(other.Speed, 0, maxSpeed);
        Assert.InRange(other.Depth, 0, maxDepth);
    }

    [Fact]
    public void After_a_jump_that_ends_with_a_stop_both_feet_stand_on_the_ground()
    {
        Press("W");
        Run(0.5f);
        Player.Press(Key.Space);
        // It lands after 0.7 seconds.
        Run(0.6f);
        Player.Release(Key.Space);
        Release("W");
        Run(1);
        Run(0.3f);
        Assert.InRange(own.Contacts, 1.9f, 2.1f);
        Assert.InRange(other.Contacts, 1.9f, 2.1f);
    }

    [Fact]
    public void After_a_respawn_the_feet_are_below_the_body_at_once()
    {
        var position = Other.Transform.Position + new Vector3(30, 0, 30);
        Report(position, yaw: 0, sideways: 0, forward: 0);
        Host.Step(1f / Rate);
        Assert.Equal(position, Other.Transform.Position);
        Assert.InRange(other.Reach, 0, MaxReach);
    }

    [Fact]
    public void Feet_do_not_jump_when_a_player_starts_to_walk()
    {
        // At this frame rate, a jump stands out from the movement of a running foot, which is up to 8 metres per second.
        const int rate = 240;
        const float maxSpeed = 12, speed = 5;
        var position = Other.Transform.Position;
        var feet = new[] { "L", "R" }
            .Select(side => ModelRenderer.FindBelow(Other.Transform, $"Bip01 {side} Foot")!)
            .ToArray();
        var before = Array.ConvertAll(feet, foot => foot.Position);
        for (var frame = 0; frame < 2 * rate; frame++)
        {
            // Half a second to the right, half a second to the left ...
            var side = frame / (rate / 2) % 2 == 0 ? 1 : -1;
            position.X += side * speed / rate;
            if (frame % (rate / 10) == 0)
                Report(position, yaw: 0, side, forward: 0);

            Host.Step(1f / rate);
            for (var i = 0; i < feet.Length; i++)
            {
                Assert.InRange(Vector3.Distance(feet[i].Position, before[i]) * rate, 0, maxSpeed);
                before[i] = feet[i].Position;
            }
        }
    }
}
