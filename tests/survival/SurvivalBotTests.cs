using System.Numerics;
using Ironveil.Server;
using Xunit.Abstractions;

namespace Ironveil.Tests;

/// <summary>One player in a survival match with fifteen bots.</summary>
public class SurvivalBotTests : ServerFixture
{
    const int PlayerCount = 16;

    /// <summary>The height of a player's eyes.</summary>
    static readonly Vector3 EyeHeight = Vector3.UnitY * 1.5f;

    readonly ITestOutputHelper output;

    public SurvivalBotTests(ITestOutputHelper output)
    {
        this.output = output;
        // The bots of the channel. The quick match brings in more until its room is full.
        BotCount = 12;
    }

    public static TheoryData<MAP_INDEX> Maps => [.. RoomRules.SurvivalMaps];

    /// <summary>Waits until the server has read a map.</summary>
    async Task Read(MAP_INDEX map)
    {
        var reading = Task.CompletedTask;
        await OnLoop(() => reading = Server.Arenas.Get((byte)map));
        await reading;
    }

    /// <summary>Starts a quick match for one player.</summary>
    async Task<(Guest Person, Match Match)> Start(MAP_INDEX map)
    {
        var person = await Enter("neo");
        await Read(map);
        // On a busy machine, the match could otherwise start before it has this map, and bots could walk away from
        // where a test puts them.
        await StopTime();
        await person.Send(KX_SEARCHINSERVER_REQ);
        (await person.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort number);
        var room = Server.Lobbies[0].FindPlayer(person.Id)!.Seat!.Room;
        await OnLoop(() => room.Settings.Map = (byte)map);
        await Pass(10, person.LoadMatch(number));
        await person.Receive(KX_GAMESTART_NOTICE);
        return (person, room.Match!);
    }

