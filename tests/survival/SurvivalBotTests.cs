using System.Numerics;
using Ironveil.Server;
using Xunit.Abstractions;

namespace Ironveil.Tests;

public class SurvivalBotTests : ServerFixture
{
    readonly ITestOutputHelper output;

    public SurvivalBotTests(ITestOutputHelper output) => (this.output, BotCount) = (output, 12);

    public static TheoryData<MAP_INDEX> Maps => [.. RoomRules.SurvivalMaps];

    async Task Read(MAP_INDEX map)
    {
        Task reading = Task.CompletedTask;
        await OnLoop(() => reading = Server.Arenas.Get((byte)map));
        await reading;
    }

    async Task<(Guest, Match)> Start(MAP_INDEX map)
    {
        var person = await Enter("neo");
        await Read(map);
        await person.Send(KX_SEARCHINSERVER_REQ);
        (await person.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort number);
        var room = Server.Lobbies[0].FindPlayer(person.Id)!.Seat!.Room;
        await OnLoop(() => room.Settings.Map = (byte)map);
        await Pass(10, person.LoadMatch(number));
        await person.Receive(KX_GAMESTART_NOTICE);
        return (person, room.Match!);
    }

    /// <param name="seconds">The time since the start of the match.</param>
    /// <param name="isArmed">Whether the player has a weapon.</param>
    /// <param name="metres">The distance of the nearest bot.</param>
    /// <param name="attackers">The expected number of bots that may attack.</param>
    /// <param name="fallen">The number of bots that the player has killed before.</param>
    [Theory]
    [InlineData(30, true, 5, 0)]
    [InlineData(50, true, 5, 1)]
    [InlineData(50, true, 30, 0)]
    [InlineData(50, false, 5, 0)]
    [InlineData(200, false, 30, 1)]
    [InlineData(50, true, 5, 0, 4)]
    public async Task Only_the_nearest_bot_attacks_a_player_unprovoked(int seconds, bool isArmed, float metres,
        int attackers, int fallen = 0)
    {
        var (person, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var rules = (SurvivalRules)match.Rules;
        await Pass(5, () => match.Bots.Count > 0);
        SkipTime(match.SecondsLeft - (SurvivalRules.SafeTime - seconds));
        var found = -1;
        await OnLoop(() =>
        {
            var target = match.Fighters.First(f => f.Id == person.Id);
            var weapon = Server.Catalogue.Knife;
            rules.SurvivorOf(target)!.Guns[0].Kind = isArmed ? weapon : null;
            foreach (var bot in match.Bots.Take(fallen).ToList())
                match.Hurt(target, bot.Fighter.Id, Fighter.FullHealth, "");

            var others = match.Bots.Select(s => s.Fighter).Where(f => f.IsAlive).ToList();
            foreach (var (i, other) in others.Index())
            {
                other.Position = target.Position + Vector3.UnitX * (metres + i * 0.1f);
                rules.SurvivorOf(other)!.Guns[0].Kind = weapon;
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
        await OnLoop(() =>
        {
            var arena = match.Arena!;
            var place = arena.Ground!.Points.First(p => Vector3.Distance(p, target.Position!.Value) is > 8 and < 12
                && arena.Solids!.IsClear(p + Vector3.UnitY * 1.5f, target.Position.Value + Vector3.UnitY * 1.5f));
            var away = place - target.Position!.Value;
            bot.Position = place;
            bot.Yaw = Angles.Degrees(MathF.Atan2(away.X, away.Z));
            ((SurvivalRules)match.Rules).SurvivorOf(bot)!.Guns[0].Kind =
                Server.Catalogue.Weapons.First(w => w.Name == "HERON 50");
        });
        await Pass(3, () =>
        {
            var way = target.Position!.Value - bot.Position!.Value;
            return MathF.Abs(Angles.Difference(bot.Yaw, Angles.Degrees(MathF.Atan2(way.X, way.Z)))) < 5;
        });
        Assert.Equal(Fighter.FullHealth, target.HitPoints);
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
            target.Position = rules.Zone.FinalCentre;
            foreach (var bot in match.Bots)
                rules.SurvivorOf(bot.Fighter)!.Guns[0].Kind = Server.Catalogue.Weapons.First();
        });
        int Hunters() => match.Bots.Count(bot =>
            rules.TaskOf(bot.Fighter)?.Position == target.Position && rules.MayFight(bot.Fighter, target));
        // The player was moved, so the time at the new place has only just begun.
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
            ((SurvivalRules)match.Rules).SurvivorOf(target)!.UpdateStay();
            target.IsReady = false;
        });
        SkipTime(200);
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
        async Task<int> AdjustDamage(Fighter from, Fighter to)
        {
            var damage = 0;
            await OnLoop(() => damage = match.Rules.AdjustDamage(from, to, 200, ""));
            return damage;
        }

        Assert.Equal((200, 200), (await AdjustDamage(target, attacker), await AdjustDamage(attacker, other)));
        var early = await AdjustDamage(attacker, target);
        SkipTime(400);
        Assert.InRange(early, 1, 25);
        Assert.InRange(await AdjustDamage(attacker, target), 2 * early, Fighter.FullHealth - 1);
    }

