/*
 * Builds small scenes from boxes, moves a character body through them frame by frame, and checks
 * where it is afterwards or in each frame. Box, Floor, Course and Gap make the scenes, Stand
 * places a body by its feet, and Run drives it as a player would. Some tests call Move directly,
 * for motions that Run doesn't make. Run keeps the vertical speed in the field fall between calls,
 * so a test that places a second body may have to set it back to zero first. Host.Step runs only
 * after a body was destroyed; otherwise the tests make the frames themselves.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>How characters walk, climb, fall and collide.</summary>
public class CharacterBodyTests : EngineFixture
{
    /// <summary>The speed of a running player in metres per second.</summary>
    const float Speed = 6;

    /// <summary>Players fall faster than other bodies by this factor.</summary>
    const float GravityFactor = 1.8f;

    /// <summary>The vertical speed of the character. It is negative while falling.</summary>
    float fall;

    /// <summary>
    /// The position is the middle of the box, so a box that stands on the ground needs half of its
    /// height as y.
    /// </summary>
    static BoxCollider Box(Vector3 at, Vector3 size, Vector3 euler = default)
    {
        var made = SceneObject.Create("box");
        made.Transform.Position = at;
        made.Transform.LocalEuler = euler;
        var box = made.Add<BoxCollider>();
        box.Size = size;
        return box;
    }

    /// <summary>
    /// The top is at -0.5 + 1 / 2 = 0, so every y in these tests is a height above the floor.
    /// </summary>
    static BoxCollider Floor() => Box(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60));

    static CharacterBody Stand(Vector3 feet)
    {
        var made = SceneObject.Create("man");
        made.Transform.Position = feet;
        var body = made.Add<CharacterBody>();
        // Puts the object's position at the soles. The checks of Position.Y against the ground
        // rely on this.
        body.Centre = new Vector3(0, 1, 0);
        return body;
    }

    /// <summary>
    /// Moves as a player does: at a constant horizontal speed, and falling faster and faster while in the air.
    /// </summary>
    void Run(CharacterBody body, Vector3 pace, float seconds, int rate, Action<CharacterBody>? each = null)
    {
        // Rounded, because DriveVan and the map test ask for 1f / rate seconds. A product slightly
        // below 1 must still give one frame.
        var frames = (int)MathF.Round(seconds * rate);
        for (var i = 0; i < frames; i++)
        {
            var before = fall;
            // On the ground, only a downward speed is cleared. An upward one has to survive, or a
            // jump could never begin.
            if (!body.IsGrounded)
                fall -= Physics.Gravity * GravityFactor / rate;
            else if (fall < 0)
                fall = 0;

            // The mean of the speeds before and after the frame makes the height fallen the same
            // at every rate. At 18 m/s², 0.1 s from rest gives 0.09 m in one frame, and 0.0225 +
            // 0.0675 = 0.09 m in two. The speed at the end of the frame alone would give 0.18 m
            // and 0.135 m.
            body.Move((pace + new Vector3(0, (before + fall) / 2, 0)) / rate);
            each?.Invoke(body);
        }
    }

    /// <summary>Builds stairs up, a platform, a ramp down, and a wall at an angle.</summary>
    static void Course()
    {
        Floor();
        // Step i is 0.25 m higher than the one before and begins 0.3 m behind it, at z = 4 + 0.3
        // i. All of them end at z = 10, so the last one, 2 m high, is the platform from 6.1 to 10.
        for (var i = 0; i < 8; i++)
            Box(new Vector3(0, 0.125f * (i + 1), 7 + i * 0.15f), new Vector3(4, 0.25f * (i + 1), 6 - i * 0.3f));

        // The upper face begins at the platform's edge, at a height of 2 m and z = 10, and meets
        // the floor near z = 13.5. The odd numbers of the centre follow from the angle and the
        // thickness, so change them together.
        Box(new Vector3(0, 0.827f, 11.63f), new Vector3(4, 0.4f, 4), new Vector3(30, 0, 0));
        Box(new Vector3(2, 1, 30), new Vector3(12, 4, 1), new Vector3(0, 40, 0));
    }

    [Fact]
    public void Movement_does_not_depend_on_the_frame_rate()
    {
        Course();
        var ends = new List<Vector3>();
        foreach (var rate in new[] { 30, 60, 144 })
        {
            fall = 0;
            var body = Stand(new Vector3(0, 0.1f, 0));
            // Lets the body drop the last 10 cm and come to rest before it walks.
            Run(body, Vector3.Zero, 0.5f, rate);

            // The way leads up the stairs, down the ramp and along the wall.
            var highest = 0f;
            Run(body, new Vector3(0.3f, 0, Speed), 5.5f, rate,
                b => highest = MathF.Max(highest, b.Transform.Position.Y));
            // The platform is 2 m high, so this shows that the body went over the stairs and
            // wasn't thrown up at their edges.
            Assert.InRange(highest, 2, 2.05f);
            ends.Add(body.Transform.Position);
            SceneObject.Destroy(body.Owner);
            Host.Step();
        }

        // 1% of about thirty metres.
        Assert.All(ends, end => Assert.InRange((end - ends[1]).Length(), 0, 0.3f));
        // Without this, three bodies stuck at the same step would pass the comparison above.
        Assert.True(ends[1].Z > 26, $"came only to {ends[1]}");
    }

    /// <summary>
    /// The cases come in pairs on both sides of a limit: a step between 0.28 and 0.35 m, a slope
    /// between 43 and 50 degrees, and a gap between 0.55 and 0.7 m.
    /// </summary>
    [Theory]
    [InlineData("a step of 0.28 m", true)]
    [InlineData("a step of 0.35 m", false)]
    [InlineData("a slope of 43 degrees", true)]
    [InlineData("a slope of 50 degrees", false)]
    [InlineData("a beam at 1.9 m", false)]
    [InlineData("a beam at 1.9 m, crouched", true)]
    [InlineData("a gap of 0.7 m", true)]
    [InlineData("a gap of 0.55 m", false)]
    [InlineData("a curb of 0.05 m", true)]
    public void Steps_that_a_person_could_take_are_climbed(string obstacle, bool passes)
    {
        Floor();
        // The first number in the text is the size that gets built, and the words below choose the
        // shape. Rewording a case can therefore change its obstacle.
        var size = float.Parse(System.Text.RegularExpressions.Regex.Match(obstacle, "[0-9.]+").Value);
        if (obstacle.Contains("step") || obstacle.Contains("curb"))
            Box(new Vector3(0, size / 2, 6), new Vector3(4, size, 8));
        else if (obstacle.Contains("slope"))
            Box(new Vector3(0, -0.5f, 5), new Vector3(4, 4, 4), new Vector3(-size, 0, 0));
        else if (obstacle.Contains("beam"))
            Box(new Vector3(0, size + 0.5f, 3), new Vector3(4, 1, 1));
        else
            Gap(-size / 2, size / 2);

        foreach (var rate in new[] { 30, 144 })
        {
            fall = 0;
            var body = Stand(new Vector3(0, 0.1f, 0));
            if (obstacle.Contains("crouched"))
            {
                // The centre is half of the height, so the feet stay at the object's position.
                body.Height = 1.4f;
                body.Centre = new Vector3(0, 0.7f, 0);
            }

            // An unhindered body comes to 2 × 2.1 = 4.2 m. Every obstacle begins before z = 3, so
            // one that costs more than 0.2 m of the way counts as not passed.
            Run(body, new Vector3(0, 0, 2), 2.1f, rate);
            Assert.Equal(passes, body.Transform.Position.Z > 4);
            SceneObject.Destroy(body.Owner);
            Host.Step();
        }
    }

    /// <summary>Builds two walls across the way, with a gap between them.</summary>
    static void Gap(float from, float to)
    {
        // The walls reach ten metres outwards from the two edges, too far to be walked around in
        // these tests.
        const float width = 10;
        Box(new Vector3(from - width / 2, 1, 3), new Vector3(width, 4, 1));
        Box(new Vector3(to + width / 2, 1, 3), new Vector3(width, 4, 1));
    }

    [Fact]
    public void A_character_that_pushes_into_a_gap_stands_still()
    {
        Floor();
        // The gap is 0.45 m wide, too narrow for the body, and the pace is slightly oblique. The
        // two edges must not push the body to and fro, so after two seconds it may move by half a
        // millimetre at most.
        Gap(-0.2f, 0.25f);
        var body = Stand(Vector3.Zero);
        var pace = new Vector3(0.4f, 0, 5);
        Run(body, pace, 2, 60);
        var rest = body.Transform.Position;
        Run(body, pace, 1, 60,
            b => Assert.InRange((b.Transform.Position - rest).Length(), 0, 0.0005f));
    }

    [Fact]
    public void A_character_that_walks_downhill_stays_on_the_ground()
    {
        Course();
        // On top of the stairs. The ramp begins behind them.
        var body = Stand(new Vector3(0, 2.1f, 8));
        Run(body, Vector3.Zero, 0.5f, 60);
        // On the ground, Run adds no downward motion. The body itself has to follow the ramp,
        // which drops almost 6 cm per frame at this speed. The way back leads up the ramp and down
        // the stairs.
        Run(body, new Vector3(0, 0, Speed), 2, 60,
            b => Assert.True(b.IsGrounded, $"in the air at {b.Transform.Position}"));
        Run(body, new Vector3(0, 0, -Speed), 3, 60,
            b => Assert.True(b.IsGrounded, $"in the air at {b.Transform.Position}"));
        Assert.InRange(body.Transform.Position.Y, 0, 0.02f);
    }

    [Fact]
    public void A_disabled_body_can_be_moved_anywhere_and_one_inside_the_ground_gets_out()
    {
        Floor();
        var body = Stand(Vector3.Zero);
        body.Enabled = false;
        body.Move(new Vector3(0, 0, 1));
        // The feet are 40 cm below the floor.
        body.Transform.Position = new Vector3(5, -0.4f, 5);
        body.Enabled = true;
        // A move without any distance must be enough to lift the body out of the floor.
        body.Move(Vector3.Zero);
        Assert.InRange(body.Transform.Position.Y, 0, 0.02f);

        var rest = body.Transform.Position;
        // Compares exactly, so that even the smallest creeping of a resting body is found.
        Run(body, Vector3.Zero, 1, 144, b => Assert.Equal(rest, b.Transform.Position));
    }

    [Fact]
    public void A_van_that_drives_over_a_character_does_not_push_it_through_the_ground()
    {
        Floor();
        var body = Stand(default);
        DriveVan(body, speed: 16, rate: 30, end: 8);
        Assert.Equal(0, body.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void A_van_does_not_press_a_character_through_a_wall()
    {
        Floor();
        // Half the length of the hull in DriveVan. The van thus stops with its front exactly at
        // the wall, where the character stands.
        const float wall = 10, halfLength = 2.4f;
        Box(new Vector3(0, 2, wall + 0.5f), new Vector3(10, 4, 1));
        for (var speed = 4; speed <= 20; speed++)
        {
            var body = Stand(new Vector3(0, 0, wall - 0.5f));
            DriveVan(body, speed, rate: 60, end: wall - halfLength);
            Assert.InRange(body.Transform.Position.Z, 0, wall);
            SceneObject.Destroy(body.Owner);
            Host.Step();
        }
    }

    /// <summary>A vehicle stops over the character, with its front at a wall.</summary>
    [Fact]
    public void A_character_can_walk_out_of_a_vehicle_that_is_parked_over_it()
    {
        Floor();
        const float wall = 10;
        Box(new Vector3(0, 2, wall + 0.5f), new Vector3(30, 4, 1));
        var van = SceneObject.Create("van");
        Box(new Vector3(0, 1, 0), new Vector3(2.05f, 0.9f, 4.8f)).Transform.AttachTo(van.Transform);
        Box(new Vector3(0, 1.825f, -0.5f), new Vector3(1.8f, 0.75f, 3.6f)).Transform.AttachTo(van.Transform);
        var vanBody = van.Add<Body>();
        vanBody.PassesCharacters = true;
        // Nothing holds the van up: its underside hangs 0.55 m above the floor, and gravity would
        // drop it onto the character.
        vanBody.UseGravity = false;
        vanBody.Mass = 1500;
        for (var yaw = 0; yaw < 90; yaw += 15)
        {
            for (var toWall = 0.35f; toWall < 4; toWall += 0.4f)
            {
                // The van waits far away while the new body settles, and then appears over it at
                // once.
                van.Transform.Position = new Vector3(0, 0, -100);
                var body = Stand(new Vector3(0.4f, 0, wall - toWall));
                Run(body, default, 0.1f, 60);
                van.Transform.Euler = new Vector3(0, yaw, 0);
                // Leaves just enough room for the corners of the turned hull. At 30 degrees they
                // reach 2.4 × cos 30° + 1.025 × sin 30° = 2.59 m forward.
                van.Transform.Position = new Vector3(0, 0, wall - 2.6f);
                Run(body, default, 0.5f, 60);
                Assert.Equal(0, body.Transform.Position.Y, 0.1f);
                // The vehicle may block one way along the wall, but not both.
                Run(body, new Vector3(Speed, 0, 0), 1, 60);
                if (body.Transform.Position.X < 3)
                    Run(body, new Vector3(-Speed, 0, 0), 1.5f, 60);

                Assert.True(MathF.Abs(body.Transform.Position.X) > 3, $"{yaw} {toWall} {body.Transform.Position}");
                SceneObject.Destroy(body.Owner);
                Host.Step();
            }
        }
    }

    [Fact]
    public void A_character_that_was_placed_in_a_narrow_shaft_gets_out()
    {
        Floor();
        // The inner faces are 0.1 m from the middle on each side, so the body overlaps the walls
        // from the beginning. They are 4 m high, which rules out stepping over them.
        const float width = 0.2f, thickness = 0.1f, offset = (width + thickness) / 2;
        foreach (var side in new[] { -offset, offset })
        {
            Box(new Vector3(side, 2, 0), new Vector3(thickness, 4, width));
            Box(new Vector3(0, 2, side), new Vector3(width, 4, thickness));
        }

        var body = Stand(new Vector3(-0.08f, 0, 0));
        Run(body, new Vector3(Speed, 0, 0), 1, 60);
        // Six metres from the start is about x = 5.9. The upper limit makes sure that the body
        // isn't flung out of the walls.
        Assert.InRange(body.Transform.Position.X, 3, 7);
    }

    /// <summary>Moves a van along the z axis, and then away from the character.</summary>
    /// <param name="speed">In metres per second.</param>
    /// <param name="rate">In frames per second.</param>
    void DriveVan(CharacterBody body, float speed, int rate, float end)
    {
        var hull = Box(default, new Vector3(2.05f, 0.9f, 4.8f));
        var cabin = Box(default, new Vector3(1.8f, 0.75f, 3.6f));
        // Runs one step beyond the end, and the minimum cuts that step off, so the last position
        // is exactly the end at any speed and rate.
        for (var z = -8f; z < end + speed / rate; z += speed / rate)
            MoveTo(MathF.Min(z, end));

        MoveTo(-100);

        void MoveTo(float z)
        {
            // The van jumps to its new place first, and then the character gets one frame to
            // react. At 16 m/s and 30 frames per second, each jump is 0.53 m.
            hull.Transform.Position = new Vector3(0, 1, z);
            cabin.Transform.Position = new Vector3(0, 1.825f, z - 0.5f);
            Run(body, default, 1f / rate, rate);
        }
    }

    [Fact]
    public void A_thin_floor_stops_the_fastest_fall()
    {
        // The floor is 2 cm thick and a move is 3 m long, so checking only the end of each move
        // would miss it. The body arrives in the 17th move, and the others press it against the
        // floor.
        Box(new Vector3(0, -0.01f, 0), new Vector3(10, 0.02f, 10));
        var body = Stand(new Vector3(0, 50, 0));
        // Three metres per frame.
        for (var i = 0; i < 40; i++)
            body.Move(new Vector3(0, -3, 0));

        Assert.InRange(body.Transform.Position.Y, 0, 0.02f);
        Assert.True(body.IsGrounded);
    }

    /// <summary>Random walking and jumping between random boxes, ramps and gaps.</summary>
    [Theory]
    [InlineData(1, 30)]
    [InlineData(2, 60)]
    [InlineData(3, 144)]
    public void Characters_never_fall_through_sink_in_or_get_stuck(int seed, int rate)
    {
        var random = new Random(seed);
        // The seed fixes the whole course and the walk. One more or one fewer call of this changes
        // everything that follows.
        float Any(float from, float to) => from + (to - from) * random.NextSingle();

        // A floor, four walls around it, and many boxes inside. Some are turned, and some are also tilted.
        var boxes = new List<BoxCollider> { Floor() };
        foreach (var side in new[] { -12, 12 })
        {
            boxes.Add(Box(new Vector3(side, 2, 0), new Vector3(1, 8, 26)));
            boxes.Add(Box(new Vector3(0, 2, side), new Vector3(26, 8, 1)));
        }

        for (var i = 0; i < 70; i++)
        {
            var turn = new Vector3(i % 3 == 0 ? Any(0, 360) : 0, i % 2 == 0 ? Any(0, 360) : 0,
                i % 3 == 0 ? Any(0, 360) : 0);
            boxes.Add(Box(new Vector3(Any(-11, 11), Any(0, 3), Any(-11, 11)),
                new Vector3(Any(0.1f, 4), Any(0.05f, 2), Any(0.1f, 4)), turn));
        }

        // Above all boxes: their centres are below 3 m, and half the diagonal of the largest, 4 ×
        // 2 × 4 m, is 3 m.
        var body = Stand(new Vector3(0, 6, 0));
        for (var i = 0; i < 150; i++)
        {
            // The character runs in another direction, and sometimes jumps.
            var angle = Any(0, MathF.Tau);
            const float jumpSpeed = 6;
            if (i % 4 == 0)
                fall = jumpSpeed;

            var start = body.Transform.Position;
            Run(body, new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * Speed, 0.4f, rate);
            Assert.True(body.Transform.Position.Y > -0.01f, $"fell through the floor at {start}");

            // No point on the body's middle line is nearer to a box than the body's radius.
            const float tolerance = 0.003f;
            // The body has moved without a step of the engine, so the solids are brought up to
            // date before they are measured.
            Colliders.Refresh();
            var (low, high) = Colliders.SolidOf(body).Line;
            foreach (var box in boxes)
            {
                for (var share = 0f; share <= 1; share += 0.05f)
                {
                    var distance = Colliders.SolidOf(box).DistanceTo(Vector3.Lerp(low, high, share), out _);
                    Assert.True(distance > body.Radius - tolerance, $"inside a box at {body.Transform.Position}");
                }
            }

            // There is always a way on, even if it leads back.
            const int directions = 16;
            const float step = 0.1f;
            var farthest = 0f;
            for (var direction = 0; direction < directions; direction++)
            {
                var home = body.Transform.Position;
                var (sin, cos) = MathF.SinCos(direction * MathF.Tau / directions);
                body.Move(new Vector3(cos, 0, sin) * step);
                farthest = MathF.Max(farthest, (body.Transform.Position - home).Length());
                // Each direction is tried from the same place, so the short moves don't add up.
                body.Transform.Position = home;
            }

            Assert.True(farthest > step / 2, $"stuck at {body.Transform.Position}");
        }
    }

    /// <summary>
    /// Routes through the first map that need no jump: the height at the end, and x and z of each place.
    /// </summary>
    [Theory]
    [InlineData("ramp, container stairs and gantry", 5.2, "8 -3 | 8 -9.4 | 8.5 -10 | 8.5 -14.6 | 8 -17 | -15.5 -17")]
    [InlineData("gallery stairs", 3, "-1.5 19.1 | 5.5 19.1 | 8 22")]
    [InlineData("outer stairs to the gallery", 3, "13.9 11 | 13.9 17.6 | 13.9 19.4 | 10 19.4")]
    [InlineData("west gate to east gate", 0, "-28 5.5 | -26 7 | -20 7.2 | -10 7 | -6 3.4 | 9 3.4 | 12 1.6 | 14.4 3.4"
        + " | 16 5.6 | 18 5.6 | 27 4.6 | 29.4 0")]
    public void The_practice_map_can_be_walked(string way, double height, string places)
    {
        MapTests.LoadYard();
        foreach (var rate in new[] { 30, 144 })
        {
            // Each place is x and z only. The height is left out because the ground decides it.
            var points = places.Split('|')
                .Select(p => p.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                .Select(p => new Vector3(float.Parse(p[0]), 0, float.Parse(p[1])))
                .ToArray();
            fall = 0;
            var body = Stand(points[0] with { Y = 0.2f });
            foreach (var point in points.Skip(1))
            {
                // The character has eight seconds for each part of the way.
                const float arrived = 0.3f;
                // Measured again in each frame, because walls and stairs can divert the body. At
                // 30 frames per second, a frame covers 0.2 m, so the body can't skip over the
                // circle of 0.3 m around the place.
                Vector3 Left() => (point - body.Transform.Position) with { Y = 0 };
                for (var frame = 0; frame < 8 * rate && Left().Length() > arrived; frame++)
                    Run(body, Vector3.Normalize(Left()) * Speed, 1f / rate, rate);

                Assert.True(Left().Length() <= arrived,
                    $"{way}: stands at {body.Transform.Position} and wants to {point}");
            }

            // Ends a fall before the height is compared. The places are checked only horizontally,
            // so this height alone shows that the body is on the right level and not below it.
            Run(body, Vector3.Zero, 0.5f, rate);
            Assert.Equal(height, body.Transform.Position.Y, 0.15);
            SceneObject.Destroy(body.Owner);
            Host.Step();
        }
    }
}
