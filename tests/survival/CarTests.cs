using System.Numerics;
using System.Text;

namespace Ironveil.Tests;

/// <summary>Two cars on a wide platform high above the map, 40 metres apart. The local player is the host.</summary>
public class CarTests : SurvivalFixture
{
    /// <summary>The ids of the cars. They start at the car points 0 and 44.</summary>
    const int First = VehicleRules.FirstId, Second = VehicleRules.FirstId + 44;

    static readonly Vector3 Road = new(0, 300, 0);

    public CarTests()
    {
        Block("Ground", Road - Vector3.UnitY * 2, new Vector3(1500, 4, 1500));
        foreach (var (point, place) in new[] { (0, Road), (44, Road + Vector3.UnitZ * 40) })
            (Match.Survivor_Car_Spawn_Position[point].Position, Match.Survivor_Car_Spawn_Position[point].Euler) =
                (place, default);

        Greet(100, Record(First), Record(Second));
        Own.SetPosition(Road - Vector3.UnitX * 30);
        Host.Run(2);
    }

    static SurvivorCar Car => SurvivorCar.Find(First)!;

    static SurvivorCar Ahead => SurvivorCar.Find(Second)!;

    static Survivor_DriveUI Dashboard => Display.DriveUI;

    /// <summary>The fields of a <see cref="SurvivorCarInfo"/>.</summary>
    static object[] Record(int id, int hp = 1000, int oil = 200)
    {
        const byte type = 3;
        const ushort kind = 1;
        const int maxSpeed = 120, defence = 5, defence2 = 6;
        return [id, type, kind, "Buggy", hp, oil, maxSpeed, defence, defence2];
    }

    static void News(Enum message, int car, ushort driver, int hp = 1000, int oil = 200) =>
        SendFromMatch(message, [.. Record(car, hp, oil), driver, Vector3.Zero, Vector3.Zero]);

