/*
 * Starts a match against the servers, lets one of them send a message that ends it, and checks
 * what the player sees, which scene follows and what the client still sends. The theory covers
 * endings that wait until the player confirms a text box. The two facts cover a message that must
 * be ignored and a removal that changes the scene without confirmation.
 */
namespace Ironveil.Tests;

/// <summary>The servers end the match for this player only.</summary>
public class ForcedEndTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    const int MatchConnectionLost = 2111;

    /// <summary>
    /// In NG_NETDISCON_ACK, this means that the player is disconnected, and in KX_ENDDATALOADING_ACK that the match
    /// refuses them.
    /// </summary>
    const byte IsOut = 1;

    public static readonly TheoryData<Enum, object[], int, eSceneType> Ends = new()
    {
        { NG_NETDISCON_ACK, [OwnId, IsOut], MatchConnectionLost, eSceneType.Lobby },
        { KX_ENDDATALOADING_ACK, [IsOut], MatchConnectionLost, eSceneType.Lobby },
        { NG_USER_FORCED_DISCONNECT_NOTICE, [], Texts.Disconnected, eSceneType.Title },
        { KX_FORCEDDISCONNECTUSER_ACK, [], Texts.Disconnected, eSceneType.Title },
    };

    [Theory]
    [MemberData(nameof(Ends))]
    public void The_player_is_told_why_and_can_leave(Enum message, object[] fields, int text, eSceneType next)
    {
        SceneObject.Create("errors").Add<SessionErrorChecker>();
        Start();
        // The enum type of the message decides the sender: only values of IngameProtocol come from
        // the match server.
        if (message is IngameProtocol)
            SendFromMatch(message, fields);
        else
            SendFromLobby(message, fields);

        var box = Screens.GetOpen<TextUI>()!;
        Assert.Equal(TLanguageManager.GetText(text), box.text.Value);
        // The scene may only change once the box is confirmed below.
        Assert.False(LoadSceneManager.instance.isChanging);

        box.Onclick_OK();
        Assert.Equal(next, LoadSceneManager.instance.currentScene);
        // This message ends all sending to the match server (InGameReceive.ForcedDisconnectNotice). After the others,
        // the client still tells it that the player leaves.
        if (message is not NG_USER_FORCED_DISCONNECT_NOTICE)
            Assert.Equal([Sent(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, OwnId)],
                Datagrams(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ));

        // The comparison is exact, so a further request, a missing one or another order fails too.
        if (next == eSceneType.Lobby)
            Assert.Equal(["KX_EXITGAME_REQ", "KX_SAVEEQUIPDURATIONINDB_REQ"], Requests().Select(NameOf));

        Assert.Empty(Errors);
    }

    [Fact]
    public void Another_player_s_lost_connection_does_not_matter()
    {
        Start();
        const byte isIn = 0;
        // Each message differs in one field from the one that ends the match: first the player,
        // then the state.
        SendFromMatch(NG_NETDISCON_ACK, OtherId, IsOut);
        SendFromMatch(NG_NETDISCON_ACK, OwnId, isIn);
        Assert.Null(Screens.GetOpen<TextUI>());
    }

    [Fact]
    public void A_player_removed_from_the_room_returns_to_the_lobby_at_once()
    {
        Start();
        SendFromLobby(KX_FORCEDLEAVEROOM_ACK);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, OwnId)],
            Datagrams(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ));
        // The list of players in the room must be emptied as well.
        Assert.Equal((eSceneType.Lobby, 0), (LoadSceneManager.instance.currentScene, Room.room_userdata.Count));
    }
}
