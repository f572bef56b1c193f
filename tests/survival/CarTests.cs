using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Ironveil.Tests;

/// <summary>Two cars on a wide platform high above the map, 40 metres apart. The local player is the host.</summary>
public class CarTests : SurvivalFixture
{
    /// <summary>The ids of the two cars. They start at the car points 0 and 44.</summary>
    const int First = VehicleRules.FirstId, Second = VehicleRules.FirstId + 44;

    const int FullHp = 1000, FullOil = 200;

    static readonly Vector3 Road = new(0, 300, 0);

    public CarTests()
    {
        Block("Ground", Road - Vector3.UnitY * 2, new Vector3(1500, 4, 1500));
        MovePoint(0, Road);
        MovePoint(44, Road + Vector3.UnitZ * 40);
        SendInitialState(radius: 100, Record(First), Record(Second));
        Own.SetPosition(Road - Vector3.UnitX * 30);
        Host.Run(2);
    }

    static void MovePoint(int number, Vector3 place)
    {
        var point = Match.Survivor_Car_Spawn_Position[number];
        point.Position = place;
        point.Euler = default;
    }

    static SurvivorCar Car => SurvivorCar.Find(First)!;

    static Survivor_DriveUI Dashboard => Display.DriveUI;

    static object[] Record(int id, int hp = FullHp, int oil = FullOil) => CarRecord(id, kind: 1, "Buggy", hp, oil);

    /// <summary>Sends a message about a car and its driver.</summary>
    static void SendState(Enum message, int car, ushort driver, int hp = FullHp, int oil = FullOil) =>
        SendFromMatch(message, [.. Record(car, hp, oil), driver, Vector3.Zero, Vector3.Zero]);

