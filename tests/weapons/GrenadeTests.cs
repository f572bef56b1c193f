using System.Numerics;

namespace Ironveil.Tests;

/// <summary>An open area where a test can add a wall.</summary>
public abstract class OpenGroundFixture : ServerMatchFixture
{
    /// <summary>A floor high above the map.</summary>
    protected static readonly Vector3 Spot = new(0, 100, 0);

    protected OpenGroundFixture(EGameModeType mode) : base(mode)
    {
        Build(new Vector3(0, -0.5f, 0), new Vector3(200, 1, 200));
        Start();
        Own.SetPosition(Spot, Vector3.Zero);
        PutOther(10);
    }

    /// <summary>Builds a solid box. Its middle is measured from <see cref="Spot"/>.</summary>
    protected static void Build(Vector3 middle, Vector3 size)
    {
        var solid = SceneObject.Create("Solid");
        solid.Layer = Layers.NumberOf("Stone");
        solid.Transform.Position = Spot + middle;
        solid.Add<BoxCollider>().Size = size;
    }

    /// <summary>Places the other player this many metres north of the local player.</summary>
    protected void PutOther(float distance)
    {
        var place = Spot + Vector3.UnitZ * distance;
        Other.SetPosition(place);
        Other.Move!.OtherTick(place, new Vector3(0, 180, 0), default);
        Host.Run(0.5);
        Datagrams();
    }

    /// <summary>The fields of each datagram with that name.</summary>
    protected List<Packet> Fields(Enum message) => Datagrams(message).ConvertAll(d =>
    {
        var packet = new Packet();
        packet.SetBufferForParsing(FieldsOf(d));
        return packet;
    });

    /// <summary>Draws a weapon, with the server's permission.</summary>
    protected void Draw(KeyEvent key)
    {
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)key, true, false);
        Host.Run(1.5);
        Datagrams();
    }

    /// <summary>Clicks briefly, and waits for some seconds.</summary>
    protected void Click(double thenWait)
    {
        Player.Press(Key.MouseLeft);
        Host.Run(0.03);
        Player.Release(Key.MouseLeft);
        Host.Run(thenWait);
    }

    /// <summary>
    /// Lets the player's grenade explode at a place, and returns the damage reported for each player.
    /// </summary>
    protected Dictionary<ushort, int> Blast(string name, Vector3 place, double seconds = 3.2)
    {
        ProjectileGrenade.Create(Spot + place, default, name, 0, Own);
        Host.Run(seconds);
        var report = Assert.Single(Fields(NG_GAME_PROTOCOL_BOMB_REQ));
        // Skip the thrower's id and the kind of grenade.
        report.Skip(2 + 4);
        report.Read(out int count);
        var ids = new ushort[count];
        for (var i = 0; i < count; i++)
            report.Read(out ids[i]);

        return ids.ToDictionary(id => id, _ =>
        {
            report.Read(out int damage);
            return damage;
        });
    }
}

