using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

public partial class SurvivalRulesTests
{
    /// <summary>Damage that destroys any car.</summary>
    const int Destroying = 5000;

    Car Car => Rules.Cars.All[0];

    Task AskToRide(Guest guest) => Do(guest, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, (int)Car.Id);

    Task GetOut(Guest guest) => Do(guest, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, (int)Car.Id);

    /// <summary>A player goes to the car and gets in.</summary>
    async Task Board(Guest guest)
    {
        await Go(guest, Car.Position);
        await AskToRide(guest);
    }

    /// <summary>Waits until the server has handled everything that the player has sent.</summary>
    Task WaitFor(Guest guest) => Do(guest, NG_GAME_PROTOCOL_INPUT_REQ, (int)KeyEvent.Forward, false, false);

    /// <summary>Sends a message that starts with the car's id, not with the sender's.</summary>
    async Task Report(Guest guest, Enum message, params object[] fields)
    {
        guest.SendToMatch(message, [(int)Car.Id, .. fields]);
        await WaitFor(guest);
    }

    /// <summary>A client reports that the car has moved.</summary>
    Task Steer(Guest guest, Vector3 place, float speed = 50)
    {
        const bool usesOil = true;
        var angles = new Vector3(1, 2, 3);
        return Report(guest, NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ, place, angles, speed, usesOil);
    }

    /// <summary>A client reports that the car has run over a player and pushed them to this place.</summary>
    Task RunOver(Guest driver, Guest victim, int damage, Vector3 pushedTo) =>
        Report(driver, NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, victim.Id, damage, pushedTo);

    /// <summary>The fields of the next message with this name.</summary>
    static async Task<byte[]> Fields(Guest guest, Enum message) =>
        (await guest.Match.Receive(message)).BufferRead!.Data.ToArray();

    [Fact]
    public async Task A_vehicle_accepts_one_nearby_driver_and_only_that_driver_can_leave_it()
    {
        // Refused: from too far away, for another player, and into a car that doesn't exist.
        const int noSuchCar = 5;
        await Begin();
        await Go(neo, Car.Position + Vector3.UnitX * 20);
        await AskToRide(neo);
        await Go(neo, Car.Position);
        neo.SendToMatch(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, trinity.Id, (int)Car.Id);
        await Do(neo, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, noSuchCar);
        Assert.Null(Car.Driver);

        // Everybody is told who drives.
        const byte unused = 0;
        const ushort kind = 1;
        const int maxSpeed = 120, armour = 0, otherArmour = 0;
        await Board(trinity);
        Assert.Equal(Payload.Of((int)Car.Id, unused, kind, "Buggy", Car.HitPoints, Car.Oil, maxSpeed, armour,
            otherArmour, trinity.Id, Car.Position, Car.Angles),
            await Fields(tank, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE));
        await Board(neo);
        await GetOut(neo);
        Assert.Equal(trinity.Id, Car.Driver!.Id);

        // The next driver dies.
        await GetOut(trinity);
        await tank.Match.Receive(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE);
        await Board(neo);
        await Hit(tank, neo, Fighter.FullHealth);
        Assert.Null(Car.Driver);
    }

    [Fact]
    public async Task Only_the_client_that_simulates_a_vehicle_can_move_it_and_its_driver()
    {
        await Begin();
        var start = Car.Position;
        var oil = Car.Oil;
        var step = Vector3.UnitX;

        // The first player simulates the empty cars. Moving them costs no oil.
        await Steer(trinity, start + step * 9);
        await Steer(neo, start + step * 9, float.NaN);
        Assert.Equal(start, Car.Position);
        await Steer(neo, start + step);
        Assert.Equal((start + step, oil), (Car.Position, Car.Oil));

        // Drivers move their own car, and that costs oil.
        await Board(tank);
        await Steer(tank, start + step * 2);
        await Steer(neo, start + step * 9);
        Assert.Equal((start + step * 2, oil - 1), (Car.Position, Car.Oil));
        Assert.Equal(Car.Position, Of(tank).Fighter.Position);

        // When the first player leaves, the second one takes over.
        await GetOut(tank);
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
        // The player gets out, but doesn't notice it and asks again. GetOut has skipped the first notice, so the next
        // one is the repetition. In it, the driver's id comes before the car's place and angles.
        const int fromDriver = 2 + 12 + 12;
        await Board(neo);
        await GetOut(neo);
        neo.SendToMatch(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, neo.Id, (int)Car.Id);
        var notice = await Fields(neo, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE);
        Assert.Equal(neo.Id, BitConverter.ToUInt16(notice, notice.Length - fromDriver));

        // The player gets in, but the client misses the notice. So the player walks away, and the client reports the
        // car's position as one of the empty vehicles that it simulates. The server then removes the driver.
        await Board(neo);
        var place = Car.Position + Vector3.UnitX * 30;
        await Go(neo, place);
        await Steer(neo, Car.Position);
        Assert.Null(Car.Driver);
        Assert.Equal(place, Of(neo).Fighter.Position);

        // A client that doesn't simulate any vehicles only reports the steps of its player.
        await Board(trinity);
        await Go(trinity, Car.Position);
        Assert.Equal(trinity.Id, Car.Driver?.Id);
        SkipTime(2);
        await Go(trinity, Car.Position);
        Assert.Null(Car.Driver);
    }