    /// <summary>
    /// MayFight and MayProvoke in <see cref="SurvivalRules"/> have the limits for these values. "Too few" means fewer
    /// players than MayFight has planned for that time.
    /// </summary>
    /// <param name="seconds">The time since the start.</param>
    /// <param name="isArmed">Whether the player has found a gun.</param>
    /// <param name="metres">The distance to the nearest bot.</param>
    /// <param name="attackers">The number of bots that attack the player.</param>
    /// <param name="fallen">The number of bots that the player has killed.</param>
    [Theory]
    [InlineData(30, true, 5, 0)] // too early
    [InlineData(50, true, 5, 1)]
    [InlineData(50, true, 30, 0)] // too far away
    [InlineData(50, false, 5, 0)] // too early for a player without a gun
    [InlineData(200, false, 30, 1)]
    [InlineData(50, true, 5, 0, 4)] // too few players are left
    public async Task Only_the_nearest_bot_attacks_a_player_unprovoked(int seconds, bool isArmed, float metres,
        int attackers, int fallen = 0)
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var rules = (SurvivalRules)match.Rules;
        await Pass(5, () => match.Bots.Count > 0);
        var found = 0;
        await OnLoop(() =>
        {
            // The clock of the match counts down from SafeTime. Time moves in this turn, so that the server can't
            // choose a hunter in between.
            SkipTime(match.SecondsLeft - (SurvivalRules.SafeTime - seconds));
            var target = match.Fighters.First(f => f.Id == person.Id);
            // Anything in the first slot counts as a gun.
            var gun = Server.Catalogue.Knife;
            rules.SurvivorOf(target)!.Guns[0].Kind = isArmed ? gun : null;
            foreach (var bot in match.Bots.Take(fallen).ToList())
                match.Hurt(target, bot.Fighter.Id, Fighter.FullHealth, "");

            // The others stand in a row, and all have a gun.
            var others = match.Bots.Select(s => s.Fighter).Where(f => f.IsAlive).ToList();
            foreach (var (i, other) in others.Index())
            {
                other.Position = target.Position + Vector3.UnitX * (metres + i * 0.1f);
                rules.SurvivorOf(other)!.Guns[0].Kind = gun;
            }

            found = others.Count(f => rules.MayFight(f, target));
        });
        Assert.Equal(attackers, found);
    }

    [Fact]
    public async Task Bots_aim_at_a_player_who_comes_close_even_while_they_may_not_attack()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(5, () => match.Bots.Count > 0);
        var target = match.Fighters.First(f => f.Id == person.Id);
        var bot = match.Bots[0].Fighter;
        var place = Vector3.Zero;
        await OnLoop(() =>
        {
            // The bot gets a rifle, and a place about ten metres away from where it could see the player. But it looks
            // in the opposite direction.
            var arena = match.Arena!;
            var targetPlace = target.Position!.Value;
            // Vehicles have random spawn points, and could stand in between.
            place = arena.Ground!.Points.First(p => Vector3.Distance(p, targetPlace) is > 8 and < 12
                && arena.Solids!.IsClear(p + EyeHeight, targetPlace + EyeHeight)
                && !match.Rules.IsCovered(target, p + EyeHeight, targetPlace + EyeHeight));
            bot.Position = place;
            bot.Yaw = YawTo(place - targetPlace);
            ((SurvivalRules)match.Rules).SurvivorOf(bot)!.Guns[0].Kind =
                Server.Catalogue.Weapons.First(w => w.Name == "HERON 50");
        });
        await Pass(3, () =>
        {
            // The bot has to stay, or it could walk behind a wall before it looks around.
            bot.Position = place;
            var toTarget = YawTo(target.Position!.Value - place);
            return MathF.Abs(Angles.Difference(bot.Yaw, toTarget)) < 5;
        });
        Assert.Equal(Fighter.FullHealth, target.HitPoints);

        // Stealth and a decoy hide the player, except from bots that are very close.
        await OnLoop(() =>
        {
            bool IsNoticed(SurvivorItem.SurvivorItemType buff, float distance)
            {
                var person = ((SurvivalRules)match.Rules).SurvivorOf(target)!;
                person.StartBuff(buff, seconds: 20);
                bot.Position = target.Position + Vector3.UnitX * distance;
                var isNoticed = match.Rules.IsThreat(bot, target);
                person.EndBuff(buff);
                return isNoticed;
            }

            const float near = 3, far = 10;
            Assert.True(IsNoticed(SurvivorItem.SurvivorItemType.Shield, far));
            Assert.False(IsNoticed(SurvivorItem.SurvivorItemType.Stealth, far));
            Assert.False(IsNoticed(SurvivorItem.SurvivorItemType.Scarecrow, far));
            Assert.True(IsNoticed(SurvivorItem.SurvivorItemType.Stealth, near));
        });

        static float YawTo(Vector3 direction) => Angles.Degrees(MathF.Atan2(direction.X, direction.Z));
    }

    [Fact]
    public async Task Late_in_the_match_the_nearest_armed_bot_looks_for_a_hiding_player()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var rules = (SurvivalRules)match.Rules;
        await Pass(5, () => match.Bots.Count > 0);
        var target = match.Fighters.First(f => f.Id == person.Id);
        await OnLoop(() =>
        {
            // A pick-up can lie in the final centre itself, and bots that want it would look like hunters.
            target.Position = rules.Zone.FinalCentre + Vector3.UnitX;
            foreach (var bot in match.Bots)
                rules.SurvivorOf(bot.Fighter)!.Guns[0].Kind = Server.Catalogue.Weapons.First();
        });

        // The bots that are on their way to the player and may attack.
        int Hunters() => match.Bots.Count(bot =>
            rules.TaskOf(bot.Fighter)?.Position == target.Position && rules.MayFight(bot.Fighter, target));

        // Bots look for hiding players from second 160 on. A player hides after 60 seconds in one place. The server
        // only notices the new place after this pause, so the player's time there begins at 0.
        SkipTime(100);
        await Pass(3, () => rules.SurvivorOf(target)!.StayTime < 50);
        Assert.Equal(0, Hunters());
        SkipTime(120);
        await Pass(5, () => Hunters() == 1);
    }

    [Fact]
    public async Task Players_who_load_for_long_do_not_count_as_hiding()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var target = match.Fighters.First(f => f.Id == person.Id);
        await OnLoop(() =>
        {
            // Remembers the player's place, so that only IsReady can restart the time there.
            ((SurvivalRules)match.Rules).SurvivorOf(target)!.UpdateStay();
            target.IsReady = false;
        });
        SkipTime(200);
        // Bots only fight with full effort, which is 1, if the player hides.
        await Pass(3, () => match.Rules.EffortAgainst(target) < 1);
    }

    [Fact]
    public async Task Bots_do_more_damage_to_players_over_time_and_never_kill_with_one_hit()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(5, () => match.Bots.Count > 0);
        var target = match.Fighters.First(f => f.Id == person.Id);
        var attacker = match.Bots[0].Fighter;
        var other = match.Bots[1].Fighter;
        const int fullDamage = 200;
        async Task<int> AdjustDamage(Fighter from, Fighter to)
        {
            var damage = 0;
            await OnLoop(() => damage = match.Rules.AdjustDamage(from, to, fullDamage, ""));
            return damage;
        }

        // Players and bots do full damage to bots.
        Assert.Equal(fullDamage, await AdjustDamage(target, attacker));
        Assert.Equal(fullDamage, await AdjustDamage(attacker, other));
        var early = await AdjustDamage(attacker, target);
        SkipTime(400);
        // SurvivalRules.ReduceDamage leaves about 16 at first, and 60 now.
        Assert.InRange(early, 1, 25);
        Assert.InRange(await AdjustDamage(attacker, target), 2 * early, Fighter.FullHealth - 1);
    }

    [Fact]
    public async Task Bots_fight_harder_after_each_win_and_less_hard_after_an_early_death()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(5, () => match.Bots.Count > 0);
        var target = match.Fighters.First(f => f.Id == person.Id);
        const int damage = 100;
        (float Effort, int Damage) StrengthAfter(int matches, int rank)
        {
            ((SurvivalRules)match.Rules).SurvivorOf(target)!.FinalRank = rank;
            for (var i = 0; i < matches; i++)
                person.Account.UpdateSurvivalHandicap(new MatchResult(target));

            return (match.Rules.EffortAgainst(target),
                match.Rules.AdjustDamage(match.Bots[0].Fighter, target, damage, ""));
        }

        await OnLoop(() =>
        {
            const int inBetween = 5, early = 12, win = 1;
            var first = StrengthAfter(matches: 3, inBetween);
            var afterWins = StrengthAfter(matches: 3, win);
            Assert.True(afterWins.Effort > first.Effort && afterWins.Damage > first.Damage);
            // Two early deaths make up for three wins.
            var afterEarlyDeaths = StrengthAfter(matches: 2, early);
            Assert.Equal(first.Effort, afterEarlyDeaths.Effort, 0.001f);
        });
    }

    [Fact]
    public async Task Bots_defend_themselves_against_shots_that_only_just_miss()
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(5, () => match.Bots.Count > 0);
        var shooter = match.Fighters.First(f => f.Id == person.Id);
        var near = match.Bots[0].Fighter;
        var far = match.Bots[1].Fighter;
        await OnLoop(() =>
        {
            // The shot goes north, into the sky.
            near.Position = shooter.Position + new Vector3(1, 0, 20);
            far.Position = shooter.Position + new Vector3(5, 0, 20);
            foreach (var bot in (Fighter[])[near, far])
                ((SurvivalRules)match.Rules).SurvivorOf(bot)!.Guns[0].Kind = Server.Catalogue.Knife;
        });
        const int rayCount = 1, layer = 0;
        const ushort nobody = 0;
        const bool isHead = false;
        const string bodyPart = "";
        person.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, person.Id, "KESTREL 7", rayCount, nobody, HitRules.NoDamage,
            isHead, Vector3.UnitZ, Vector3.Zero, Vector3.Zero, bodyPart, layer);
        await person.Match.Receive(NG_GAME_PROTOCOL_FIRE_ACK);
        await OnLoop(() => Assert.Equal((true, false),
            (match.Rules.MayFight(near, shooter), match.Rules.MayFight(far, shooter))));
    }

    [Fact]
    public async Task No_vehicle_is_placed_on_a_pick_up_or_a_spawn_point()
    {
        var (_, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var arena = match.Arena!;
        var carPlaces = new List<Vector3>();
        await OnLoop(() =>
        {
            // The places are chosen at random, so choose them several times.
            for (var i = 0; i < 10; i++)
                carPlaces.AddRange(new Cars(match, arena).All.Select(c => c.Position));
        });
        Assert.DoesNotContain(arena.Items.Concat(arena.Survivors),
            point => carPlaces.Exists(car => Vector3.Distance(car, point.Position) < 4));
    }

    /// <summary>Otherwise, players who know the map would wait there.</summary>
    [Theory]
    [MemberData(nameof(Maps))]
    public async Task The_zone_closes_at_another_place_in_each_match(MAP_INDEX map)
    {
        await Read(map);
        var arena = await Server.Arenas.Get((byte)map);
        var zones = Enumerable.Range(0, 50).Select(seed => new Zone(arena, new Random(seed))).ToList();
        var ends = zones.ConvertAll(zone => zone.FinalCentre);
        var meanDistance = ends.Average(a => ends.Average(b => Vector3.Distance(a, b)));
        Assert.InRange(meanDistance / zones[0].Radius, 0.3, 1);

        foreach (var zone in zones)
        {
            // The last circle has no room for anybody.
            const int lastStep = 480;
            for (var seconds = 0; seconds < lastStep; seconds++)
            {
                var (centre, radius) = (zone.Centre, zone.Radius);
                zone.Advance(seconds);
                Assert.InRange(Vector3.Distance(centre, zone.Centre) + zone.Radius, 0, radius + 0.01f);
            }

            Assert.True(zone.Contains(zone.FinalCentre));
        }
    }

    /// <summary>The only real player dies at once and spectates.</summary>
    [Theory]
    [MemberData(nameof(Maps))]
    public async Task Bots_arm_themselves_and_fight_until_one_is_left(MAP_INDEX map)
    {
        var (watcher, match) = await Start(map);
        watcher.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, watcher.Id, watcher.Id, Fighter.FullHealth, "");
        await watcher.Receive(KX_USER_DEAD_NOTICE);

        var start = Server.Loop.Now;
        while (match.IsRunning)
        {
            Assert.True(Server.Loop.Now < start.AddMinutes(10), "it does not end");
            SkipTime(0.2);
            await OnLoop(() => { });
        }

        var all = match.Players.ToList();
        var armed = all.Count(f => ((SurvivalRules)match.Rules).SurvivorOf(f)!.Guns[0].Kind is not null);
        var kills = all.Sum(f => f.Kills);
        output.WriteLine($"{map}: {(Server.Loop.Now - start).TotalSeconds:0} s, {armed} armed, {kills} kills");
        Assert.Equal(Enumerable.Range(1, PlayerCount), all.Select(f => f.Result!.Rank).Order());
        Assert.InRange(all.Count(f => f.IsAlive), 0, 1);
        const int botCount = PlayerCount - 1;
        Assert.InRange(armed, 10, botCount);
        // Nobody can collect keys by dying at once. The winner gets the most for the place.
        Assert.Equal(0, all.Find(f => f.Id == watcher.Id)!.Result!.Keys);
        Assert.True(all.Find(f => f.Result!.Rank == 1)!.Result!.Keys > 3);
        // The bots kill each other instead of waiting for the zone.
        Assert.InRange(kills, 6, botCount);
    }

    /// <summary>
    /// The client with the lowest id controls the vehicles, and clients don't know which players are bots. So real
    /// players always get lower ids than bots, from LobbyServer.AddPlayer.
    /// </summary>
    [Fact]
    public async Task A_player_simulates_the_vehicles_even_when_joining_last_and_can_run_over_bots()
    {
        // The player joins after a client of the load test, which is known by its address, and after the server's bots.
        var loadTest = await Enter("bot" + Settings.Get("BotMailDomain"));
        await Pass(30, () => Server.Lobbies[0].Players.Any(p => p.IsBot));
        var person = await Enter("neo");
        await Read(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await StopTime();
        await loadTest.Send(KX_SEARCHINSERVER_REQ);
        await person.Send(KX_SEARCHINSERVER_REQ);
        (await person.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort number);
        var room = Server.Lobbies[0].FindPlayer(person.Id)!.Seat!.Room;
        await OnLoop(() => room.Settings.Map = (byte)MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(10, Task.WhenAll(loadTest.LoadMatch(number), person.LoadMatch(number)));
        await person.Receive(KX_GAMESTART_NOTICE);
        var match = room.Match!;
        var cars = ((SurvivalRules)match.Rules).Cars;
        Assert.Equal(PlayerCount, match.Fighters.Count);
        Assert.Equal(person.Id, match.Fighters.Min(f => f.Id));
        Assert.Equal(person.Id, cars.Simulator!.Id);

        await Pass(5, () => match.Bots.Count > 0);
        // The player drives, and a bot is in the way.
        var car = cars.All[0];
        var victim = match.Bots[0].Fighter;
        await OnLoop(() =>
        {
            car.Driver = cars.Simulator;
            victim.Position = car.Position;
        });
        const int damage = 30;
        var pushedTo = car.Position + Vector3.UnitX * 2;
        person.SendToMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, (int)car.Id, victim.Id, damage, pushedTo);
        var notice = await loadTest.Match.Receive(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE);
        // The ids of the car, the driver and the victim.
        notice.Skip(4 + 2 + 2);
        notice.Read(out int left);
        Assert.Equal(Fighter.FullHealth - damage, left);
    }
}
