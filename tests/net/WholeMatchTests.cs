namespace Ironveil.Tests;

/// <summary>
/// Whole matches of two real clients and bots, over connections with a round trip of 150 ms, jitter and 5% packet loss.
/// </summary>
public class WholeMatchTests : TwoClientsFixture
{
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
        // They play for a while. Then Nora wins, so that the match ends soon.
        Otto.Begin("fight");
        Play(Nora, "fight 30");
        Nora.Begin("win");
        Finish(Otto);
        Finish(Nora);
        // The last messages may still be on their way.
        Play(1);
        Assert.Empty(Compare(ResultOf(Nora), ResultOf(Otto)));
    }

    /// <summary>What the result is about: scores, kills, deaths and places.</summary>
    static Dictionary<string, string> ResultOf(ClientCopy client)
    {
        string[] topics = ["score", "kills", "deaths", "place"];
        return client.DescribeMatch()
            .Where(entry => topics.Any(entry.Key.Contains))
            .ToDictionary();
    }
}
