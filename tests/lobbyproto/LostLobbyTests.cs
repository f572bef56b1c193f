namespace Ironveil.Tests;

/// <summary>The game server disappears while the player is sending nothing.</summary>
public class LostLobbyTests : LobbyFixture
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lost_connection_is_reported_at_once_and_only_once(bool isReset)
    {
        // The busy popup of a request that gets no answer.
        Wait();
        Server.HangUp(isReset);
        PlayUntil(() => SessionErrorChecker.isRecvError);
        // Longer than the timeout of the busy popup. If it were still open, it would show another message.
        Host.Run(15);
        AssertMessage(Texts.Notice, Texts.ConnectionLost);
    }

    [Fact]
    public void A_server_that_ignores_a_request_is_only_given_up_if_it_answers_nothing_else_either()
    {
        const int serial = 1, cash = 500;
        GameNet.TCP!.Send(KX_SELLITEM_REQ, p => p.Write(serial));
        Requests();
        Host.Run(16);
        Assert.Equal(["KX_CHECKBALANCE_REQ"], Requests());
        SendFromLobby(KX_CHECKBALANCE_ACK, cash);
        Host.Run(29);
        AssertNoMessage();
        Host.Run(2);
        AssertMessage(Texts.Notice, Texts.ConnectionLost);
    }

    [Fact]
    public void The_server_s_last_message_is_not_covered_and_returns_until_it_is_confirmed()
    {
        // The player sees this message, and not the one about the lost connection.
        Server.SendEmpty(KX_FORCEDDISCONNECTUSER_ACK);
        Server.HangUp(isReset: false);
        PlayUntil(() => UIManager.instance.IsOpen<TextUI>());
        Host.Run(1);
        const int signedInElsewhere = 2022;
        AssertMessage(Texts.Notice, signedInElsewhere);

        // AssertMessage has closed the box without pressing its button, so the player has not confirmed the message.
        // SessionErrorChecker shows it again as soon as no other message is open.
        UIManager.instance.OpenTextUI(Texts.Notice, Texts.TryAgain);
        UIManager.instance.GetOpen<TextUI>()!.Onclick_OK();
        Host.Run(0.1);
        AssertMessage(Texts.Notice, signedInElsewhere);
    }
}
