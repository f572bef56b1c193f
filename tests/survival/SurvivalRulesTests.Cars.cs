using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

public partial class SurvivalRulesTests
{
    Car Car => Rules.Cars.All[0];

    async Task Board(Guest guest)
    {
        await Go(guest, Car.Position);
        await Do(guest, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, (int)Car.Id);
    }

    /// <summary>Sends a message that doesn't start with the sender's id.</summary>
    async Task Report(Guest guest, Enum message, params object[] fields)
    {
        guest.SendToMatch(message, [(int)Car.Id, .. fields]);
        await Do(guest, NG_GAME_PROTOCOL_INPUT_REQ, 0, false, false);
    }

    Task Steer(Guest guest, Vector3 place, float speed = 50) =>
        Report(guest, NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ, place, new Vector3(1, 2, 3), speed, true);

    [Fact]
    public async Task A_vehicle_accepts_one_nearby_driver_and_only_that_driver_can_leave_it()
    {
        await Begin();
        // Refused: from far away, in Trinity's name, and for a vehicle that doesn't exist.
        await Go(neo, Car.Position + Vector3.UnitX * 20);
        await Do(neo, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, (int)Car.Id);
        await Go(neo, Car.Position);
        neo.SendToMatch(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, trinity.Id, (int)Car.Id);
        const int noCar = 5;
        await Do(neo, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, noCar);
        Assert.Null(Car.Driver);

        await Board(trinity);
        const byte type = 0;
        const ushort kind = 1;
        const int topSpeed = 120, defence = 0;
        Assert.Equal(Payload.Of((int)Car.Id, type, kind, "Buggy", Car.HitPoints, Car.Oil, topSpeed, defence, defence,
            trinity.Id, Car.Position, Car.Angles),
            (await tank.Match.Receive(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE)).BufferRead!.Data.ToArray());
        await Board(neo);
        await Do(neo, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);
        Assert.Equal(trinity.Id, Car.Driver!.Id);

        await Do(trinity, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);
        await tank.Match.Receive(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE);
        await Board(neo);
        await Hit(tank, neo, 100);
        Assert.Null(Car.Driver);
    }