/// <summary>Throwing grenades, and what their explosions do.</summary>
public class GrenadeTests() : OpenGroundFixture(EGameModeType.MODETYPE_TEAMSLAYER)
{
    [Theory]
    [InlineData(KeyEvent.Weapon4, "M67_Grenade", Grenade.Type.Bomb)]
    [InlineData(KeyEvent.Weapon5, "M18_Smoke", Grenade.Type.Smoke)]
    [InlineData(KeyEvent.Weapon6, "Flashbang", Grenade.Type.Flash)]
    public void A_short_click_throws_and_the_last_throw_draws_the_gun(KeyEvent key, string name, Grenade.Type kind)
    {
        Draw(key);
        Click(2);
        var thrown = Assert.Single(Fields(NG_GAME_PROTOCOL_THROW_GRENADE_REQ));
        thrown.Read(out ushort _);
        thrown.Read(out byte sentKind);
        thrown.Read(out Vector3 _);
        thrown.Read(out Vector3 velocity);
        thrown.Read(out string sentName);
        Assert.Equal((kind, name), ((Grenade.Type)sentKind, sentName));

        // Forwards and a little upwards, at 18 metres per second.
        var usualVelocity = new Vector3(0, Grenade.Lift, 1) * 18;
        Assert.InRange(Vector3.Distance(usualVelocity, velocity), 0, 0.01);

        // The player has two of each kind. The request for the gun is repeated, because it isn't answered.
        Click(2);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_INPUT_REQ, OwnId, (int)KeyEvent.Weapon1, true, false)],
            Datagrams(NG_GAME_PROTOCOL_INPUT_REQ).Distinct());
    }

    [Fact]
    public void Holding_fire_while_a_grenade_is_drawn_counts_as_a_press()
    {
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon4, true, false);
        Host.Run(0.1);
        Player.Press(Key.MouseLeft);
        Host.Run(0.75);
        Player.Release(Key.MouseLeft);
        Host.Run(1);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_THROW_GRENADE_REQ));
    }

    [Fact]
    public void A_grenade_bounces_off_a_wall_and_explodes_on_the_floor()
    {
        Build(new Vector3(30, 5, 6), new Vector3(10, 10, 0.2f));
        ProjectileGrenade.Create(Spot + new Vector3(30, 1.7f, 0), new Vector3(0, 5, 18), "M67_Grenade", 0, Own);
        var grenade = Assert.Single(PoolingManager.Pooling.GetList());
        // It explodes after three seconds.
        Host.Run(2.9);
        var place = grenade.Transform.Position - Spot;
        Assert.True(place is { Y: > 0 and < 0.3f, Z: > -6 and < 5 }, $"{place}");
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_BOMB_REQ));
        Host.Run(0.3);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_BOMB_REQ));
        Assert.Empty(PoolingManager.Pooling.GetList());
    }

    /// <summary>The player stands against the wall, so that the eyes are only 13 cm from it.</summary>
    [Theory]
    [InlineData(30, 0, 0.02f)]
    [InlineData(0, 30, 0.35f)]
    [InlineData(-15, 0, 0.2f)]
    [InlineData(45, 30, 0.1f)]
    public void A_grenade_stays_on_the_side_of_a_wall_where_it_was_thrown(float pitch, float yaw, float thickness)
    {
        const float front = 1;
        Build(new Vector3(0, 3, front + thickness / 2), new Vector3(20, 6, thickness));
        Draw(KeyEvent.Weapon4);
        Player.Press(Key.W);
        Host.Run(0.5);
        Player.Release(Key.W);
        Own._PlayerCamera!.RotateValue(pitch, yaw);
        Click(1);
        var thrown = Assert.Single(Fields(NG_GAME_PROTOCOL_THROW_GRENADE_REQ));
        // Skip the thrower's id and the kind of grenade.
        thrown.Skip(2 + 1);
        thrown.Read(out Vector3 start);
        thrown.Read(out Vector3 velocity);
        thrown.Read(out string name);
        ProjectileGrenade.Create(start, velocity, name, 0, Own);
        var grenade = Assert.Single(PoolingManager.Pooling.GetList());
        Host.Run(2.5);
        Assert.InRange(grenade.Transform.Position.Z, -20, front);
    }

    [Fact]
    public void An_explosion_does_damage_by_distance_and_not_behind_cover()
    {
        // The players stand ten metres apart. This place is 4.1 m and 6.1 m from their chests. They lose 50 hit points
        // for each metre that they are inside the radius of 7 m: 145 and 45.
        var hits = Blast(OnFloor(4));
        Assert.InRange(hits[OwnId], 142, 146);
        Assert.InRange(hits[OtherId], 44, 48);
        Assert.Equal([OtherId], Blast(OnFloor(7)).Keys);

        // A wall before the other player.
        Build(new Vector3(0, 2, 8), new Vector3(6, 4, 0.2f));
        Assert.Equal([OwnId], Blast(OnFloor(5)).Keys);

        static Vector3 OnFloor(float distance) => new(0, 0.04f, distance);
        Dictionary<ushort, int> Blast(Vector3 place) => this.Blast("M67_Grenade", place);
    }

    [Fact]
    public void An_explosion_sets_hit_points_even_if_the_thrower_has_left()
    {
        // Neither the thrower nor one of the three targets is in the match any more. The numbers after the targets are
        // what they have left; -1 means that nothing has changed.
        const ushort thrower = 99, goneTarget = 98;
        const int targetCount = 3, left = 30, dead = 0, unchanged = -1, belowZero = -2;
        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, thrower, (int)Grenade.Type.Bomb, targetCount, OwnId, goneTarget,
            OtherId, left, dead, unchanged, "M67_Grenade_1", "Bomb3", 0f, Spot.Y + 0.1f, 4f);
        Assert.Equal((left, 100), (Own.Status.Current.HP, Other.Status.Current.HP));

        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, thrower, (int)Grenade.Type.Bomb, targetCount, OwnId, goneTarget,
            OtherId, unchanged, dead, belowZero, "M67_Grenade_1", "Bomb3", 0f, Spot.Y + 0.1f, 4f);
        Assert.Equal((left, 0), (Own.Status.Current.HP, Other.Status.Current.HP));
    }

    /// <summary>
    /// The flash explodes at these distances to the east and the north. The player looks north. The result is how
    /// white the screen gets, at least: 0.25 + 0.7 * strength, where the strength is 1 ahead and 0.45 at the side. A
    /// flash has no effect from 21 metres.
    /// </summary>
    [Theory]
    [InlineData(0, 8, false, 0.95)]
    [InlineData(10, 0, false, 0.565)]
    [InlineData(0, 8, true, 0)]
    [InlineData(-22, 0, false, 0)]
    public void A_flash_blinds_players_who_see_it(float x, float z, bool isBehindWall, double white)
    {
        if (isBehindWall)
            Build(new Vector3(0, 2, 4), new Vector3(6, 4, 0.2f));

        const int targetCount = 0;
        const string weapon = "";
        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, OtherId, (int)Grenade.Type.Flash, targetCount, weapon, "FlashBlast",
            x, Spot.Y + 1.7f, z);
        Host.Run(0.3);
        Assert.InRange(InGameUI.instance!.flashUI.Color.A, white, white == 0 ? 0 : white + 0.2);
    }
}

