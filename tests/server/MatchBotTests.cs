using System.Net.Sockets;
using System.Numerics;
using Ironveil.Server;
using Xunit.Abstractions;

namespace Ironveil.Tests;

/// <summary>
/// Matches between bots, in accelerated time. The random numbers have a seed, so every run is the same.
/// </summary>
public class MatchBotTests(ITestOutputHelper output) : EngineFixture
{
    /// <summary>The mode with rounds and missions.</summary>
    const EGameModeType Rounds = EGameModeType.MODETYPE_TEAM;

    public static TheoryData<eSceneType> Arenas => [.. Enum.GetValues<MAP_INDEX>()
        .Select(m => MapScenes.Of((byte)m).Scene)
        .Distinct()
        .Where(s => !s.ToString().StartsWith("survivor"))];

    /// <summary>The map of a scene. If there are several, one that has a mission.</summary>
    public static byte MapOf(eSceneType scene) => (byte)Enum.GetValues<MAP_INDEX>()
        .Where(m => MapScenes.Of((byte)m).Scene == scene)
        .MaxBy(m => MapMissions.Of((byte)m));

    [Theory]
    [MemberData(nameof(Arenas))]
    public void Matches_end_on_every_map_no_bot_gets_stuck_and_missions_are_fair(eSceneType scene)
    {
        using var arena = new BotArena(Data, seed: 1);
        var map = MapOf(scene);
        var solo = Watch(arena, arena.Start(EGameModeType.MODETYPE_SINGLE, map, size: 8));
        Assert.Contains(solo.Match.Players, f => f.Kills >= solo.Match.Goal);
        if (MapMissions.Of(map) == eMISSIONMODE.NONE)
            return;

        // Over many matches, neither team wins more than 70 % of the rounds. Attackers complete their mission now and
        // then, so bombs also explode. Grenades rarely kill team mates.
        const int matchCount = 32;
        var redRounds = 0;
        var blueRounds = 0;
        var missions = 0;
        var teamKills = 0;
        for (var i = 0; i < matchCount; i++)
        {
            var match = Watch(arena, arena.Start(Rounds, map, size: 10)).Match;
            redRounds += ((TeamRules)match.Rules).ScoreOf(eTEAMFLAG.REDTEAM);
            blueRounds += ((TeamRules)match.Rules).ScoreOf(eTEAMFLAG.BLUETEAM);
            missions += match.Players.Where(f => f.Team == eTEAMFLAG.REDTEAM).Sum(f => f.Missions);
            teamKills += match.Players.Sum(f => f.TeamKills);
        }

        output.WriteLine($"{scene} {MapMissions.Of(map)}: red {redRounds}, blue {blueRounds}, "
            + $"{missions} by the attackers' mission; {teamKills} team kills; solo {solo.Seconds:F0} s");
        Assert.InRange((float)redRounds / (redRounds + blueRounds), 0.3, 0.7);
        Assert.True(missions > 0);
        Assert.InRange(teamKills, 0, matchCount);
    }

    /// <summary>
    /// Nobody should be shot right after spawning, so there must be no long line of sight between the exits of both
    /// teams.
    /// </summary>
    [Theory]
    [MemberData(nameof(Arenas))]
    public void Nobody_dies_in_the_first_seconds_of_a_round(eSceneType scene)
    {
        using var arena = new BotArena(Data, seed: 6);
        var match = arena.Start(scene == eSceneType.Snipe_ValleySniper ? EGameModeType.MODETYPE_SNIPER : Rounds,
            MapOf(scene), size: 8);
        // The seconds since the round began, and the fewest after which somebody has died in any round.
        var seconds = 0.0;
        var firstDeath = double.MaxValue;
        arena.RunWhile(() =>
        {
            seconds = match.Rules.IsPaused ? 0 : seconds + BotArena.TickLength;
            if (seconds > 0 && match.Players.Any(f => !f.IsAlive))
                firstDeath = Math.Min(firstDeath, seconds);

            return match.Room.Match == match;
        });
        Assert.InRange(firstDeath, 5, 60);
    }

