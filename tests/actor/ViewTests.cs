using System.Numerics;

namespace Ironveil.Tests;

/// <summary>How the player's camera turns and moves, also after the player's death.</summary>
public class ViewTests() : PracticeFixture(dummies: 3)
{
    /// <summary>A mouse movement of about 2 cm.</summary>
    const float Hand = 10;

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Mouse_movement_turns_the_view_equally_at_every_frame_rate(int rate)
    {
        // A movement to the right, and a little down, takes a tenth of a second.
        View.ScreenSpeed = 22;
        View.RotateValue(0, 0);
        var frames = rate / 10;
        for (var i = 0; i < frames; i++)
        {
            Player.MoveMouse(new Vector2(Hand, -Hand / 4) / frames);
            Host.Step(1f / rate);
        }

        // At this sensitivity, the view turns 3.81 degrees per unit of mouse movement (PlayerCamera.DegreesOfMouse).
        Assert.Equal(38.1, View.Transform.Euler.Y, 0.1);
        Assert.Equal(9.5, View.Transform.Euler.X, 0.1);
        Assert.Equal(View.Transform.Euler.Y, Own.Transform.Euler.Y, 0.01);

        // The view stops before it is vertical.
        Player.MoveMouse(new Vector2(0, -1000));
        Host.Step();
        Assert.Equal(PlayerCamera.MaxRotate, View.GetAimAngle, 0.01);
        Player.MoveMouse(new Vector2(0, 1000));
        Host.Step();
        Assert.Equal(360 - PlayerCamera.MaxRotate, View.GetAimAngle, 0.01);
    }

    [Fact]
    public void The_view_does_not_turn_while_the_pointer_is_free_or_a_message_is_open()
    {
        View.RotateValue(0, 0);
        Util.HideMouse(false);
        Player.MoveMouse(new Vector2(Hand, 0));
        Host.Step();
        Assert.Equal(0, View.Transform.Euler.Y);

        Util.HideMouse(true);
        Screens.OpenTextUI(Texts.Notice, Texts.ConnectionLost);
        Player.MoveMouse(new Vector2(Hand, 0));
        Host.Step();
        Assert.Equal(0, View.Transform.Euler.Y);
    }

    [Theory]
    [InlineData(60, 3)]
    [InlineData(20, 2)]
    public void A_quick_turn_ends_exactly_behind(int rate, int frames)
    {
        View.RotateValue(x: 10, y: 30);
        Player.Press(Key.X);
        // The turn gets faster from frame to frame, and ends after this many.
        Host.Run((float)frames / rate, 1f / rate);
        Assert.Equal(10, View.Transform.Euler.X);
        Assert.Equal(30 + 180, View.Transform.Euler.Y);
    }

    [Theory]
    [InlineData(4 / 3f)]
    [InlineData(16 / 9f)]
    [InlineData(21 / 9f)]
    [InlineData(32 / 9f)]
    public void A_wide_window_neither_sees_through_walls_nor_far_to_the_sides(float aspect)
    {
        // Walls are at least this far from the eyes, and what is closer than the near plane isn't drawn.
        const float eyeRadius = 0.13f;
        var eye = Camera.Main!.ToEye(aspect);
        Assert.True(Matrix4x4.Invert(eye.ViewProjection, out var toWorld));
        var corner = Vector4.Transform(new Vector4(1, 1, -1, 1), toWorld);
        Assert.InRange(Vector3.Distance(eye.Position, corner.AsVector3() / corner.W), 0.01f, eyeRadius);

        // The field of view in a window of 21:9 is 109 degrees wide.
        Assert.InRange(2 * Angles.Degrees(MathF.Atan(eye.Spread * aspect)), 70, 109.1f);
    }

    [Fact]
    public void The_camera_never_looks_into_a_wall()
    {
        // The wall is two metres thick, and its front is 35 cm before the player, who looks down at it.
        var wall = SceneObject.Create("Wall");
        wall.Layer = Layers.NumberOf("Ground");
        wall.Transform.Position = Place + new Vector3(0, 1, 1.35f);
        wall.Add<BoxCollider>().Size = new Vector3(6, 4, 2);
        View.RotateValue(75, 0);
        Host.Run(0.2);
        // The camera stays in front of the wall, at a distance of at least PlayerCamera.EyeRadius (0.13).
        var front = wall.Transform.Position.Z - 1;
        Assert.InRange(front - View.Transform.Position.Z, 0.12, 0.5);
    }

    [Fact]
    public void Hits_in_quick_succession_never_make_the_view_jump()
    {
        // Ten hits per second.
        var start = View.Transform.Position;
        var last = start;
        var longestWay = 0f;
        for (var i = 0; i < 120; i++)
        {
            if (i % 6 == 0)
                View.Shake(0.1f);

            Host.Step();
            var position = View.Transform.Position;
            Assert.InRange(Vector3.Distance(last, position), 0, 0.025);
            longestWay = MathF.Max(longestWay, Vector3.Distance(start, position));
            last = position;
        }

        Assert.InRange(longestWay, 0.01, 0.2);
    }

    [Fact]
    public void Dead_players_see_their_own_body_and_then_others()
    {
        var others = PoolingManager.Character.GetList().Where(c => c != Own).ToArray();
        Own.Status.Damage(1000);
        View.Death();
        Host.Step();
        // The camera looks at this point at eye height above the player's feet, from up to 2 metres away.
        var middle = Place + new Vector3(0, 1.7f, 0);
        Assert.InRange(Vector3.Distance(middle, View.Transform.Position), 0.1, 2.01);
        Assert.Equal(Vector3.Normalize(middle - View.Transform.Position), View.Transform.Forward, Near);
        // It looks down by at least 45 degrees, so that the body on the ground is in the picture.
        Assert.InRange(View.Transform.Forward.Y, -1, -0.7f);

        // In the first two seconds, a click doesn't show another player yet.
        Press();
        Assert.Same(Own, View.m_target);
        Host.Run(2.1);
        var seen = new List<Character?>();
        for (var i = 0; i < 3; i++)
        {
            Press();
            seen.Add(View.m_target);
        }

        Assert.Equal(others.OrderBy(c => c.Id), seen.OrderBy(c => c!.Id));

        // The followed player leaves, and the camera returns to the player's own view.
        const int ownView = -1;
        View.m_target!.Remove();
        Host.Step();
        Assert.Equal(ownView, View.m_index);

        void Press()
        {
            Player.Press(Key.MouseLeft);
            Host.Step();
            Player.Release(Key.MouseLeft);
            Host.Step();
        }
    }

    static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 1e-3f;
}
