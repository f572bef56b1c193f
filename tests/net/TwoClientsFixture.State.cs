using System.Globalization;
using Ironveil.Server;
using Match = Ironveil.Server.Match;

namespace Ironveil.Tests;

// Compares what the clients and the server know about the match.
public abstract partial class TwoClientsFixture
{
    /// <summary>How far positions may differ, in metres.</summary>
    const double Tolerance = 1.5;

    /// <summary>How far the remaining times of buffs may differ, in seconds.</summary>
    const double BuffTolerance = 1;

    /// <summary>How far the clocks may differ, in seconds. The clients correct them from 5 seconds on.</summary>
    const double ClockTolerance = 3;

    /// <summary>
    /// The differences between the clients and the server, one line each. Each side only lists what it knows.
    /// </summary>
    protected List<string> FindDifferences() =>
        Compare(DescribeOnServer(), Nora.DescribeMatch(), Otto.DescribeMatch());

    protected static List<string> Compare(params Dictionary<string, string>[] sides)
    {
        var differences = new List<string>();
        foreach (var name in sides.SelectMany(side => side.Keys).Distinct())
        {
            var values = sides.Select(side => side.GetValueOrDefault(name)).ToList();
            var known = values.OfType<string>().ToList();
            if (!known.TrueForAll(value => IsSame(known[0], value, ToleranceOf(name))))
                differences.Add($"{name}: {string.Join(" | ", values.Select(v => v ?? "-"))}");
        }

        return differences;
    }

    /// <summary>Numbers that are counted, such as kills, must be the same everywhere.</summary>
    static double ToleranceOf(string name) => name switch
    {
        "clock" => ClockTolerance,
        _ when name.EndsWith(" time") => BuffTolerance,
        _ when name.EndsWith(" x") || name.EndsWith(" z") => Tolerance,
        "zone radius" => Tolerance,
        _ => 0,
    };

    static bool IsSame(string a, string b, double tolerance)
    {
        var areNumbers = double.TryParse(a, CultureInfo.InvariantCulture, out var x)
            & double.TryParse(b, CultureInfo.InvariantCulture, out var y);
        return areNumbers ? Math.Abs(x - y) <= tolerance : a == b;
    }

    Dictionary<string, string> DescribeOnServer()
    {
        var state = new Dictionary<string, string>();
        OnServer(match =>
        {
            // The others may still be loading the map.
            if (!match.IsRunning)
                return;

            foreach (var fighter in match.Players.Where(f => f.IsReady))
            {
                Add(fighter.Player.Account.Nick + " hit points", fighter.HitPoints);
                Add(fighter.Player.Account.Nick + " kills", fighter.Kills);
                Add(fighter.Player.Account.Nick + " deaths", fighter.Deaths);
                Add(fighter.Player.Account.Nick + " crouches", fighter.IsCrouched);
                Add(fighter.Player.Account.Nick + " x", fighter.Position?.X);
                Add(fighter.Player.Account.Nick + " z", fighter.Position?.Z);
            }

            Add("clock", match.SecondsLeft);
            if (match.Rules is TeamRules teams)
            {
                foreach (var team in new[] { eTEAMFLAG.BLUETEAM, eTEAMFLAG.REDTEAM })
                    Add($"score of {team}", teams.ScoreOf(team));
            }

            // Between two rounds, the clients of the blue team forget the bomb, and late joiners aren't told about the
            // mission.
            var mission = match.Rules.IsPaused ? null : match.Rules.Objective;
            if (mission is BombObjective bomb)
                Add("bomb site", bomb.PlantedSite + 1 ?? 0);

            if (mission is CaseObjective loot)
                Add("case is carried", loot.Carrier is not null);

            if (match.Rules is SurvivalRules survival)
                Describe(match, survival);
        });
        return state;

        void Add(string name, object? value) =>
            state[name] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

        void Describe(Match match, SurvivalRules survival)
        {
            foreach (var fighter in match.Players)
            {
                Add(fighter.Player.Account.Nick + " items", string.Join(' ', survival.SurvivorOf(fighter)!.Slots));
                Add(fighter.Player.Account.Nick + " potions", survival.SurvivorOf(fighter)!.Potions);
                foreach (var buff in Enum.GetValues<SurvivorItemType>())
                    Add($"{fighter.Player.Account.Nick} {buff} time", survival.SurvivorOf(fighter)!.TimeLeft(buff));
            }

            Add("zone radius", survival.Zone.Radius);
            Add("zone x", survival.Zone.Centre.X);
            Add("zone z", survival.Zone.Centre.Z);
            for (var place = 0; place < match.Arena!.Items.Count; place++)
                Add($"pick-up {place}", survival.Loot.PickUps.FirstOrDefault(p => p.Index == place)?.Kind);

            foreach (var car in survival.Cars.All)
            {
                Add($"vehicle {car.Id} hit points", car.HitPoints);
                Add($"vehicle {car.Id} driver", car.Driver?.Player.Account.Nick);
                Add($"vehicle {car.Id} x", car.Position.X);
                Add($"vehicle {car.Id} z", car.Position.Z);
            }
        }
    }

    /// <summary>The match that both play. Use this only inside <see cref="OnServer"/>.</summary>
    protected virtual Match? CurrentMatch => PlayerOnServer("Nora").Match;

    /// <summary>Runs something on the server's loop, if there is a match.</summary>
    protected void OnServer(Action<Match> action) => Server.Loop.Do(() =>
    {
        if (CurrentMatch is { } match)
            action(match);
    }).GetAwaiter().GetResult();

    /// <summary>Use this only inside <see cref="OnServer"/>.</summary>
    protected Fighter PlayerOnServer(string nick) =>
        Server.FindPlayer(Server.Accounts.FindNick(nick))!.Seat!.Fighter!;
}