    [Fact]
    public async Task Only_a_driver_can_run_over_players_and_only_nearby_ones()
    {
        await Begin();
        await Board(neo);
        var near = Car.Position + Vector3.UnitZ * 3;
        const int damage = 30;

        // Refused: the victim is far away, somebody else reports it, and the victim would be pushed too far.
        await Go(trinity, near + Vector3.UnitZ * 40);
        await RunOver(neo, trinity, damage, near + Vector3.UnitZ * 41);
        await Go(trinity, near);
        await RunOver(tank, trinity, damage, near);
        await RunOver(neo, trinity, damage, near + Vector3.UnitY * 500);
        Assert.Equal(Fighter.FullHealth, HitPoints(trinity));

        var pushedTo = near + Vector3.UnitZ;
        await RunOver(neo, trinity, damage, pushedTo);
        Assert.Equal(Payload.Of((int)Car.Id, neo.Id, trinity.Id, Fighter.FullHealth - damage, pushedTo),
            await Fields(trinity, NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE));

        // Another hit kills, and counts for the driver.
        const bool isHeadshot = false;
        const int killsOfDriver = 1;
        await RunOver(neo, trinity, Fighter.FullHealth, near);
        Assert.Equal(Payload.Of(neo.Id, trinity.Id, "Buggy", isHeadshot, killsOfDriver),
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
        await Do(trinity, NG_GAME_PROTOCOL_DAMAGE_REQ, Car.Id, Destroying, "TERN");
        await tank.Match.Receive(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE);

        // Nobody can drive the wreck.
        await GetOut(neo);
        await Board(tank);
        Assert.Equal(isImmune ? Fighter.FullHealth : 0, HitPoints(neo));
        Assert.Equal(isImmune ? 0 : 1, Of(trinity).Fighter.Kills);
        Assert.Null(Car.Driver);
    }

    [Fact]
    public async Task A_late_joiner_is_told_about_drivers_and_wrecks_once_the_vehicles_exist()
    {
        await Gather();
        var room = await BeginLoading((byte)EGameModeType.MODETYPE_SURVIVOR,
            MAP_INDEX.MAP_SURVIVAL_DESERT, [neo, trinity, tank]);
        // The match starts after a minute without the third player.
        await neo.LoadMatch(room);
        await trinity.LoadMatch(room);
        SkipTime(60);
        await neo.Receive(KX_GAMESTART_NOTICE);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
        await StopTime();
        var wreck = Rules.Cars.All[1];
        await Do(neo, NG_GAME_PROTOCOL_DAMAGE_REQ, wreck.Id, Destroying, "TERN");
        await Board(trinity);

        await tank.LoadMatch(room);
        await tank.Receive(KX_GAMESTART_NOTICE);
        await WaitFor(tank);
        tank.Match.TakeAll();

        // Everything is sent once more after some seconds, because the client needs time to create the cars.
        SkipTime(5);
        var driven = await Fields(tank, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE);
        Assert.Equal((int)Car.Id, BitConverter.ToInt32(driven));
        const ushort noDriver = 0;
        const float speed = 0;
        var end = Payload.Of(noDriver, wreck.Position, wreck.Angles, speed);
        byte[] moved;
        do
            moved = await Fields(tank, NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE);
        while (BitConverter.ToInt32(moved) != wreck.Id);

        Assert.Equal(end, moved[^end.Length..]);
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
            // The van is on the dirt road through the wrecked convoy, and all other cars are far above it.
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
            Assert.True(Rules.IsCovered(target, eyes - east, eyes + east));
            Assert.False(Rules.IsCovered(target, eyes - east, eyes - east * 0.6f));
            // It doesn't protect its driver.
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
        const int damage = 40;
        await OnLoop(() =>
            match.FireAt(Of(tank).Fighter, Of(neo).Fighter, Server.Catalogue.Knife!, damage, isHead: true));
        Assert.Equal(whole - damage, Car.HitPoints);
        Assert.Equal(Fighter.FullHealth, HitPoints(neo));

        // It falls below the map.
        await Steer(neo, Car.Position with { Y = -100 });
        await tank.Receive(KX_USER_DEAD_NOTICE);
        Assert.Equal(0, Car.HitPoints);
        Assert.Equal(0, HitPoints(neo));
    }
}