    [Fact]
    public async Task No_vehicle_is_placed_on_a_pick_up_or_a_spawn_point()
    {
        var (_, match) = await Start(MAP_INDEX.MAP_SURVIVAL_DESERT);
        var arena = match.Arena!;
        var places = new List<Vector3>();
        await OnLoop(() =>
            places.AddRange(Enumerable.Range(0, 10)
                .SelectMany(_ => new Cars(match, arena).All)
                .Select(c => c.Position)));
        Assert.DoesNotContain(arena.Items.Concat(arena.Survivors),
            p => places.Exists(car => Vector3.Distance(car, p.Position) < 4));
    }

    /// <summary>The only real player dies at once and spectates.</summary>
    [Theory]
    [MemberData(nameof(Maps))]
    public async Task Bots_arm_themselves_and_fight_until_one_is_left(MAP_INDEX map)
    {
        var (watcher, match) = await Start(map);
        watcher.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, watcher.Id, watcher.Id, 100, "");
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
        Assert.Equal(Enumerable.Range(1, 16), all.Select(f => f.Result!.Rank).Order());
        Assert.InRange(all.Count(f => f.IsAlive), 0, 1);
        Assert.InRange(armed, 10, 15);
        // The bots kill each other instead of waiting for the zone.
        Assert.InRange(kills, 6, 15);
    }

    /// <summary>
    /// The client with the lowest id controls the vehicles, and clients don't know which players are bots.
    /// </summary>
    [Fact]
    public async Task A_player_simulates_the_vehicles_even_when_joining_last_and_can_run_over_bots()
    {
        var bot = await Enter("bot" + Settings.Get("BotMailDomain"));
        await Pass(30, () => Server.Lobbies[0].Players.Any(p => p.IsBot));
        var person = await Enter("neo");
        await Read(MAP_INDEX.MAP_SURVIVAL_DESERT);
        await bot.Send(KX_SEARCHINSERVER_REQ);
        await person.Send(KX_SEARCHINSERVER_REQ);
        (await person.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort number);
        var room = Server.Lobbies[0].FindPlayer(person.Id)!.Seat!.Room;
        await OnLoop(() => room.Settings.Map = (byte)MAP_INDEX.MAP_SURVIVAL_DESERT);
        await Pass(10, Task.WhenAll(bot.LoadMatch(number), person.LoadMatch(number)));
        await person.Receive(KX_GAMESTART_NOTICE);
        var match = room.Match!;
        var cars = ((SurvivalRules)match.Rules).Cars;
        Assert.Equal((16, person.Id), (match.Fighters.Count, match.Fighters.Min(f => f.Id)));
        Assert.Equal(person.Id, cars.Simulator!.Id);

        await Pass(5, () => match.Bots.Count > 0);
        var (car, victim) = (cars.All[0], match.Bots[0].Fighter);
        await OnLoop(() => (car.Driver, victim.Position) = (cars.Simulator, car.Position));
        var push = car.Position + Vector3.UnitX * 2;
        person.SendToMatch(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, (int)car.Id, victim.Id, 30, push);
        var news = await bot.Match.Receive(NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE);
        // The ids of the car, its driver and the victim.
        news.ReadText(8);
        news.Read(out int left);
        Assert.Equal(70, left);
    }
}
