using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// Checks which targets the local player's shots hit. The target stands still on a platform above the map.
/// </summary>
public class ShotTests : PracticeFixture
{
    /// <summary>The height of the platform.</summary>
    const float Height = 100;

    /// <summary>The target's hit points. They are enough for all shots of a test.</summary>
    const int Life = 1000;

    /// <summary>The damage of the rifle to the head: 80 % of 105.</summary>
    const int HeadDamage = 84;

    /// <summary>
    /// Distances from the middle of the head, whose radius is 10.5 cm: a shot that passes it by up to 3.5 cm is a near
    /// miss, which does 30 % of the damage.
    /// </summary>
    const float NearMiss = 0.125f, Miss = 0.16f;

    readonly Character target;

    public ShotTests() : base(1, PlatformKind.Desktop, "KESTREL 7", "HERON 50")
    {
        target = InGameReceive.Find(Training.FirstId)!;
        Wall(new Vector3(0, Height - 1, 0), new Vector3(60, 2, 60));
        Own.SetPosition(new Vector3(0, Height, 0), default);
        target.Transform.Position = new Vector3(0, Height, 6);
        target.Transform.Euler = default;
        Host.Run(1);
        target.m_animator!.Enabled = false;
        target.Status.Current.HP = Life;
        Own.Status.Profile.HitAll = Own.Status.Profile.HitHeadBody = 0;
    }

    static void Wall(Vector3 at, Vector3 size)
    {
        var wall = SceneObject.Create("Wall");
        wall.Layer = Layers.NumberOf("Stone");
        wall.Transform.Position = at;
        wall.Add<BoxCollider>().Size = size;
    }

    /// <summary>The direction from the eyes to the centre of a bone, or to a point beside it.</summary>
    (float Pitch, float Yaw) AnglesTo(string bone, float aside = 0)
    {
        var (low, high) = target._HitBox.First(h => h.Name == "Bip01 " + bone).Get<Collider>()!.Bounds;
        var direction = (low + high) / 2 + new Vector3(aside, 0, 0) - View.Transform.Position;
        var angles = Angles.FromRotation(Angles.RotationTowards(direction, Vector3.UnitY));
        return (angles.X, angles.Y);
    }

    /// <summary>The damage of a shot that passes the centre of a bone at this distance in metres.</summary>
    int Shoot(string bone, float aside = 0)
    {
        var (pitch, yaw) = AnglesTo(bone, aside);
        View.RotateValue(pitch, yaw);
        Host.Step();
        var before = target.Status.Current.HP;
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.Release(Key.MouseLeft);
        Host.Run(2);
        return before - target.Status.Current.HP;
    }

    void TakeSniper()
    {
        Own.Inven!.ChangeType(Inventory.TypeValue.B);
        Own.Inven.Revive();
        Host.Run(1);
    }

    [Fact]
    public void Damage_by_zone_near_misses_and_misses()
    {
        Assert.Equal(HeadDamage, Shoot("Head"));
        // 55 % and 25 % of 105.
        Assert.Equal(57, Shoot("Spine2"));
        Assert.Equal(26, Shoot("L Calf"));
        // 30 % of 84.
        Assert.Equal(25, Shoot("Head", NearMiss));
        Assert.Equal(0, Shoot("Head", Miss));

        // All hits count, and those to head and body also count separately.
        Assert.Equal((4, 3), (Own.Status.Profile.HitAll, Own.Status.Profile.HitHeadBody));
        Assert.Empty(Errors);
    }

    /// <summary>A slow frame holds a whole flick: onto the head, the click, and the movement after it.</summary>
    /// <param name="after">How far the mouse moves on after the click, in degrees.</param>
    [Theory]
    [InlineData(20, 0)]
    [InlineData(20, 15)]
    [InlineData(60, 0)]
    [InlineData(144, 0)]
    public void A_flick_and_a_click_within_one_frame_hit(int rate, float after)
    {
        const float flick = 10;
        var delta = 1f / rate;
        var (pitch, yaw) = AnglesTo("Head");
        View.RotateValue(pitch, yaw - flick);
        Host.Run(0.2, delta);
        Player.MoveMouse(new Vector2(flick / View.DegreesOfMouse, 0));
        Player.Press(Key.MouseLeft);
        Player.MoveMouse(new Vector2(after / View.DegreesOfMouse, 0));
        Host.Step(delta);
        Assert.Equal(HeadDamage, Life - target.Status.Current.HP);
        // The recoil also moves the view a little.
        Assert.Equal(after, Angles.Difference(yaw, View.Transform.Euler.Y), 1f);
    }