    /// <summary>The other player has moved the first car. The speed is in tenths of a metre per second.</summary>
    static void SendMove(Vector3 place, float speed) =>
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE, [.. Record(First), OtherId, place, Vector3.Zero, speed]);

    static void Block(string layer, Vector3 middle, Vector3 size, string name = "Block")
    {
        var block = SceneObject.Create(name).Add<BoxCollider>();
        block.Owner.Layer = Layers.NumberOf(layer);
        block.Transform.Position = middle;
        block.Size = size;
    }

    /// <summary>The message for damage that a car does. Drivers are always hit at the head.</summary>
    static string Shot(ushort target, int damage)
    {
        var isCar = target >= First;
        const int rayCount = 1;
        return Sent(NG_GAME_PROTOCOL_FIRE_REQ, OwnId, "Buggy", rayCount, target, damage, !isCar, Vector3.Zero,
            Vector3.Zero, Vector3.Zero, isCar ? "Buggy" : "Bip01 Head", isCar ? VehicleRules.Layer : 0);
    }

    /// <summary>The server says that a player is at this place.</summary>
    static void Put(Character character, Vector3 place) =>
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, character.Id, place, 0f, 0f, 0f, 0f);

    /// <summary>The first car's reports since the last call.</summary>
    List<(float Speed, bool UsesOil)> Reports()
    {
        // The car's id, its place and its angles come first.
        const int speedAt = 4 + 12 + 12, oilAt = speedAt + 4;
        return [.. Datagrams(NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ)
            .Select(FieldsOf)
            .Where(b => BitConverter.ToInt32(b) == First)
            .Select(b => (BitConverter.ToSingle(b, speedAt), b[oilAt] != 0))];
    }

    /// <summary>The local player gets into the first car.</summary>
    void Board()
    {
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Press(Key.G);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ));
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(0.1);
    }

    /// <summary>Keeps the car at a speed in metres per second until it has driven this far.</summary>
    void Roll(float speed, float metres) => Assert.True(Host.RunUntil(() =>
    {
        Car.m_rigidbody.Velocity = Car.m_rigidbody.Velocity with { X = 0, Z = speed };
        return Car.Transform.Position.Z >= metres;
    }, 10));

    /// <summary>Checks that the player is visible outside, and that the first car waits for a driver.</summary>
    static void AssertOnFoot(Character character)
    {
        Assert.False(character.isRideCar);
        Assert.True(character.Head.Owner.IsShown);
        Assert.Null(Car.MyCharacter);
        Assert.True(Car.Trigger_Ride.Enabled);
        Assert.False(Car.Trigger_Kill[0].Enabled);
    }

    /// <summary>A box closes when the player gets in.</summary>
    [Fact]
    public void The_key_first_opens_a_box_beside_a_vehicle_and_then_gets_in()
    {
        const SurvivorItemType kind = SurvivorItemType.WoodBox;
        Match.SurvivorItems[(int)kind].Transform.Position = Car.ExitPosition;
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Press(Key.G);
        SendContents(kind, Code(SurvivorItemType.Stun));
        // The player has pressed the key twice, as for a double click.
        Press(Key.G);
        Assert.True(Display.IsBoxOpen);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ));

        Host.Run(0.6);
        Press(Key.G);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ));
    }

    /// <summary>A box may contain a potion, which needs no slot.</summary>
    [Theory]
    [InlineData(SurvivorItemType.WoodBox, 7602, NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ)]
    [InlineData(SurvivorItemType.Rader, 7603, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ)]
    public void With_full_slots_the_button_opens_a_box_but_prefers_a_vehicle_to_an_item(SurvivorItemType kind,
        int text, IngameProtocol request)
    {
        // There are five slots, and the first one is taken.
        for (var i = 0; i < 4; i++)
            Find(OwnId, Code(SurvivorItemType.Stun));

        Match.SurvivorItems[(int)kind].Transform.Position = Car.ExitPosition;
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Assert.Equal(TLanguageManager.GetText(text), Display.GetButtonText.Value);
        Datagrams();
        Display.DoItemButtonTodo();
        Assert.Equal([request.ToString()], Datagrams().ConvertAll(NameOf));
    }

    [Fact]
    public void Vehicles_are_created_once_and_numbers_beyond_the_points_use_the_last_one()
    {
        // One that exists, one with an id that is too low, one without a template, and one without a spawn point.
        const int tooLow = First - 1, noTemplate = First + 7, beyondLast = First + 100;
        var lastPoint = Match.Survivor_Car_Spawn_Position[44].Position;
        SendInitialState(radius: 100, Record(First), Record(tooLow),
            CarRecord(noTemplate, kind: 9, "../Character/Man", hp: 1, oil: 1), Record(beyondLast));

        Assert.Equal([First, Second, beyondLast], PoolingManager.SurvivorCar.GetList().Select(c => c.MyInfo.pos));
        // Each vehicle raises its spawn point by its height, so this one is created above the other.
        const float height = 1.5f;
        Assert.Equal(lastPoint + Vector3.UnitY * height, SurvivorCar.Find(beyondLast)!.Transform.Position);
    }

    [Fact]
    public void A_ride_from_entering_to_leaving()
    {
        const int stopFirst = 7667, noRoom = 7666;

        // A player who hasn't asked for a car isn't put into it.
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Assert.False(Own.isRideCar);
        Board();
        Assert.True(Dashboard.Owner.IsShown);
        Assert.False(Display.GetButton.IsShown);
        Assert.False(Own.m_InGameUI!.weaponInfoUI.Owner.IsShown);
        Assert.False(Own.Head.Owner.IsShown);
        Assert.True(Car.EngineSound.IsPlaying);

        // Driving for two seconds. The player can neither fire nor get out. In a car's first ride, a unit of oil lasts
        // a quarter of a second.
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
        Assert.InRange(Car.MyInfo.oil, FullOil - 8, FullOil - 7);
        Assert.Equal((float)Car.MyInfo.oil / FullOil, Dashboard.CarOil.FillAmount);
        Assert.DoesNotContain(Datagrams(), d => NameOf(d) is "NG_GAME_PROTOCOL_FIRE_REQ" or "NG_GAME_PROTOCOL_MOVE_REQ"
            or "NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ");
        Assert.Equal(TLanguageManager.GetText(stopFirst), Display.Message.Value);

        // The mouse doesn't turn the view, also after the options were open.
        Own.m_InGameUI.optionUI.SetModuleOnOff(true);
        Own.m_InGameUI.optionUI.SetModuleOnOff(false);
        Player.MoveMouse(new Vector2(100, 100));
        Host.Step();
        Assert.Equal(0, Angles.Difference(Car.Transform.Euler.Y, Camera.Main.Transform.Euler.Y), 5f);

        // Braking. The door is blocked at first.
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

        // The player gets out when the server says so, and only if the message is about the driver.
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OtherId);
        Assert.True(Own.isRideCar);
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_MOVE_REQ));
        Host.Run(2);
        AssertOnFoot(Own);
        Assert.InRange(Car.Transform.Position.X - Own.Transform.Position.X, 1.5f, 2.5f);
        Assert.False(Dashboard.Owner.IsShown);
        Assert.Equal(0, Dashboard.showSpeed);
        Assert.False(InputBlock.Fire || InputBlock.Change);
        Assert.InRange(Vector3.Distance(Camera.Main.Transform.Position, Own.Head.Position), 0, 1);

        // The mouse turns the view again.
        var yaw = Own.Transform.Euler.Y;
        Player.MoveMouse(new Vector2(500, 0));
        Host.Run(0.2);
        Assert.True(MathF.Abs(Angles.Difference(Own.Transform.Euler.Y, yaw)) > 5);
    }

    [Fact]
    public void The_answer_puts_the_player_into_the_vehicle_that_they_asked_for()
    {
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Press(Key.G);
        // By the time of the answer, the player stands beside the other one.
        Own.SetPosition(SurvivorCar.Find(Second)!.ExitPosition);
        Host.Run(0.1);
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(0.1);
        Assert.Equal(Car, Own.Vehicle);
        Player.Press(Key.W);
        Host.Run(2);
        Assert.InRange(Car.Transform.Position.Z, 3, 30);
    }

    [Fact]
    public void Entering_a_vehicle_closes_the_teleport_map_and_the_server_can_remove_the_driver()
    {
        Buff(OwnId, SurvivorItemType.Teleport);
        Host.Step();
        Assert.True(Display.MiniMap.Owner.IsShown);
        Board();
        Press(Key.Digit1);
        Assert.False(Display.MiniMap.Owner.IsShown);
        Assert.Equal(Car, Own.Vehicle);

        // An item that was used before getting in opens the map again.
        Buff(OwnId, SurvivorItemType.Teleport);
        Press(Key.Digit1);
        Host.Run(0.1);
        Assert.Equal(Car.Transform.Position, Own.Transform.Position);

        // The driver hasn't asked to get out, so there is no chosen position.
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        AssertOnFoot(Own);
        Assert.InRange(Vector3.Distance(Car.Transform.Position, Own.Transform.Position), 1, 4);
    }

    [Fact]
    public void A_player_who_teleports_before_the_answer_stays_there()
    {
        Buff(OwnId, SurvivorItemType.Teleport);
        Own.SetPosition(Car.ExitPosition);
        Host.Run(0.1);
        Press(Key.G);
        Press(Key.Digit1);
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OwnId);
        Assert.False(Own.isRideCar);
        Assert.InRange(Vector3.Distance(Road, Own.Transform.Position), 200, 1000);
    }

    [Fact]
    public void Vehicles_and_players_that_arrive_while_the_player_leaves_do_not_reach_the_lobby()
    {
        const byte slot = 3;
        OptionUI.ExitMatch();
        Room.room_userdata[OtherId] = new KX_GAMEROOM_USERINFO { id = OtherId, nickname = "Trinity", pos = slot };
        SendInitialState(radius: 90, Record(First));
        SendFromLobby(KX_INTRUSIONUSERSERIAL_NOTICE, OtherId, slot);
        Assert.True(Host.RunUntil(() => Scenes.Active.Name == nameof(eSceneType.Lobby), 30));
        Host.Step();
        Assert.Empty(PoolingManager.SurvivorCar.GetList());
        Assert.Empty(PoolingManager.Character.GetList());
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
        Assert.Equal((1, 0), Touch(KeyEvent.Forward, 0.2));
        Assert.Equal((-1, 0), Touch(KeyEvent.Back, 0.2));
        Assert.Equal((0, -1), Touch(KeyEvent.Left, 0.2));
        Assert.Equal((0, 1), Touch(KeyEvent.Right, 0.2));
        // The brake.
        Assert.Equal((0, 0), Touch(KeyEvent.Jump, 0.2));
        Host.Run(3);
        // The door.
        Touch(KeyEvent.PickUp, 0.1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OwnId, First)],
            Datagrams(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ));

        // The directions in which the car accelerates and steers during that time.
        (int Motor, int Steering) Touch(KeyEvent key, double seconds)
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

    /// <param name="pull">The share of the engine's full power.</param>
    [Theory]
    [InlineData(700, FullOil, 1, false, false)]
    [InlineData(699, FullOil, 0.5f, true, false)]
    [InlineData(299, FullOil, 0.3f, true, true)]
    [InlineData(FullHp, 0, 0, false, false)]
    public void Damage_weakens_the_engine_and_is_visible(int hp, int oil, float pull, bool smokes, bool burns)
    {
        Board();
        Car.MyInfo.ChangeOil(oil);
        const int rayCount = 1;
        const bool isHead = false;
        SendFromMatch(NG_GAME_PROTOCOL_FIRE_ACK, OwnId, "Buggy", rayCount, (ushort)First, hp, isHead,
            Vector3.Zero, Vector3.Zero, Vector3.Zero, "Buggy", VehicleRules.Layer);
        Player.Press(Key.W);
        Host.Run(1.1);

        Assert.Equal(pull * Car.maxMotorTorque, Car.axleInfos[^1].leftWheel.MotorTorque);
        Assert.Equal((smokes, burns), (Car.OnSmoke.IsShown, Car.OnFire.IsShown));
        Assert.Equal((float)hp / FullHp, Dashboard.CarHp.FillAmount);
    }

    [Fact]
    public void The_player_s_grenade_reports_the_vehicle_that_it_lies_at()
    {
        const int grenade = 109, damage = 100;
        Find(OwnId, grenade);
        SendFromMatch(NG_GAME_PROTOCOL_THROW_GRENADE_ACK, OwnId, (byte)Grenade.Type.Bomb,
            Road + new Vector3(3, 0.2f, 0), Vector3.Zero, "M67_Grenade", damage);
        Host.Run(StatusSystem.GrenadeDelay + 0.5);
        const int oneTarget = 1, threeTargets = 3;
        Assert.StartsWith(Sent(NG_GAME_PROTOCOL_BOMB_REQ, OwnId, (int)Grenade.Type.Bomb, oneTarget, (ushort)First),
            Assert.Single(Datagrams(NG_GAME_PROTOCOL_BOMB_REQ)));

        // The server's answer sets the hit points of both players and cars. This client doesn't know one of the cars.
        const ushort unknownCar = Training.FirstId - 1;
        const int leftOfPlayer = 90, leftOfUnknown = 10, leftOfCar = 650;
        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, OwnId, (int)Grenade.Type.Bomb, threeTargets, OtherId, unknownCar,
            (ushort)First, leftOfPlayer, leftOfUnknown, leftOfCar, "M67_Grenade", "", Road);
        Assert.Equal((leftOfPlayer, leftOfCar), (Other.Status.Current.HP, Car.MyInfo.hp));
    }

    /// <summary>The other player stands in the middle of the line to the car, or a little beside it.</summary>
    [Theory]
    [InlineData(0.125f, true)]
    [InlineData(0, false)]
    public void A_shot_at_a_vehicle_hits_the_vehicle_even_close_to_a_player(float aside, bool hitsCar)
    {
        FindRifle();
        Own.SetPosition(Road - Vector3.UnitX * 12);
        Put(Other, Road);
        Host.Run(2);
        var eye = Own._PlayerCamera!;
        var body = Car.Owner
            .GetAllBelow<CarCollider>()
            .First(c => c.ColliderType == CarCollider.CarColliderType.Collider_CarBase);
        var line = Middle(body) - eye.Transform.Position;
        var placeOfHead = eye.Transform.Position + line / 2 + new Vector3(0, 0, aside);
        var head = Middle(Other._HitBox.First(h => h.Name == "Bip01 Head"));
        Put(Other, Other.Transform.Position + placeOfHead - head);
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

    static void FindRifle() =>
        Find(OwnId, CSVManager.instance.GetIntItem(CSVManager.CSVList.Weapon, "NAME", "M4A1", "CID"));

    [Fact]
    public void Entering_a_vehicle_while_reloading_does_not_block_the_gun_afterwards()
    {
        FindRifle();
        Host.Run(2);
        var gun = Own.Inven!.CurrentWeapon!;
        gun.CurrentMagazine = 3;
        Press(Key.R);
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Reload, true, false);
        Host.Run(0.2);
        Assert.True(InputBlock.DoReloading);
        Board();
        Press(Key.E);
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(2);
        Press(Key.MouseLeft);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_FIRE_REQ));
        Assert.Equal(2, gun.CurrentMagazine);
        Assert.False(InputBlock.DoReloading);
    }

    [Fact]
    public void A_weapon_that_was_requested_before_a_ride_is_in_the_hand_after_it()
    {
        FindRifle();
        Host.Run(2);
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon3, true, false);
        Host.Run(0.1);
        Board();
        Press(Key.E);
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId);
        Host.Run(2);
        Assert.Same(Own.Inven!.Weapons[MatchSlot.Melee], Own.Inven.CurrentWeapon);
    }

    [Fact]
    public void The_host_reports_empty_vehicles_and_each_driver_their_own()
    {
        // The local player is the host. Parked cars are reported three times per second.
        Datagrams();
        Host.Run(1.02);
        Assert.Equal([(0, false), (0, false), (0, false)], Reports());
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        Host.Run(1);
        Assert.Empty(Reports());

        // The other player gets out again. Now somebody else is the host.
        SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OtherId);
        Put(Other, Road + Vector3.UnitX * 30);
        Match.ChanreCaptionRoom(false);
        Host.Run(1);
        Assert.Empty(Reports());

        // Drivers report their own car about seventeen times per second.
        Board();
        Datagrams();
        Player.Press(Key.W);
        Host.Run(2.4);
        var reports = Reports();
        Assert.InRange(reports.Count, 39, 41);
        // In a car's first ride, a unit of oil lasts a quarter of a second, and in all later ones two seconds. The
        // other player made the first ride.
        Assert.Single(reports, r => r.UsesOil);
        Assert.True(reports[^1].Speed > 10);
    }

    [Theory]
    [InlineData(30, false)]
    [InlineData(144, false)]
    [InlineData(60, true)]
    public void Remote_vehicles_follow_their_reports_and_stop_with_them(int rate, bool isCaptain)
    {
        Match.ChanreCaptionRoom(isCaptain);
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var place = Car.Transform.Position with { X = 10 };
        var nextReport = 0f;
        SendMove(place, 0);

        // The other player speeds up and slows down again for seven seconds. The last second, the car stands.
        const float driveTime = 7, topSpeed = 25, reportInterval = 0.06f;
        for (var time = 0f; time < driveTime + 1; time += 1f / rate)
        {
            var speed = MathF.Max(0, topSpeed * MathF.Sin(time / driveTime * MathF.PI));
            place.Z += speed / rate;
            if (time >= nextReport)
            {
                SendMove(place, speed * 10);
                nextReport += reportInterval;
            }

            Host.Step(1f / rate);
            Assert.InRange(place.Z - Car.Transform.Position.Z, -1, 4.5f);
            Assert.InRange(Car.Transform.Position.Y - place.Y, -0.3f, 0.3f);
        }

        Assert.InRange(Vector3.Distance(place, Other.Transform.Position), 0, 0.05f);
    }

    /// <summary>
    /// The local player is the captain, so physics moves the vehicle a little up or down between two reports.
    /// </summary>
    [Theory]
    [InlineData(15, 0.1f)]
    [InlineData(5, -0.15f)]
    public void A_vehicle_stays_on_the_road_while_its_driver_is_not_heard(float speed, float height)
    {
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var place = Car.Transform.Position + Vector3.UnitY * height;
        for (var time = 0f; time < 1; time += 0.05f)
        {
            place.Z += speed * 0.05f;
            SendMove(place, speed * 10);
            Host.Run(0.05);
        }

        for (var time = 0f; time < 3; time += 0.05f)
        {
            Host.Run(0.05);
            Assert.InRange(Car.Transform.Position.Y - place.Y, -0.5f, 0.5f);
        }

        Assert.InRange(Vector3.Distance(place, Car.Transform.Position), 0, 0.1f);
    }

    [Fact]
    public void A_vehicle_does_not_fly_past_its_driver_who_is_heard_again()
    {
        const float speed = 100;
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var place = Car.Transform.Position;
        SendMove(place, speed);
        Host.Run(1);
        // From this far behind, it catches up fastest.
        place.Z += speed * Car.move_other_speed_fix - 0.01f;
        SendMove(place, speed);
        for (var frame = 0; frame < 3; frame++)
        {
            Host.Step();
            Assert.True(Car.Transform.Position.Z < place.Z + 1);
        }
    }

    [Fact]
    public void A_player_who_is_pushed_by_a_slow_vehicle_reports_the_new_position()
    {
        const float rate = 30, speed = 3;
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var place = Car.Transform.Position;
        var start = place with { Y = Road.Y, Z = place.Z + 6 };
        Own.SetPosition(start);
        Host.Run(2);
        Datagrams();
        for (var frame = 0; frame < 4 * rate; frame++)
        {
            place.Z += speed / rate;
            SendMove(place, speed * 10);
            Host.Step(1 / rate);
        }

        Host.Run(1);
        Assert.True(Vector3.Distance(start, Own.Transform.Position) > 3);
        var report = FieldsOf(Datagrams(NG_GAME_PROTOCOL_MOVE_REQ)[^1]);
        const int idLength = 2;
        var reported = MemoryMarshal.Read<Vector3>(report.AsSpan(idLength));
        Assert.InRange(Vector3.Distance(reported, Own.Transform.Position), 0, 0.2f);
    }

    /// <summary>
    /// The damage rises at 15, 30 and 37.5 metres per second, see SurvivorCar.DamagePerTonne. The car weighs a tonne.
    /// </summary>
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

        // The server has the last word.
        const int left = 50;
        SendFromMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, First, OwnId, OtherId, left, Other.Transform.Position);
        Assert.Equal(left, Other.Status.Current.HP);
    }

    [Fact]
    public void A_pushed_player_is_stopped_by_a_wall()
    {
        // The front of the wall is two metres away, and the other player's car pushes the player three metres. They
        // stop 0.82 metres before the wall, see PlayerMove.MovePushCar, and can't move until the next frame.
        const int left = 64;
        var start = Own.Transform.Position;
        Block("Stone", start + new Vector3(0, 1, 2.5f), new Vector3(4, 4, 1));
        Host.Run(0.1);
        Datagrams();
        SendFromMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, First, OtherId, OwnId, left, start + Vector3.UnitZ * 3);

        Assert.Equal(1.18f, Own.Transform.Position.Z - start.Z, 0.01f);
        Assert.Equal(left, Own.Status.Current.HP);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_MOVE_REQ));
        Assert.False(Own.Move!.isCanRun);
        Host.Run(0.1);
        Assert.True(Own.Move.isCanRun);
    }

    /// <summary>The damage rises at 15, 20.6, 30 and 37.5 metres per second, see SurvivorCar.WhenTouched.</summary>
    [Theory]
    [InlineData(13, 0, 0)]
    [InlineData(19, 30, 0)]
    [InlineData(24, 100, 7)]
    [InlineData(34, 250, 15)]
    [InlineData(42, 400, 30)]
    public void A_crash_damages_both_vehicles_and_their_drivers_once(float speed, int toCars, int toDrivers)
    {
        Board();
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, Second, OtherId);
        // The cars touch 1.7 metres further on.
        Roll(speed, 34.5f);
        Host.Run(0.4);

        (ushort Target, int Damage)[] hits =
            [(First, toCars), (OwnId, toDrivers), (Second, toCars), (OtherId, toDrivers)];
        Assert.Equal(hits.Where(h => h.Damage > 0).Select(h => Shot(h.Target, h.Damage)),
            Datagrams(NG_GAME_PROTOCOL_FIRE_REQ));
    }

    /// <summary>A crash into a wall is reported twice: for the car and for its driver.</summary>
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
        Assert.Equal(reports, Datagrams(NG_GAME_PROTOCOL_FIRE_REQ).Count);
        Assert.True(Car.Transform.Position.Z < 19, "the car drove through it");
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
        SendState(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE, First, OwnId, hp: 0);
        const int deadly = 100000, dead = 0;
        var report = isImmune ? Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OwnId, First) : Shot(OwnId, deadly);
        Assert.Equal([report], Datagrams().Where(d =>
            NameOf(d) is "NG_GAME_PROTOCOL_FIRE_REQ" or "NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ"));
        Assert.False(Car.MainMesh.IsShown);
        Assert.True(Car.FireMeh.IsShown && Car.OnDestory.IsShown);

        if (isImmune)
            SendState(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, First, OwnId, hp: 0);
        else
            SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OwnId, OwnId, dead, "Buggy");

        // The player is outside, and can't get into the wreck, which stays on the road.
        Host.Run(3);
        Assert.False(Own.isRideCar);
        Assert.Equal(isImmune, Own.Status.IsAlive);
        Assert.False(Display.GetButton.IsShown);
        Assert.InRange(Car.Transform.Position.Y - Road.Y, 0.5f, 1.5f);
        Assert.InRange(Own.Head.Position.Y - Road.Y, 0, 4);
    }

    [Fact]
    public void A_dead_driver_leaves_the_vehicle_to_others_and_respawns_on_foot()
    {
        Board();
        // The driver was killed, but has a resurrection.
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OwnId, "TERN");
        Host.Run(1);
        AssertOnFoot(Own);
        const byte playerCount = 1;
        const int hp = 100;
        SendFromLobby(KX_USER_STUCK_RECOVER_NOTICE, playerCount, OwnId, (int)Inventory.TypeValue.None,
            Car.ExitPosition, hp);
        Host.Run(1);

        Board();
        Player.Press(Key.W);
        Host.Run(2);
        Assert.InRange(Car.Transform.Position.Z, 3, 30);
    }

    /// <summary>The local player simulates the vehicle from the death of its driver on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_vehicle_of_a_dead_driver_brakes(bool isOwn)
    {
        const float speed = 15;
        if (isOwn)
        {
            Board();
            Roll(speed, metres: 10);
        }
        else
        {
            SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
            for (var time = 0f; time < 1; time += 0.05f)
            {
                SendMove(Road + new Vector3(0, 1, speed * time), speed * 10);
                Host.Run(0.05);
            }
        }

        var start = Car.Transform.Position.Z;
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, isOwn ? OwnId : OtherId, "TERN");
        Host.Run(5);
        Assert.Null(Car.MyCharacter);
        Assert.InRange(Car.Transform.Position.Z - start, 3, 20);
        Assert.InRange(Car.GetVelocity().Length(), 0, 0.1f);
    }

    /// <summary>The local player simulates the vehicle once its driver has left.</summary>
    /// <param name="lateness">How old the last report is when it arrives, in seconds.</param>
    /// <param name="silence">The time without reports before the driver leaves, in seconds.</param>
    [Theory]
    [InlineData(0.1f, 0, 3, 20)]
    [InlineData(0, 10, -1, 1)]
    public void Late_or_missing_reports_do_not_send_a_vehicle_without_a_driver_off(float lateness, float silence,
        float min, float max)
    {
        const float speed = 15;
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        var time = 0f;
        for (; time < 1; time += 0.05f)
        {
            SendMove(Road + new Vector3(0, 1, speed * time), speed * 10);
            Host.Run(0.05);
        }

        SendMove(Road + new Vector3(0, 1, speed * (time - lateness)), speed * 10);
        Host.Run(silence);
        var start = Car.Transform.Position.Z;
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        Host.Run(5);
        Assert.InRange(Car.Transform.Position.Z - start, min, max);
    }

    /// <summary>While a driver holds the brake, all reports contain exactly the same position.</summary>
    [Theory]
    [InlineData(200, 0.005f, 1)]
    [InlineData(1, 1e30f, 50)]
    public void Unusual_reports_do_not_break_the_physics_when_the_driver_dies(int count, float speed, float maxDistance)
    {
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        SendMove(Road, speed: 150);
        var place = Road + new Vector3(0, 1, 1);
        for (var i = 0; i < count; i++)
            SendMove(place, speed);

        Host.Run(0.1);
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OtherId, "TERN");
        Host.Run(1);
        Assert.InRange(Vector3.Distance(place, Car.Transform.Position), 0, maxDistance);
    }

    [Fact]
    public void A_vehicle_that_loses_its_driver_in_the_air_falls_on()
    {
        const float height = 20, speed = 15;
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        for (var time = 0f; time < 0.5f; time += 0.05f)
        {
            SendMove(Road + Vector3.UnitY * (height - speed * time), speed * 10);
            Host.Run(0.05);
        }

        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OtherId, "TERN");
        Host.Run(4);
        Assert.InRange(Vector3.Distance(Road, Car.Transform.Position), 0, 3);
    }

    [Fact]
    public void A_vehicle_without_a_driver_stops_when_somebody_gets_in()
    {
        Board();
        Roll(speed: 15, metres: 10);
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OwnId, "TERN");
        Assert.InRange(Car.GetVelocity().Length(), 10, 20);
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        Assert.Equal(Vector3.Zero, Car.GetVelocity());
    }

    [Fact]
    public void A_fast_vehicle_without_a_driver_is_where_the_host_reports_it()
    {
        // Without a driver, the report contains the distance per physics step, as a negative number.
        const float speed = 42;
        Match.ChanreCaptionRoom(false);
        var place = Car.Transform.Position + Vector3.UnitZ * 3;
        SendMove(place, -speed * Clock.StepDelta * 10);
        Host.Step();
        Assert.Equal(place, Car.Transform.Position);
    }

    [Fact]
    public void When_the_host_leaves_while_driving_the_next_client_takes_over()
    {
        // The other player is the host and drives. The local player is the next host.
        Match.ChanreCaptionRoom(false);
        Match.captineID = OtherId;
        Match.cationCandidate.Insert(0, OwnId);
        SendState(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, First, OtherId);
        SendMove(Road + new Vector3(10, 5, 0), 0);
        Host.Run(1);
        Assert.Equal(Road.Y + 5, Car.Transform.Position.Y);

        // The car was five metres above the road. Now it falls down, and the local player reports it as the new host.
        Datagrams();
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        Host.Run(3);
        Assert.Null(Car.MyCharacter);
        Assert.True(Car.Trigger_Ride.Enabled);
        Assert.InRange(Car.Transform.Position.Y - Road.Y, 1, 1.6f);
        // The host reports the speed of a car without a driver as a negative number.
        Assert.Contains(Reports(), r => r.Speed < 0);
    }
}
