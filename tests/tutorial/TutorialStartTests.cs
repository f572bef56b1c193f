/*
 * Plays the server's part by hand: after the instructor is dismissed, either the room is refused,
 * or the room is granted and then the start of the match is refused. Both ways must end without a
 * waiting state and with the instructor back.
 */
namespace Ironveil.Tests;

/// <summary>The way from the instructor in the lobby into the tutorial's match.</summary>
public class TutorialStartTests : LobbyFixture
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void If_the_server_refuses_the_match_the_instructor_returns(bool isRoomRefused)
    {
        Tutorial.Instance.tutorial_Type = Tutorial_Type.Ingame;
        UIManager.instance.Open<Lobby_MainUI>();
        var pages = UIManager.instance.GetOpen<Tutorial_Manager>()!;
        // The second try begins with what the first refusal left behind, so it proves that the
        // instructor is shown again and can be dismissed again.
        for (var tries = 0; tries < 2; tries++)
        {
            Assert.True(pages.Instructor_Img.IsShown);
            Requests();
            pages.InstructorOff();
            Assert.Equal(["KX_ROOMLIST_REQ"], Requests());
            SendFromLobby(KX_ROOMLIST_ACK, (ushort)0);
            if (isRoomRefused)
                RefuseRoom();
            else
                RefuseStart();

            Assert.False(IsWaiting);
        }
    }

    void RefuseRoom()
    {
        const byte refused = 1;
        const ushort noRoom = 0;
        SendFromLobby(KX_CREATEROOM_ACK, refused, noRoom);
    }

    void RefuseStart()
    {
        const byte done = 0, members = 0, mode = (byte)EGameModeType.MODETYPE_TUTORIAL, condition = 0, serverError = 2;
        const ushort room = 9;
        const bool isOn = true, isAccepted = false;
        SendFromLobby(KX_CREATEROOM_ACK, done, room);
        SendFromLobby(KX_USERLISTINROOM_ACK, members, mode, condition, isOn, isOn, isOn,
            (byte)MAP_INDEX.MAP_REPAIRCENTER, isOn, isOn);
        // Discards what entering the room has sent, so that the leave request below can only come
        // from the refused start.
        Requests();
        SendFromLobby(KX_GAMESTART_ACK, isAccepted, serverError);
        // Otherwise the server would refuse the next room.
        Assert.Equal(["KX_LEAVEROOM_REQ"], Requests());
    }
}
