using Ironveil.Server;
using Match = Ironveil.Server.Match;

namespace Ironveil.Tests;

/// <summary>
/// Whole matches of two real clients and bots, over connections with a round trip of 150 ms, jitter and 5% packet loss.
/// To play each match to its own end, which takes minutes: <c>KX_WholeMatches=1 ./test --filter WholeMatch</c>.
/// </summary>
public class WholeMatchTests : TwoClientsFixture
{
    static readonly bool IsLong = Environment.GetEnvironmentVariable("KX_WholeMatches") == "1";

    public WholeMatchTests() : base(computerPlayers: 14)
    {
        foreach (var network in new[] { NorasNetwork, OttosNetwork })
        {
            network.RoundTrip = 0.15;
            network.Jitter = 0.02;
            network.LostShare = 0.05;
        }
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE, MAP_INDEX.MAP_REPAIRCENTER)]
    [InlineData(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_REPAIRCENTER)]
    [InlineData(EGameModeType.MODETYPE_CLAN, MAP_INDEX.MAP_DESERTCAMP)]
    [InlineData(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_WAREHOUSE)]
    [InlineData(EGameModeType.MODETYPE_SNIPER, MAP_INDEX.MAP_SNIPER_VALLEY)]
    [InlineData(EGameModeType.MODETYPE_EVENT, MAP_INDEX.MAP_TOY)]
    [InlineData(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT)]
    public void Both_players_see_the_same_result(EGameModeType mode, MAP_INDEX map)
    {
        StartMatch(mode, map, mode.Info().WinConditions[0]);
        Match match = null!;
        OnServer(m => match = m);
        Otto.Begin("fight");
        if (IsLong)
        {
            Play(Nora, "fight");
        }
        else
        {
            // They play for a while. Then Nora wins, so that the match ends soon.
            Play(Nora, "fight 30");
            Nora.Begin("win");
        }

        Finish(Otto);
        Finish(Nora);
        // The last messages may still be on their way.
        Play(2);
        var (nora, otto) = (Nora.DescribeResult(), Otto.DescribeResult());
        Assert.NotEmpty(nora);
        Assert.NotEmpty(otto);
        var differences = Compare(DescribeResult(match), nora, otto);
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>The result as the server has counted it, and the rewards that it has paid.</summary>
    Dictionary<string, string> DescribeResult(Match match)
    {
        var state = new Dictionary<string, string>();
        Server.Loop.Do(Describe).GetAwaiter().GetResult();
        return state;

        void Describe()
        {
            foreach (var fighter in match.Players)
            {
                var name = fighter.Player.Account.Nick;
                state[name + " kills"] = $"{fighter.Kills}";
                state[name + " deaths"] = $"{fighter.Deaths}";
                if (match.Rules is SurvivalRules)
                    state[name + " place"] = $"{match.Rules.RankOf(fighter)}";

                if (fighter.Result is not { Paid: { } paid } result)
                    continue;

                if (match.Mode.HasTeams())
                    state[name + " outcome"] = $"{result.Outcome}";

                state[name + " points"] = $"{paid.Points}";
                state[name + " SP"] = $"{paid.Sp}";
            }
        }
    }
}