/// <summary>The mode in which players buy unusual grenades and fight only with them.</summary>
public class EventGrenadeTests() : OpenGroundFixture(EGameModeType.MODETYPE_EVENT)
{
    void Tap(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Step();
    }

    [Fact]
    public void The_grenade_shop_opens_by_key_and_a_grenade_only_costs_time()
    {
        // Everybody has the first grenade. The fourth one is too expensive, and the third one uses up the points and
        // closes the shop.
        Tap(Key.B);
        Assert.False(Input.PointerLocked);
        Tap(Key.Digit4);
        Tap(Key.Digit3);
        Assert.Equal([true, false, true, false], Own.m_event.buys);
        Assert.Equal(0, Own.m_event.Point);
        Assert.True(Input.PointerLocked);
        // Only kills bring new points.
        Other.ReceiveOtherDeath(isHeadshot: false, OwnId);
        Assert.Equal(EventGrenade.KILLPOINT, Own.m_event.Point);
        // Otherwise the grenades of dead players would be free.
        Own.Status.Current.IsWeaponSupport = true;
        Own.SetPosition(Other.Transform.Position);
        Host.Step();
        Assert.False(Own.m_InGameUI!.pickupBtn.Active);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_INPUT_REQ));

        // This one can be thrown every seven seconds, so the second click is too early.
        Draw(KeyEvent.Weapon3);
        Click(3);
        Click(5);
        Click(2);
        Assert.Equal(2, Datagrams(NG_GAME_PROTOCOL_THROW_GRENADE_REQ).Count);
    }

    [Fact]
    public void The_monkey_explodes_once_on_impact_and_reaches_farther() =>
        // The player is eight metres away, which is too far for other grenades.
        Assert.Equal([OwnId], Blast(GrenadeRules.Monkey, new Vector3(0, 1, -8), seconds: 4).Keys);

    [Fact]
    public void The_skull_waits_for_its_timer_and_spares_players_behind_cover()
    {
        const string skull = "DEATH SKULL M67_Grenade";
        Assert.Equal([OwnId, OtherId], Blast(skull, new Vector3(0, 1, 5)).Keys.Order());

        // It flies against a wall, and stays there until it explodes after three seconds.
        Build(new Vector3(0, 2, 8), new Vector3(6, 4, 0.2f));
        ProjectileGrenade.Create(Spot + new Vector3(0, 1.7f, 6), new Vector3(0, 2, 5), skull, damage: 0, Own);
        Host.Run(2.9);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_BOMB_REQ));
        Assert.InRange(Assert.Single(PoolingManager.Pooling.GetList()).Transform.Position.Z, 3, 7.5);
        Host.Run(0.3);
        Datagrams();
        Assert.Equal([OwnId], Blast(skull, new Vector3(0, 1, 5)).Keys);
    }

    [Fact]
    public void The_sheep_leaves_gas_for_four_seconds()
    {
        ProjectileGrenade.Create(Spot + new Vector3(0, 1, 14), default, GrenadeRules.Sheep, 0, Own);
        // It hurts the other player a little, ten times per second.
        const int damage = 3, reportCount = 4 * 10;
        var reports = new List<string>();
        for (var i = 0; i < 7; i++)
        {
            Host.Run(1);
            reports.AddRange(Datagrams(NG_GAME_PROTOCOL_DAMAGE_REQ));
        }

        var report = Sent(NG_GAME_PROTOCOL_DAMAGE_REQ, OwnId, OtherId, damage, GrenadeRules.Sheep);
        Assert.Equal(Enumerable.Repeat(report, reportCount), reports);
    }
}

