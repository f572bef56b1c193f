namespace Ironveil.Tests;

/// <summary>The servers end the match for the player alone.</summary>
public class ForcedEndTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    public static readonly TheoryData<ushort, object[], int, eSceneType> Ends = new()
    {
        { 901, [OwnId, (byte)1], 2111, eSceneType.Lobby },
        { 623, [(byte)1], 2111, eSceneType.Lobby },
        { 902, [], 2023, eSceneType.Title },
        { 77, [], 2023, eSceneType.Title },
    };

    [Theory]
    [MemberData(nameof(Ends))]
    public void The_player_reads_why_and_gets_out(ushort message, object[] fields, int text, eSceneType next)
    {
        SceneObject.Create("errors").Add<SessionErrorChecker>();
        Start();
        if (message > 900)
            Say(message, fields);
        else
            Tell(message, fields);

        var box = Screens.GetOpen<TextUI>()!;
        Assert.Equal(TLanguageManager.GetText(text), box.text.Value);
        Assert.False(LoadSceneManager.instance.isChanging);

        box.Onclick_OK();
        Assert.Equal(next, LoadSceneManager.instance.currentScene);
        // Whom the match server has dropped has nobody to take leave of.
        if (message != 902)
            Assert.Equal([Sent(709, OwnId)], Datagrams(709));

        if (next == eSceneType.Lobby)
            Assert.Equal(["326", "336"], Requests().Select(r => r.Split(' ')[0]));

        Assert.Empty(Errors);
    }

    [Fact]
    public void Somebody_elses_lost_link_is_not_the_own()
    {
        Start();
        Say(901, OtherId, (byte)1);
        Say(901, OwnId, (byte)0);
        Assert.Null(Screens.GetOpen<TextUI>());
    }

    [Fact]
    public void Who_is_put_out_of_the_room_is_back_in_the_lobby_at_once()
    {
        Start();
        Tell(331);
        Assert.Equal([Sent(709, OwnId)], Datagrams(709));
        Assert.Equal((eSceneType.Lobby, 0), (LoadSceneManager.instance.currentScene, Room.room_userdata.Count));
    }
}