    /// <summary>
    /// Among bots a fight usually decides the round. Here one team stays at its spawn point, and nobody dies. A bomb
    /// explodes when the clock reaches 0, because the clock shows its timer once it is planted.
    /// </summary>
    [Theory]
    [InlineData(eSceneType.Desertcamp, eTEAMFLAG.BLUETEAM, 1)]
    [InlineData(eSceneType.Desertcamp, eTEAMFLAG.REDTEAM, 0)]
    [InlineData(eSceneType.Shanghai, eTEAMFLAG.REDTEAM, 0)]
    [InlineData(eSceneType.Nervegas, eTEAMFLAG.REDTEAM, 0)]
    public void A_team_that_stays_at_its_spawn_point_loses_by_the_bomb_or_the_clock(eSceneType scene,
        eTEAMFLAG idle, int missions)
    {
        using var arena = new BotArena(Data, seed: 5);
        var match = arena.Start(Rounds, MapOf(scene), size: 4);
        var secondsLeft = float.MaxValue;
        arena.RunWhile(() =>
        {
            // The first round is over.
            if (match.Rules.IsPaused)
                return false;

            secondsLeft = match.SecondsLeft;
            foreach (var fighter in match.Fighters.Where(f => f.Position is not null))
            {
                fighter.HitPoints = short.MaxValue;
                if (fighter.Team == idle)
                    fighter.Position = match.Arena!.SpawnPointsOf(idle)[0].Position;
            }

            return true;
        });
        Assert.Equal(1, ((TeamRules)match.Rules).ScoreOf(idle.OtherTeam()));
        Assert.Equal(missions, match.Players.Sum(f => f.Missions));
        Assert.InRange(secondsLeft, 0, 1);
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE)]
    [InlineData(EGameModeType.MODETYPE_TEAMSLAYER)]
    [InlineData(EGameModeType.MODETYPE_EVENT)]
    [InlineData(EGameModeType.MODETYPE_TEAM)]
    [InlineData(EGameModeType.MODETYPE_SNIPER)]
    public void A_usual_match_takes_some_minutes_and_earns_more_than_the_repairs_cost(EGameModeType mode)
    {
        using var arena = new BotArena(Data, seed: 8);
        eSceneType[] scenes = [eSceneType.Desertcamp, eSceneType.ffa_RepairCenter, eSceneType.Nervegas];
        var goal = mode.Info().DefaultCondition;
        // Two matches on each map, because the length varies.
        var matches = scenes.Concat(scenes)
            .Select(s => Watch(arena, arena.Start(mode, MapOf(s), size: 8, goal)))
            .ToList();
        output.WriteLine($"{mode}: {string.Join(", ", matches.Select(m => $"{m.Seconds:F0} s"))}");
        Assert.InRange(matches.Average(m => m.Seconds), 4 * 60, 10 * 60);

        // Rifle and pistol each lose a tenth. The reward is at least twice what it costs to repair both.
        const int gunCount = 2, maxReward = 2000;
        var repair = gunCount * ItemRules.RepairSp(ItemRules.FullDurability * 9 / 10);
        Assert.All(matches.SelectMany(m => m.Match.Players),
            f => Assert.InRange(f.Result!.Earned.Sp, 2 * repair, maxReward));
    }

    [Theory]
    [InlineData(eSceneType.Desertcamp)]
    [InlineData(eSceneType.Shanghai)]
    [InlineData(eSceneType.Nervegas)]
    public void Defenders_hunt_the_last_attacker(eSceneType scene)
    {
        using var arena = new BotArena(Data, seed: 7);
        var match = arena.Start(Rounds, MapOf(scene), size: 4);
        var attackers = match.Players.Where(f => f.Team == eTEAMFLAG.REDTEAM).ToList();
        var last = attackers[0];
        var victim = attackers[1];
        var start = match.Arena!.SpawnPointsOf(eTEAMFLAG.REDTEAM)[0].Position;
        // A defender must come near the last attacker before the round's clock, which counts down, shows 60.
        const float roundLength = 210, latestArrival = 60;
        arena.RunWhile(() =>
        {
            if (!match.IsRunning)
                return true;

            if (victim.IsAlive)
                match.HurtDirectly(victim, victim.HitPoints, cause: "");

            // The last attacker stays at the spawn point and can't be killed.
            last.Position = start;
            last.HitPoints = short.MaxValue;
            return match.SecondsLeft > latestArrival
                && !match.Players.Any(f => f.Team == eTEAMFLAG.BLUETEAM && IsNear(f));
        });
        Assert.InRange(match.SecondsLeft, latestArrival + 0.5f, roundLength);

        bool IsNear(Fighter fighter) => fighter.Position is { } place && Vector3.Distance(place, start) < 20;
    }

    /// <summary>
    /// Only defenders of the other site are left to defuse the bomb. The clock shows its timer, which starts at 45.
    /// </summary>
    [Theory]
    [InlineData(false, 0, 25)]
    [InlineData(true, 25, 40)]
    public void Defenders_leave_the_other_site_at_once_if_a_person_in_their_team_needs_help(bool hasPerson,
        float latest, float earliest)
    {
        using var arena = new BotArena(Data, seed: 9);
        var match = arena.Start(Rounds, MapOf(eSceneType.Desertcamp), size: 12);
        if (hasPerson)
            ReplaceByIdlePerson(match, eTEAMFLAG.BLUETEAM);

        // By this time, the defenders are at their sites.
        const float plantingTime = 180;
        var secondsLeft = 0f;
        arena.RunWhile(() =>
        {
            // The first round is over.
            if (match.Rules.IsPaused)
                return false;

            if (!match.IsRunning || match.Rules.Objective is not BombObjective bomb)
                return true;

            // The attackers stay away, apart from planting the bomb, and can't be killed.
            var attackers = match.Players.Where(f => f.Team == eTEAMFLAG.REDTEAM).ToList();
            foreach (var attacker in attackers)
            {
                attacker.Position = match.Arena!.SpawnPointsOf(eTEAMFLAG.REDTEAM)[0].Position;
                attacker.HitPoints = short.MaxValue;
            }

            secondsLeft = match.SecondsLeft;
            if (bomb.PlantedSite is not null || secondsLeft > plantingTime)
                return true;

            attackers[0].Position = bomb.Sites[0];
            Assert.True(bomb.Plant(attackers[0], site: 0));
            foreach (var bot in match.Bots.Select(b => b.Fighter).Where(f => f.Team == eTEAMFLAG.BLUETEAM))
            {
                var isAtBomb = Vector3.Distance(bot.Position!.Value, bomb.Sites[0])
                    < Vector3.Distance(bot.Position!.Value, bomb.Sites[1]);
                if (isAtBomb)
                    match.HurtDirectly(bot, bot.HitPoints, cause: "");
            }

            return true;
        });
        Assert.Equal(1, ((TeamRules)match.Rules).ScoreOf(eTEAMFLAG.BLUETEAM));
        Assert.InRange(secondsLeft, latest, earliest);
    }

    /// <summary>Replaces a bot by a person who stands still. Call this before the match has started.</summary>
    static void ReplaceByIdlePerson(Match match, eTEAMFLAG team) => match.Loop.Do(() =>
    {
        var server = match.Server.Server;
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        var person = new Player(new Link(socket, server.Loop)) { Account = server.Accounts.FindOrCreate("neo") };
        server.Lobbies[0].AddPlayer(person);
        match.Room.Channel.Enter(person);
        match.Room.Leave(match.Room.Seats.First(s => s.Team == team).Player);
        match.Room.Enter(person);
        match.Add(person.Seat!);
        person.Seat!.Fighter!.Join();
    }).Wait();

    [Fact]
    public void Bots_fight_while_moving_crouch_climb_throw_and_differ()
    {
        using var arena = new BotArena(Data, seed: 2);
        var seen = Watch(arena,
            arena.Start(EGameModeType.MODETYPE_TEAMSLAYER, MapOf(eSceneType.toytower), size: 12,
                goal: 200));
        output.WriteLine($"{seen.Seconds:F0} s, shots {seen.Shots} moving {seen.MovingShots}, "
            + $"crouched {seen.CrouchedTicks}, high {seen.Highest}, {string.Join(',', seen.Thrown)}");
        // At least half of all shots, but not all, are fired while moving.
        Assert.InRange(seen.MovingShots, seen.Shots / 2, seen.Shots - 1);
        Assert.True(seen is { CrouchedTicks: > 0, Highest: > 2 });
        Assert.Contains(GrenadeRules.Frag, seen.Thrown);
        var levels = seen.Match.Bots.Select(b => b.Skill.Level).ToList();
        Assert.True(levels.Max() - levels.Min() > 0.3);
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_EVENT, eSceneType.toytower, "Grenade")]
    [InlineData(EGameModeType.MODETYPE_SNIPER, eSceneType.Snipe_ValleySniper, "HERON")]
    public void Bots_only_use_the_weapons_of_the_mode(EGameModeType mode, eSceneType scene, string allowed)
    {
        using var arena = new BotArena(Data, seed: 3);
        var seen = Watch(arena, arena.Start(mode, MapOf(scene), size: 8));
        var weapons = seen.Match.Players.SelectMany(f => f.KillsWith.Keys).ToList();
        var kills = seen.Match.Players.Sum(f => f.Kills);
        output.WriteLine($"{mode} {seen.Seconds:F0} s, {kills} kills");
        Assert.NotEmpty(weapons);
        Assert.All(weapons, weapon => Assert.Contains(allowed, weapon));
        // Bots rarely kill themselves.
        Assert.InRange(seen.Match.Players.Sum(f => f.Suicides), 0, kills / 6);
    }

    [Fact]
    public void Bots_do_not_fire_at_enemies_hidden_by_smoke()
    {
        using var arena = new BotArena(Data, seed: 4);
        var match = arena.Start(EGameModeType.MODETYPE_SINGLE, MapOf(eSceneType.ffa_warehouse), size: 2);
        var hidden = match.Fighters[0];
        var enemy = match.Fighters[1];

        // Smoke surrounds one bot again and again, until the enemy could have seen it for many ticks without smoke.
        const int wantedTicks = 200, ticksBetweenSmokes = 3;
        var toEyes = Vector3.UnitY * 1.5f;
        var ticks = 0;
        var ticksInView = 0;
        arena.RunWhile(() =>
        {
            if (hidden.Position is not { } place || enemy.Position is not { } enemyPlace)
                return true;

            if (ticks++ % ticksBetweenSmokes == 0)
                match.Grenades.Blast(hidden, Grenade.Type.Smoke, [], GrenadeRules.Smoke, "Smoke", place);

            if (match.Arena!.Solids!.IsClear(enemyPlace + toEyes, place + toEyes))
                ticksInView++;

            return ticksInView < wantedTicks && match.IsRunning;
        });
        Assert.Equal(wantedTicks, ticksInView);
        Assert.Equal(default, enemy.LastShot);

        // The enemy fires once the smoke has cleared.
        arena.RunWhile(() => enemy.LastShot == default && match.IsRunning);
        Assert.NotEqual(default, enemy.LastShot);
    }

    /// <summary>Plays a match to its end, and checks that nobody gets stuck.</summary>
    static MatchRecord Watch(BotArena arena, Match match)
    {
        const double longestMatch = 3000, longestStay = 25, longestWish = 5;
        // A bot that moves no farther than this counts as staying.
        const float spotSize = 1;
        var seen = new MatchRecord(match);
        var stays = new Dictionary<Bot, Stay>();
        arena.RunWhile(() =>
        {
            seen.Seconds += BotArena.TickLength;
            Assert.True(seen.Seconds < longestMatch, "it does not end");
            seen.Thrown.UnionWith(match.Grenades.Flying.Select(f => f.Name));
            foreach (var bot in match.Bots)
            {
                var body = bot.Fighter;
                var place = body.Position!.Value;
                if (!stays.TryGetValue(bot, out var stay) || !body.IsAlive
                    || Vector3.Distance(place, stay.Spot) > spotSize)
                {
                    stay = new Stay(place, Since: seen.Seconds, WantsToWalkFor: 0, stay.LastPlace);
                }

                stay.WantsToWalkFor = bot.WantsToWalk ? stay.WantsToWalkFor + BotArena.TickLength : 0;
                Assert.True(stay.WantsToWalkFor < longestWish && seen.Seconds - stay.Since < longestStay,
                    $"{match.Mode}: somebody stays at {place}");
                // Nobody walks through the object that marks a bomb site.
                const float siteSize = 0.7f;
                if (match.Rules.Objective is BombObjective bomb)
                    Assert.DoesNotContain(bomb.Sites, area => Vector3.Distance(area, place) < siteSize);

                if (body.LastShot == match.Loop.Time)
                {
                    seen.Shots++;
                    if (place != stay.LastPlace)
                        seen.MovingShots++;
                }

                if (body.IsCrouched)
                    seen.CrouchedTicks++;

                seen.Highest = Math.Max(seen.Highest, place.Y);
                stays[bot] = stay with { LastPlace = place };
            }

            return match.Room.Match == match;
        });
        return seen;
    }

    /// <summary>
    /// The spot where a bot stays and since when, for how many seconds it has wanted to walk, and where it was a tick
    /// ago.
    /// </summary>
    record struct Stay(Vector3 Spot, double Since, double WantsToWalkFor, Vector3 LastPlace);

    /// <summary>What the bots did in a match.</summary>
    sealed class MatchRecord(Match match)
    {
        /// <summary>The names of the grenades that were thrown.</summary>
        public readonly HashSet<string> Thrown = [];

        public double Seconds;

        /// <summary>All shots, and those that were fired while moving.</summary>
        public int Shots, MovingShots;

        /// <summary>In how many ticks a bot was crouched, added up for all bots.</summary>
        public int CrouchedTicks;

        /// <summary>The greatest height at which a bot stood.</summary>
        public float Highest;

        public Match Match => match;
    }
}