    static void Moved(Vector3 place, float speed) =>
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE, [.. Record(First), OtherId, place, Vector3.Zero, speed]);

    static void Block(string layer, Vector3 middle, Vector3 size, string name = "Block")
    {
        var block = SceneObject.Create(name).Add<BoxCollider>();
        block.Owner.Layer = Layers.NumberOf(layer);
        block.Transform.Position = middle;
        block.Size = size;
    }

    static string Shot(ushort target, int damage, string box, int layer) =>
        Sent(NG_GAME_PROTOCOL_FIRE_REQ, OwnId, "Buggy", 1, target, damage, box == "Bip01 Head", Vector3.Zero,
            Vector3.Zero, Vector3.Zero, box, layer);

    static void Put(Character character, Vector3 place) =>
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, character.Id, place, 0f, 0f, 0f, 0f);

    /// <summary>The first car's reports since the last call.</summary>
    List<(float Speed, bool UsesOil)> Reports() =>
        [.. Datagrams(NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ)
            .Select(FieldsOf)
            .Where(b => BitConverter.ToInt32(b) == First)
            .Select(b => (BitConverter.ToSingle(b, 28), b[32] != 0))];

    void Board()
    {
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Press(Key.G);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ));
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(0.1);
    }

    /// <summary>Keeps the car at a speed in metres per second until it has driven this far.</summary>
    void Roll(float speed, float metres) => Assert.True(Host.RunUntil(() =>
    {
        Car.m_rigidbody.Velocity = Car.m_rigidbody.Velocity with { X = 0, Z = speed };
        return Car.Transform.Position.Z >= metres;
    }, 10));

    static void AssertOnFoot(Character character) => AssertParts.Equal((false, true, true, false, true),
        (character.isRideCar, character.Head.Owner.IsShown, Car.Trigger_Ride.Enabled, Car.Trigger_Kill[0].Enabled,
            Car.MyCharacter is null));

    /// <summary>The id of a player and an unknown template create no vehicle.</summary>
    [Fact]
    public void Vehicles_are_created_once_and_numbers_beyond_the_points_use_the_last_one()
    {
        var before = Match.Survivor_Car_Spawn_Position[44].Position;
        Greet(100, Record(First), Record(59999),
            [60007, (byte)0, (ushort)9, "../Character/Man", 1, 1, 1, 0, 0], Record(60100));

        Assert.Equal([First, Second, 60100], PoolingManager.SurvivorCar.GetList().Select(c => c.MyInfo.pos));
        Assert.Equal(before + (before - Road) with { Z = 0 }, SurvivorCar.Find(60100)!.Transform.Position);
    }

    [Fact]
    public void A_ride_from_entering_to_leaving()
    {
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Assert.False(Own.isRideCar);
        Board();
        AssertParts.Equal((true, false, false, false), (Dashboard.Owner.IsShown, Display.GetButton.IsShown,
            Own.m_InGameUI!.weaponInfoUI.Owner.IsShown, Own.Head.Owner.IsShown));
        Assert.True(Car.EngineSound.IsPlaying);

        Player.Press(Key.W);
        Player.Press(Key.MouseLeft);
        Host.Run(0.5);
        Assert.Equal(0.5f, Dashboard.motor, 0.04f);
        Host.Run(1.6);
        Player.Release(Key.W);
        Player.Release(Key.MouseLeft);
        Press(Key.E);
        Assert.InRange(Dashboard.showSpeed, 10, 120);
        Assert.InRange(Vector3.Distance(Camera.Main!.Transform.Position, Car.Transform.Position), 4, 9);
        Assert.InRange(Car.MyInfo.oil, 192, 193);
        Assert.Equal(Car.MyInfo.oil / 200f, Dashboard.CarOil.FillAmount);
        Assert.DoesNotContain(Datagrams(), d => NameOf(d) is "NG_GAME_PROTOCOL_FIRE_REQ" or "NG_GAME_PROTOCOL_MOVE_REQ"
            or "NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ");

        const int stopFirst = 7667, noRoom = 7666;
        Assert.Equal(TLanguageManager.GetText(stopFirst), Display.Message.Value);

        Player.Press(Key.Space);
        Host.Run(3);
        Player.Release(Key.Space);
        Car.isCanRideOff = false;
        Press(Key.E);
        Assert.Equal(TLanguageManager.GetText(noRoom), Display.Message.Value);
        Car.isCanRideOff = true;
        Press(Key.E);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ));
        News(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OtherId);
        Assert.True(Own.isRideCar);
        News(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_MOVE_REQ));
        Host.Run(2);
        AssertOnFoot(Own);
        Assert.InRange(Car.Transform.Position.X - Own.Transform.Position.X, 1.5f, 2.5f);
        AssertParts.Equal((false, 0, false, false),
            (Dashboard.Owner.IsShown, Dashboard.showSpeed, InputBlock.Fire, InputBlock.Change));
        Assert.InRange(Vector3.Distance(Camera.Main.Transform.Position, Own.Head.Position), 0, 1);
    }

    [Fact]
    public void Driving_stops_when_the_result_is_shown()
    {
        Board();
        Player.Press(Key.W);
        Host.Run(2);
        Assert.InRange(Car.Speed, 5, 50);
        InputBlock.All = true;
        Host.Run(6);
        Assert.InRange(Car.Speed, 0, 0.5f);
    }

    [Fact]
    public void Touch_controls_have_pedals_a_wheel_and_the_door()
    {
        Board();
        App.Platform = PlatformKind.Phone;
        Util.HideMouse(true);
        Dashboard.TouchControls.SetActive(true);
        Assert.Equal([(1, 0), (-1, 0), (0, -1), (0, 1), (0, 0)],
            new[] { KeyEvent.Forward, KeyEvent.Back, KeyEvent.Left, KeyEvent.Right,
                KeyEvent.Jump }.Select(key => Touch(key, 0.2)));
        Host.Run(3);
        Touch(KeyEvent.PickUp, 0.1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ));

        // The directions in which the car accelerates and steers during that time.
        (int, int) Touch(KeyEvent key, double seconds)
        {
            var pad = Dashboard.TouchControls.GetAllBelow<ButtonInput>().Single(b => b.Key == key);
            Player.PointAt(((UiRect)pad.Transform).ToScreen(default));
            Player.Press(Key.MouseLeft);
            Host.Run(seconds);
            var asked = (MathF.Sign(Dashboard.motor), MathF.Sign(Dashboard.steering));
            Player.Release(Key.MouseLeft);
            Host.Run(0.1);
            return asked;
        }
    }

    [Fact]
    public void Nobody_leaves_a_vehicle_into_a_wall()
    {
        Board();
        Block("Stone", Car.ExitPosition + Vector3.UnitY, new Vector3(0.5f, 2, 2), "Wall");
        Host.Run(0.1);
        Press(Key.E);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ));

        SceneObject.Find("Wall")!.SetActive(false);
        Host.Run(0.1);
        Press(Key.E);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ));
    }

    [Theory]
    [InlineData(700, 200, 1, false, false)]
    [InlineData(699, 200, 0.5f, true, false)]
    [InlineData(299, 200, 0.3f, true, true)]
    [InlineData(1000, 0, 0, false, false)]
    public void Damage_weakens_the_engine_and_is_visible(int hp, int oil, float pull, bool smokes, bool burns)
    {
        Board();
        Car.MyInfo.ChangeOil(oil);
        SendFromMatch(NG_GAME_PROTOCOL_FIRE_ACK, OwnId, "Buggy", 1, (ushort)First, hp, false,
            Vector3.Zero, Vector3.Zero,
            Vector3.Zero, "Buggy", VehicleRules.Layer);
        Player.Press(Key.W);
        Host.Run(1.1);

        AssertParts.Equal((pull * Car.maxMotorTorque, smokes, burns, hp / 1000f),
            (Car.axleInfos[^1].leftWheel.MotorTorque, Car.OnSmoke.IsShown, Car.OnFire.IsShown,
                Dashboard.CarHp.FillAmount));
    }

    [Fact]
    public void The_player_s_grenade_reports_the_vehicle_that_it_lies_at()
    {
        const int fragGrenade = 109;
        Find(OwnId, fragGrenade);
        SendFromMatch(NG_GAME_PROTOCOL_THROW_GRENADE_ACK, OwnId, (byte)Grenade.Type.Bomb,
            Road + new Vector3(3, 0.2f, 0),
            Vector3.Zero, "M67_Grenade", 100);
        Host.Run(StatusSystem.GrenadeDelay + 0.5);
        Assert.StartsWith(Sent(NG_GAME_PROTOCOL_BOMB_REQ, OwnId, (int)Grenade.Type.Bomb, 1, (ushort)First),
            Assert.Single(Datagrams(NG_GAME_PROTOCOL_BOMB_REQ)));

        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, OwnId, (int)Grenade.Type.Bomb, 2, OtherId, (ushort)First, 90, 650,
            "M67_Grenade", "", Road);
        Assert.Equal((90, 650), (Other.Status.Current.HP, Car.MyInfo.hp));
    }

    [Theory]
    [InlineData(0.125f, true)]
    [InlineData(0, false)]
    public void A_shot_at_a_vehicle_hits_the_vehicle_even_close_to_a_player(float aside, bool hitsCar)
    {
        Find(OwnId, CSVManager.instance.GetIntItem(CSVManager.CSVList.Weapon, "NAME", "M4A1", "CID"));
        Own.SetPosition(Road - Vector3.UnitX * 12);
        Put(Other, Road);
        Host.Run(2);
        var eye = Own._PlayerCamera!;
        var line = Middle(Car.Owner
            .GetAllBelow<CarCollider>()
            .First(c => c.ColliderType == CarCollider.CarColliderType.Collider_CarBase)) - eye.Transform.Position;
        var beside = eye.Transform.Position + line / 2 + new Vector3(0, 0, aside);
        Put(Other, Other.Transform.Position + beside - Middle(Other._HitBox.First(h => h.Name == "Bip01 Head")));
        Host.Run(1);
        var angles = Angles.FromRotation(Angles.RotationTowards(line, Vector3.UnitY));
        eye.RotateValue(angles.X, angles.Y);
        Host.Step();
        Datagrams();
        Press(Key.MouseLeft);

        var report = FieldsOf(Datagrams(NG_GAME_PROTOCOL_FIRE_REQ)[0]);
        Assert.Contains(hitsCar ? "Collider_CarBase" : "Bip01 Head", Encoding.ASCII.GetString(report));

        static Vector3 Middle(Component part)
        {
            var (low, high) = part.Get<Collider>()!.Bounds;
            return (low + high) / 2;
        }
    }

    [Fact]
    public void Entering_a_vehicle_while_reloading_does_not_block_the_gun_afterwards()
    {
        Find(OwnId, CSVManager.instance.GetIntItem(CSVManager.CSVList.Weapon, "NAME", "M4A1", "CID"));
        Host.Run(2);
        Own.Inven!.CurrentWeapon!.CurrentMagazine = 3;
        Press(Key.R);
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Reload, true, false);
        Host.Run(0.2);
        Assert.True(InputBlock.DoReloading);
        Board();
        Press(Key.E);
        News(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(2);
        Press(Key.MouseLeft);
        Assert.Equal((1, 2, false), (Datagrams(NG_GAME_PROTOCOL_FIRE_REQ).Count,
            Own.Inven.CurrentWeapon.CurrentMagazine, InputBlock.DoReloading));
    }

    [Fact]
    public void The_host_reports_empty_vehicles_and_each_driver_their_own()
    {
        Datagrams();
        Host.Run(1.02);
        Assert.Equal([(0, false), (0, false), (0, false)], Reports());
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        Host.Run(1);
        Assert.Empty(Reports());

        News(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OtherId);
        Put(Other, Road + Vector3.UnitX * 30);
        Match.ChanreCaptionRoom(false);
        Host.Run(1);
        Assert.Empty(Reports());
        Moved(Car.Transform.Position, 0);
        Board();
        Datagrams();
        Player.Press(Key.W);
        Host.Run(2.4);
        var reports = Reports();
        Assert.InRange(reports.Count, 39, 41);
        // Oil lasts longer after somebody has left a car.
        Assert.Equal((1, true), (reports.Count(r => r.UsesOil), reports[^1].Speed > 10));
    }

    [Theory]
    [InlineData(30, false)]
    [InlineData(144, false)]
    [InlineData(60, true)]
    public void Remote_vehicles_follow_their_reports_and_stop_with_them(int frames, bool isCaptain)
    {
        Match.ChanreCaptionRoom(isCaptain);
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var place = Car.Transform.Position with { X = 10 };
        var due = 0f;
        Moved(place, 0);
        for (var time = 0f; time < 8; time += 1f / frames)
        {
            var speed = MathF.Max(0, 25 * MathF.Sin(time / 7 * MathF.PI));
            place.Z += speed / frames;
            if (time >= due)
            {
                Moved(place, speed * 10);
                due += 0.06f;
            }

            Host.Step(1f / frames);
            Assert.InRange(place.Z - Car.Transform.Position.Z, -1, 4.5f);
            Assert.InRange(Car.Transform.Position.Y - place.Y, -0.3f, 0.3f);
        }

        Assert.InRange(Vector3.Distance(place, Other.Transform.Position), 0, 0.05f);
    }

    [Theory]
    [InlineData(14, 0)]
    [InlineData(16, 30)]
    [InlineData(31, 50)]
    [InlineData(39, 100)]
    public void A_player_who_is_run_over_is_hit_once_according_to_the_speed(float speed, int damage)
    {
        Board();
        Put(Other, Road + Vector3.UnitZ * 20);
        Host.Run(0.2);
        Roll(speed, 22);

        Assert.StartsWith(Sent(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, First, OtherId, damage),
            Assert.Single(Datagrams(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ)));
        Assert.Equal(100 - damage, Other.Status.Current.HP);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_FIRE_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, First, OwnId, OtherId, 50, Other.Transform.Position);
        Assert.Equal(50, Other.Status.Current.HP);
    }

    [Fact]
    public void A_pushed_player_is_stopped_by_a_wall()
    {
        var start = Own.Transform.Position;
        Block("Stone", start + new Vector3(0, 1, 2.5f), new Vector3(4, 4, 1));
        Host.Run(0.1);
        Datagrams();
        SendFromMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, First, OtherId, OwnId, 64, start + Vector3.UnitZ * 3);

        Assert.Equal(1.18f, Own.Transform.Position.Z - start.Z, 0.01f);
        Assert.Equal((64, 1, false),
            (Own.Status.Current.HP, Datagrams(NG_GAME_PROTOCOL_MOVE_REQ).Count, Own.Move!.isCanRun));
        Host.Run(0.1);
        Assert.True(Own.Move.isCanRun);
    }

    [Theory]
    [InlineData(13, 0, 0)]
    [InlineData(19, 30, 0)]
    [InlineData(24, 100, 7)]
    [InlineData(34, 250, 15)]
    [InlineData(42, 400, 30)]
    public void A_crash_damages_both_vehicles_and_their_drivers_once(float speed, int toCars, int toDrivers)
    {
        Board();
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, Second, OtherId);
        Roll(speed, 34.5f);
        Host.Run(0.4);

        (ushort Target, int Damage, string Box, int Layer)[] hits =
            [(First, toCars, "Buggy", VehicleRules.Layer), (OwnId, toDrivers, "Bip01 Head", 0),
                (Second, toCars, "Buggy", VehicleRules.Layer), (OtherId, toDrivers, "Bip01 Head", 0)];
        Assert.Equal(hits.Where(h => h.Damage > 0).Select(h => Shot(h.Target, h.Damage, h.Box, h.Layer)),
            Datagrams(NG_GAME_PROTOCOL_FIRE_REQ));
    }

    [Theory]
    [InlineData("Stone", "Wall", 2)]
    [InlineData("Stone", "island_collider", 0)]
    [InlineData("Ground", "Bank", 0)]
    public void The_ground_and_fences_do_no_damage(string layer, string name, int reports)
    {
        Board();
        Block(layer, Road + new Vector3(0, 2, 20), new Vector3(20, 6, 2), name);
        Roll(24, 15);
        Host.Run(0.4);
        Assert.Equal((reports, true), (Datagrams(NG_GAME_PROTOCOL_FIRE_REQ).Count, Car.Transform.Position.Z < 19));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_explosion_kills_the_driver_or_throws_out_an_immune_one(bool isImmune)
    {
        if (isImmune)
            Buff(OwnId, SurvivorItemType.Immune, 30);

        Board();
        Car.isCanRideOff = false;
        News(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE, First, OwnId, hp: 0);
        Assert.Equal([isImmune ? Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OwnId,
            First) : Shot(OwnId, 100000, "Bip01 Head", 0)],
            Datagrams().Where(d =>
                NameOf(d) is "NG_GAME_PROTOCOL_FIRE_REQ" or "NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ"));
        Assert.Equal((false, true, true), (Car.MainMesh.IsShown, Car.FireMeh.IsShown, Car.OnDestory.IsShown));

        if (isImmune)
            News(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId, hp: 0);
        else
            SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OwnId, OwnId, 0, "Buggy");

        Host.Run(3);
        Assert.Equal((false, isImmune, false), (Own.isRideCar, Own.Status.IsAlive, Display.GetButton.IsShown));
        Assert.InRange(Car.Transform.Position.Y - Road.Y, 0.5f, 1.5f);
        Assert.InRange(Own.Head.Position.Y - Road.Y, 0, 4);
    }

    [Fact]
    public void A_dead_driver_leaves_the_vehicle_to_others_and_respawns_on_foot()
    {
        Board();
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OwnId, "TERN");
        Host.Run(1);
        AssertOnFoot(Own);
        SendFromLobby(KX_USER_STUCK_RECOVER_NOTICE, (byte)1, OwnId, (int)Inventory.TypeValue.None, Car.ExitPosition,
            100);
        Host.Run(1);

        Board();
        Player.Press(Key.W);
        Host.Run(2);
        Assert.InRange(Car.Transform.Position.Z, 3, 30);
    }

    [Fact]
    public void When_the_host_leaves_while_driving_the_next_client_takes_over()
    {
        Match.ChanreCaptionRoom(false);
        Match.captineID = OtherId;
        Match.cationCandidate.Insert(0, OwnId);
        News(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        Moved(Road + new Vector3(10, 5, 0), 0);
        Host.Run(1);
        Assert.Equal(Road.Y + 5, Car.Transform.Position.Y);

        Datagrams();
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        Host.Run(3);
        Assert.Equal((true, true), (Car.MyCharacter is null, Car.Trigger_Ride.Enabled));
        Assert.InRange(Car.Transform.Position.Y - Road.Y, 1, 1.6f);
        Assert.Contains(Reports(), r => r.Speed < 0);
    }
}
