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

    /// <summary>The map that uses a scene. If there are several, one with a mission.</summary>
    static byte MapOf(eSceneType scene) => (byte)Enum.GetValues<MAP_INDEX>()
        .Where(m => MapScenes.Of((byte)m).Scene == scene)
        .MaxBy(m => MapMissions.Of((byte)m));

    [Theory]
    [MemberData(nameof(Arenas))]
    public void Matches_end_on_every_map_no_bot_gets_stuck_and_missions_are_fair(eSceneType scene)
    {
        using var arena = new BotArena(Data, seed: 1);
        var map = MapOf(scene);
        var solo = Watch(arena, arena.Start(EGameModeType.MODETYPE_SINGLE, map, 8));
        Assert.Contains(solo.Match.Players, f => f.Kills >= solo.Match.Goal);
        if (MapMissions.Of(map) == eMISSIONMODE.NONE)
            return;

        var red = 0;
        var blue = 0;
        var missions = 0;
        for (var matches = 0; matches < 16; matches++)
        {
            var match = Watch(arena, arena.Start(Rounds, map, 10)).Match;
            red += ((TeamRules)match.Rules).ScoreOf(eTEAMFLAG.REDTEAM);
            blue += ((TeamRules)match.Rules).ScoreOf(eTEAMFLAG.BLUETEAM);
            missions += match.Players.Sum(f => f.Missions);
        }

        output.WriteLine($"{scene} {MapMissions.Of(map)}: red {red}, blue {blue}, {missions} by the mission; solo {solo.Seconds:F0} s");
        Assert.InRange((float)red / (red + blue), 0.3, 0.7);
        Assert.True(missions > 0);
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
            MapOf(scene), 8);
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
        var match = arena.Start(Rounds, MapOf(scene), 4);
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
        Assert.Equal((1, missions),
            (((TeamRules)match.Rules).ScoreOf(idle.OtherTeam()), match.Players.Sum(f => f.Missions)));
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
        var goal = WinConditions.Default(mode);
        var matches = scenes.Select(s => Watch(arena, arena.Start(mode, MapOf(s), 8, goal)))
            .ToList();
        output.WriteLine($"{mode}: {string.Join(", ", matches.Select(m => $"{m.Seconds:F0} s"))}");
        Assert.InRange(matches.Average(m => m.Seconds), 4 * 60, 8 * 60);

        // Rifle and pistol each lose a tenth.
        var repair = 2 * ItemRules.RepairSp(ItemRules.FullDurability * 9 / 10);
        Assert.All(matches.SelectMany(m => m.Match.Players),
            f => Assert.InRange(f.Result!.Earned.Sp, 2 * repair, 2000));
    }

    [Theory]
    [InlineData(eSceneType.Desertcamp)]
    [InlineData(eSceneType.Shanghai)]
    [InlineData(eSceneType.Nervegas)]
    public void Defenders_hunt_the_last_attacker(eSceneType scene)
    {
        using var arena = new BotArena(Data, seed: 7);
        var match = arena.Start(Rounds, MapOf(scene), 4);
        var attackers = match.Players.Where(f => f.Team == eTEAMFLAG.REDTEAM).ToList();
        var start = match.Arena!.SpawnPointsOf(eTEAMFLAG.REDTEAM)[0].Position;
        arena.RunWhile(() =>
        {
            if (!match.IsRunning)
                return true;

            if (attackers[1].IsAlive)
                match.HurtDirectly(attackers[1], attackers[1].HitPoints, "");

            // The last attacker stays at the spawn point and can't be killed.
            attackers[0].Position = start;
            attackers[0].HitPoints = short.MaxValue;
            return match.SecondsLeft > 60 && !match.Players.Any(f => f.Team == eTEAMFLAG.BLUETEAM && IsNear(f));
        });
        // A defender came close before the last minute of the round.
        Assert.InRange(match.SecondsLeft, 60.5f, 210);

        bool IsNear(Fighter fighter) => fighter.Position is { } place && Vector3.Distance(place, start) < 20;
    }

    [Fact]
    public void Bots_fight_while_moving_crouch_climb_throw_and_differ()
    {
        using var arena = new BotArena(Data, seed: 2);
        var seen = Watch(arena,
            arena.Start(EGameModeType.MODETYPE_TEAMSLAYER, MapOf(eSceneType.toytower), 12, goal: 200));
        output.WriteLine($"{seen.Seconds:F0} s, shots {seen.Shots} moving {seen.MovingShots}, crouched {seen.Crouched}, high {seen.Highest}, {string.Join(',', seen.Thrown)}");
        Assert.InRange(seen.MovingShots, seen.Shots / 2, seen.Shots - 1);
        Assert.True(seen is { Crouched: > 0, Highest: > 2 });
        Assert.Contains(GrenadeRules.Frag, seen.Thrown);
        Assert.True(seen.Match.Bots.Max(s => s.Skill.Level) - seen.Match.Bots.Min(s => s.Skill.Level) > 0.3);
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_EVENT, eSceneType.toytower, "Grenade")]
    [InlineData(EGameModeType.MODETYPE_SNIPER, eSceneType.Snipe_ValleySniper, "HERON")]
    public void Bots_only_use_the_weapons_of_the_mode(EGameModeType mode, eSceneType scene, string allowed)
    {
        using var arena = new BotArena(Data, seed: 3);
        var seen = Watch(arena, arena.Start(mode, MapOf(scene), 8));
        var weapons = seen.Match.Players.SelectMany(f => f.KillsWith.Keys).ToList();
        output.WriteLine($"{mode} {seen.Seconds:F0} s, {seen.Match.Players.Sum(f => f.Kills)} kills");
        Assert.NotEmpty(weapons);
        Assert.All(weapons, weapon => Assert.Contains(allowed, weapon));
        Assert.InRange(seen.Match.Players.Sum(f => f.Suicides), 0, seen.Match.Players.Sum(f => f.Kills) / 6);
    }

    [Fact]
    public void Bots_do_not_fire_at_enemies_hidden_by_smoke()
    {
        using var arena = new BotArena(Data, seed: 4);
        var match = arena.Start(EGameModeType.MODETYPE_SINGLE, MapOf(eSceneType.ffa_warehouse), 2);
        var hidden = match.Fighters[0];
        var other = match.Fighters[1];
        const int wantedTicks = 200;
        var ticks = 0;
        var ticksInView = 0;
        arena.RunWhile(() =>
        {
            if (hidden.Position is not { } place || other.Position is not { } from)
                return true;

            if (ticks++ % 3 == 0)
                match.Grenades.Blast(hidden, Grenade.Type.Smoke, [], GrenadeRules.Smoke, "Smoke", place);

            var toEyes = Vector3.UnitY * 1.5f;
            ticksInView += match.Arena!.Solids!.IsClear(from + toEyes, place + toEyes) ? 1 : 0;
            return ticksInView < wantedTicks && match.IsRunning;
        });
        Assert.Equal((wantedTicks, default), (ticksInView, other.LastShot));

        // The smoke clears.
        arena.RunWhile(() => other.LastShot == default && match.IsRunning);
        Assert.NotEqual(default, other.LastShot);
    }

    /// <summary>Plays a match to its end, and checks that nobody gets stuck.</summary>
    static MatchRecord Watch(BotArena arena, Match match)
    {
        var seen = new MatchRecord(match);
        // Where each bot stays, since when, for how many seconds it has wanted to walk, and where it was a tick ago.
        var stays = new Dictionary<Bot, (Vector3 Spot, double Since, double Wanting, Vector3 Last)>();
        arena.RunWhile(() =>
        {
            seen.Seconds += BotArena.TickLength;
            Assert.True(seen.Seconds < 3000, "it does not end");
            seen.Thrown.UnionWith(match.Grenades.Flying.Select(f => f.Name));
            foreach (var bot in match.Bots)
            {
                var body = bot.Fighter;
                var place = body.Position!.Value;
                if (!stays.TryGetValue(bot, out var stay) || !body.IsAlive || Vector3.Distance(place, stay.Spot) > 1)
                    stay = (place, seen.Seconds, 0, stay.Last);

                const double longestBlock = 5, longestStay = 25;
                stay.Wanting = bot.WantsToWalk ? stay.Wanting + BotArena.TickLength : 0;
                Assert.True(stay.Wanting < longestBlock && seen.Seconds - stay.Since < longestStay,
                    $"{match.Mode}: somebody stays at {place}");

                // Nobody walks through the object that marks a bomb site.
                const float markerRadius = 0.7f;
                if (match.Rules.Objective is BombObjective bomb)
                    Assert.DoesNotContain(bomb.Sites, site => Vector3.Distance(site, place) < markerRadius);

                if (body.LastShot == match.Loop.Time)
                {
                    seen.Shots++;
                    seen.MovingShots += place != stay.Last ? 1 : 0;
                }

                seen.Crouched += body.IsCrouched ? 1 : 0;
                seen.Highest = Math.Max(seen.Highest, place.Y);
                stays[bot] = stay with { Last = place };
            }

            return match.Room.Match == match;
        });
        return seen;
    }

    /// <summary>What the bots did in a match. Crouched counts the ticks of all bots.</summary>
    sealed class MatchRecord(Match match)
    {
        public readonly HashSet<string> Thrown = [];
        public double Seconds;
        public int Shots, MovingShots, Crouched;
        public float Highest;

        public Match Match => match;
    }
}
