using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// Checks which targets the local player's shots hit. The target stands still on a platform above the map.
/// </summary>
public class ShotTests : PracticeFixture
{
    const float Height = 100;
    const int Life = 1000;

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

    /// <summary>The damage of a shot that passes the centre of a bone at this distance in metres.</summary>
    int Shoot(string bone, float aside = 0)
    {
        var (low, high) = target._HitBox.First(h => h.Name == "Bip01 " + bone).Get<Collider>()!.Bounds;
        var way = (low + high) / 2 + new Vector3(aside, 0, 0) - View.Transform.Position;
        var angles = Angles.FromRotation(Angles.RotationTowards(way, Vector3.UnitY));
        View.RotateValue(angles.X > 180 ? angles.X - 360 : angles.X, angles.Y);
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
        // 105 × 0.8, × 0.55 and × 0.25. A near miss, up to 3.5 cm outside the head's radius of 10.5 cm, does 30%
        // of a hit.
        Assert.Equal((84, 57, 26), (Shoot("Head"), Shoot("Spine2"), Shoot("L Calf")));
        Assert.Equal((25, 0), (Shoot("Head", 0.125f), Shoot("Head", 0.16f)));
        Assert.Equal((4, 3), (Own.Status.Profile.HitAll, Own.Status.Profile.HitHeadBody));
        Assert.Empty(Errors);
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
        Assert.Equal((0, 0), (Shoot("Head"), Shoot("Head", 0.125f)));
        // Each shot leaves a mark on the front of the wall.
        Assert.Equal(2, PoolingManager.Effect.GetList("spps_stone_Impact").Count(e => e.Owner.Active
            && MathF.Abs(e.Transform.Position.Z - 3.95f) < 0.02f && e.Transform.Forward.Z < -0.99f));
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
        Assert.Equal(84, Shoot("Head"));
    }

    [Fact]
    public void A_knife_hits_within_its_reach_after_a_delay()
    {
        Own.Inven!.Receive(KeyEvent.Weapon3);
        Host.Run(2);
        Assert.Equal(0, Shoot("Spine2"));
        target.Transform.Position = new Vector3(0, Height, 2);
        Player.Press(Key.MouseLeft);
        Host.Run(0.05);
        Player.Release(Key.MouseLeft);
        Assert.Equal((Life, true), (target.Status.Current.HP, InputBlock.Change));
        Host.Run(0.1);
        Assert.True(target.Status.Current.HP < Life);
        Host.Run(1);
        Assert.Equal((false, 0f), (InputBlock.Change, Own.Inven.CurrentWeapon!.m_fireCooldownRight));
    }
}