    [Fact]
    public async Task Only_the_client_that_simulates_a_vehicle_can_move_it_and_its_driver()
    {
        await Begin();
        var start = Car.Position;
        var oil = Car.Oil;
        var step = Vector3.UnitX;
        // Neo's client simulates all empty vehicles.
        await Steer(trinity, start + step * 9);
        await Steer(neo, start + step * 9, float.NaN);
        Assert.Equal(start, Car.Position);
        await Steer(neo, start + step);
        Assert.Equal((start + step, oil), (Car.Position, Car.Oil));

        // A driver's client simulates the vehicle, which now uses fuel.
        await Board(tank);
        await Steer(tank, start + step * 2);
        await Steer(neo, start + step * 9);
        Assert.Equal((start + step * 2, start + step * 2, oil - 1), (Car.Position, Of(tank).Fighter.Position, Car.Oil));

        // Once Neo has left the match, Trinity's client simulates the empty vehicles.
        await Do(tank, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);
        neo.SendToMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, neo.Id);
        await tank.Match.Receive(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK);
        await Steer(trinity, start + step * 3);
        await Steer(tank, start + step * 9);
        Assert.Equal(start + step * 3, Car.Position);
    }

    [Fact]
    public async Task A_missed_message_about_entering_or_leaving_is_repeated()
    {
        await Begin();
        await Board(neo);
        await Do(neo, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);
        // Neo asks to get out again, as if the notice had been lost.
        neo.SendToMatch(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, neo.Id, (int)Car.Id);
        var notice = (await neo.Match.Receive(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE)).BufferRead!.Data;
        // It ends with the driver's id and two vectors.
        Assert.Equal(neo.Id, BitConverter.ToUInt16(notice[^26..]));

        // A driver who walks has missed the notice about entering, and is removed from the vehicle.
        await Board(neo);
        var farAway = Car.Position + Vector3.UnitX * 30;
        await Go(neo, farAway);
        await Steer(neo, Car.Position);
        Assert.Equal((null, farAway), (Car.Driver, Of(neo).Fighter.Position));
    }

    [Fact]
    public async Task Only_a_driver_can_run_over_players_and_only_nearby_ones()
    {
        await Begin();
        await Board(neo);
        var near = Car.Position + Vector3.UnitZ * 3;
        // Refused: a victim far away, a sender who isn't driving, and a push over 500 metres.
        await Go(trinity, near + Vector3.UnitZ * 40);
        await Report(neo, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, trinity.Id, 30, near + Vector3.UnitZ * 41);
        await Go(trinity, near);
        await Report(tank, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, trinity.Id, 30, near);
        await Report(neo, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, trinity.Id, 30, near + Vector3.UnitY * 500);
        Assert.Equal(100, HitPoints(trinity));

        await Report(neo, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, trinity.Id, 30, near + Vector3.UnitZ);
        Assert.Equal(Payload.Of((int)Car.Id, neo.Id, trinity.Id, 70, near + Vector3.UnitZ),
            (await trinity.Match.Receive(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE)).BufferRead!.Data.ToArray());
        await Report(neo, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, trinity.Id, 100, near);
        Assert.Equal(Payload.Of(neo.Id, trinity.Id, "Buggy", false, 1),
            (await tank.Receive(KX_USER_DEAD_NOTICE)).BufferRead!.Data.ToArray());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_destroyed_vehicle_kills_its_driver_unless_immune_and_credits_the_attacker(bool isImmune)
    {
        await Begin();
        if (isImmune)
            await Use(neo, Immune);

        await Board(neo);
        await Do(trinity, NG_GAME_PROTOCOL_DAMAGE_REQ, Car.Id, 5000, "TERN");
        await tank.Match.Receive(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE);
        await Do(neo, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);
        await Board(tank);
        Assert.Equal(isImmune ? (100, 0) : (0, 1), (HitPoints(neo), Of(trinity).Fighter.Kills));
        Assert.Null(Car.Driver);
    }

    [Fact]
    public async Task A_late_joiner_is_told_about_drivers_and_wrecks_once_the_vehicles_exist()
    {
        await Gather();
        var room = await BeginLoading((byte)EGameModeType.MODETYPE_SURVIVOR,
            MAP_INDEX.MAP_SURVIVAL_DESERT, [neo, trinity, tank]);
        await neo.LoadMatch(room);
        await trinity.LoadMatch(room);
        SkipTime(60);
        await neo.Receive(KX_GAMESTART_NOTICE);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
        var wreck = Rules.Cars.All[1];
        await Do(neo, NG_GAME_PROTOCOL_DAMAGE_REQ, wreck.Id, 5000, "TERN");
        await Board(trinity);

        await tank.LoadMatch(room);
        await tank.Receive(KX_GAMESTART_NOTICE);
        await Do(tank, NG_GAME_PROTOCOL_INPUT_REQ, 0, false, false);
        tank.Match.TakeAll();
        SkipTime(5);
        Assert.Equal(Payload.Of((int)Car.Id),
            (await tank.Match.Receive(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE)).BufferRead!.Data[..4].ToArray());
        Assert.Equal(Payload.Of((ushort)0, wreck.Position, wreck.Angles, 0f),
            (await tank.Match.Receive(NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE)).BufferRead!.Data[^30..].ToArray());
        await tank.Match.Receive(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(35)]
    [InlineData(90)]
    public async Task A_van_is_cover_against_bots_and_they_walk_round_it(float yaw)
    {
        await Begin();
        await OnLoop(() =>
        {
            // On the dirt road through the wrecked convoy.
            var van = Rules.Cars.All.First(c => c.Name == "Van");
            var road = new Vector3(-20, 0.4f, -53);
            var east = Vector3.UnitX * 6;
            foreach (var car in Rules.Cars.All)
            {
                car.Position = road + Vector3.UnitY * (car == van ? 1.3f : 50);
                car.Angles = new Vector3(0, yaw, 0);
            }

            var walker = Of(neo).Fighter;
            var target = Of(tank).Fighter;
            var eyes = road + Vector3.UnitY * 1.6f;
            Assert.Equal((true, false), (Rules.IsCovered(target, eyes - east, eyes + east),
                Rules.IsCovered(target, eyes - east, eyes - east * 0.6f)));
            van.Driver = target;
            Assert.False(Rules.IsCovered(target, eyes - east, eyes));

            walker.Position = road - east;
            var legs = new PathWalker(walker, match.Arena!.Ground!, Rules.Obstacles);
            legs.GoTo(road + east);
            for (var step = 0; step < 100; step++)
            {
                legs.Advance(0.25f);
                Assert.False(van.Contains(walker.Position.Value + Vector3.UnitY, 0.2f));
            }

            Assert.InRange(Vector3.Distance(walker.Position.Value, road + east), 0, 1.5f);
        });
    }

    [Fact]
    public async Task A_vehicle_takes_the_shots_of_bots_and_is_removed_when_it_leaves_the_map()
    {
        await Begin();
        await Board(neo);
        var whole = Car.HitPoints;
        await OnLoop(() => match.FireAt(Of(tank).Fighter, Of(neo).Fighter, Server.Catalogue.Knife!, 40, isHead: true));
        Assert.Equal((whole - 40, 100), (Car.HitPoints, HitPoints(neo)));

        await Steer(neo, Car.Position with { Y = -100 });
        await tank.Receive(KX_USER_DEAD_NOTICE);
        Assert.Equal((0, 0), (Car.HitPoints, HitPoints(neo)));
    }
}
