namespace Ironveil.Tests;

/// <summary>
/// A player leaves a match, and the message about it is lost. The others must not see them any longer, but the bot that
/// takes the place.
/// </summary>
public class LeaverTests() : TwoClientsFixture(computerPlayers: 8)
{
    [Theory]
    [InlineData(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ)]
    [InlineData(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK)]
    public void A_player_who_leaves_disappears_even_if_the_message_is_lost(IngameProtocol message)
    {
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 200);
        Assert.Contains("Nora kills", Otto.DescribeMatch());
        var playerCount = CountPlayers();
        var network = message == NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ ? NorasNetwork : OttosNetwork;
        network.Disturb(Mishap.Lost, message);
        Play(Nora, "call OptionUI.ExitMatch");
        Play(5);
        Assert.False(network.HasMoreToDisturb);
        Assert.DoesNotContain("Nora kills", Otto.DescribeMatch());
        Assert.Equal(playerCount, CountPlayers());

        int CountPlayers() => Otto.DescribeMatch().Keys.Count(name => name.EndsWith(" kills"));
    }
}