    [Fact]
    public void Sniper_rifles_do_double_damage_to_the_head()
    {
        TakeSniper();
        // 186 × 2 × 0.8 = 297, and sniper rifles do 10% more. A near miss does 30% of that.
        Assert.Equal(326, Shoot("Head"));
        Assert.Equal(97, Shoot("Head", 0.13f));
    }

    [Fact]
    public void A_wall_stops_both_shots_and_near_misses()
    {
        Wall(new Vector3(0, Height + 1, 4), new Vector3(4, 4, 0.1f));
        Assert.Equal(0, Shoot("Head"));
        Assert.Equal(0, Shoot("Head", NearMiss));

        // Both shots leave a mark on the front of the wall, which points back to the player.
        const float front = 4 - 0.1f / 2;
        Assert.Equal(2, PoolingManager.Effect.GetList("spps_stone_Impact").Count(e => e.Owner.Active
            && MathF.Abs(e.Transform.Position.Z - front) < 0.02f && e.Transform.Forward.Z < -0.99f));
    }

    [Fact]
    public void A_knife_does_not_reach_through_a_thin_wall()
    {
        Own.Inven!.Receive(KeyEvent.Weapon3);
        Host.Run(2);
        // Both stand right at the wall and face each other.
        target.Transform.Position = new Vector3(0, Height, 0.68f);
        target.Transform.Euler = new Vector3(0, 180, 0);
        Assert.True(Shoot("Head") > 0);
        Wall(new Vector3(0, Height + 1, 0.36f), new Vector3(4, 4, 0.02f));
        Assert.Equal(0, Shoot("Head"));
    }

    [Fact]
    public void Protected_players_and_team_members_take_no_damage()
    {
        target.Status.Current.Invincibility = true;
        Assert.Equal(0, Shoot("Head"));
        target.Status.Current.Invincibility = false;
        Own.PlayData.TeamFlag = target.PlayData.TeamFlag = eTEAMFLAG.BLUETEAM;
        Assert.Equal(0, Shoot("Head"));
        Own.PlayData.TeamFlag = target.PlayData.TeamFlag = eTEAMFLAG.INDIVIDUAL;
        Assert.Equal(HeadDamage, Shoot("Head"));
    }

    [Fact]
    public void A_knife_hits_within_its_reach_after_a_delay()
    {
        Own.Inven!.Receive(KeyEvent.Weapon3);
        Host.Run(2);

        // Six metres are too far.
        Assert.Equal(0, Shoot("Spine2"));
        target.Transform.Position = new Vector3(0, Height, 2);
        Player.Press(Key.MouseLeft);
        Host.Run(0.05);
        Player.Release(Key.MouseLeft);
        Assert.Equal(Life, target.Status.Current.HP);
        Assert.True(InputBlock.Change);
        Host.Run(0.1);
        Assert.True(target.Status.Current.HP < Life);
        Host.Run(1);
        // When the animation ends, the weapon can be changed, and the knife can swing again.
        Assert.False(InputBlock.Change);
        Assert.Equal(0, Own.Inven.CurrentWeapon!.m_fireCooldownRight);

        // The answer to an earlier weapon key cuts off a swing. The knife can swing as soon as it is drawn again.
        Shoot("Spine2");
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.Release(Key.MouseLeft);
        Own.Inven.Receive(KeyEvent.Weapon1);
        Host.Run(1.5);
        Own.Inven.Receive(KeyEvent.Weapon3);
        Assert.True(Host.RunUntil(() => Own.Inven.CurrentWeapon is Knife && !InputBlock.Fire, seconds: 2));
        Assert.Equal(0, Own.Inven.CurrentWeapon.m_fireCooldownRight);
    }
}