/// <summary>Phones can fire by themselves at an enemy under the crosshair, and help to aim.</summary>
public class AutoFireTests() : OpenGroundFixture(EGameModeType.MODETYPE_SINGLE)
{
    /// <summary>
    /// Auto fire reaches 20 metres and aim assist 30. Both need the crosshair in a box around the enemy, which ends at
    /// 3.8 degrees at a distance of 10 metres. At 3.2 degrees the shot would miss the body and hit the wall behind it,
    /// so auto fire waits.
    /// </summary>
    [Theory]
    // Distances in metres to the enemy and to a wall (0 for none), and the angle in degrees between view and enemy.
    [InlineData(19, 0, 0, true, true)]
    [InlineData(25, 0, 0, false, true)]
    [InlineData(31, 0, 0, false, false)]
    [InlineData(10, 5, 0, false, false)]
    [InlineData(10, 12, 3.2f, false, true)]
    [InlineData(10, 0, 4.5f, false, false)]
    public void Auto_fire_and_aim_assist_work_on_an_enemy_under_the_crosshair(float distance, float wall, float yaw,
        bool isFiredAt, bool isTarget)
    {
        PutOther(distance);
        if (wall > 0)
            Build(new Vector3(0, 2, wall), new Vector3(6, 4, 0.2f));

        Own._PlayerCamera!.RotateValue(0, yaw);
        Host.Run(1);
        Character.isAimAssist = true;
        Own._AutoFire.Set(true);
        Own._AutoFire.Update();
        Assert.Equal(isFiredAt, Datagrams(NG_GAME_PROTOCOL_FIRE_REQ).Count == 1);
        Assert.Equal(isTarget, AutoFire.AutoTarget == Other);
        // The aim is moved to the left if the enemy is there.
        if (isTarget && yaw > 0)
            Assert.True(AutoFire.TargetVecter.X < 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_crouching_player_is_below_a_crosshair_at_head_height(bool isCrouched)
    {
        Other._PlayerSit!.IsSit = isCrouched;
        // Aims at 1.9 m above the enemy's position, from a height of 1.7 m.
        Own._PlayerCamera!.RotateValue(-1.15f, 0);
        Host.Run(1);
        Character.isAimAssist = true;
        Own._AutoFire.Update();
        Assert.Equal(!isCrouched, AutoFire.AutoTarget == Other);
    }
}
