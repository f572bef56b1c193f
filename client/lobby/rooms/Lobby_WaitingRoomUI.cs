using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>The list of rooms in the channel, and joining one of them.</summary>
public partial class Lobby_WaitingRoomUI : UIBase
{
    const int NoneSelectedText = 1958;
    const int ClosedText = 1959;
    const int GoneText = 2027;

    public Toggle refuseInvitations = null!;
    public Button joinButton = null!;

    /// <summary>A copy of the selected room.</summary>
    [NotStored] public Room_Info SelectRoomInfo = new();
    [NotStored] public WaitingRoomOBJ? selectRoomObj;

    /// <summary>Sent with the next request to join.</summary>
    [NotStored] public string password = "";

    /// <summary>The room that is being joined.</summary>
    [NotStored] public ushort room_id;

    /// <summary>The room in the last request to join one, because the answer doesn't contain it.</summary>
    [NotStored] public ushort requestedRoom;

    /// <summary>Whether the room was selected by an invitation.</summary>
    [NotStored] public bool roomSelectCheck;

    /// <summary>Whether the list with the room of the invitation has arrived.</summary>
    [NotStored] public bool inviteRoomInfoCheck;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    public override void OnOpen(object[] args)
    {
        UIManager.instance.StopWaiting();
        isUnsorted = true;
        refuseInvitations.SetWithoutNotify(Game_Optione.instance.rejectInvitationValue != 0);
        filterButton.SetActive(Util.IsMobile);
        filterOnCheck = true;
        filterPage.SetActive(true);
        base.OnOpen(args);
    }

    /// <summary>After a match, the player is still in its room.</summary>
    protected override void WhenStarted()
    {
        if (Room.room_id != 0)
        {
            GameNet.TCP?.SendEmpty(KX_USERLISTINROOM_REQ);
            if (FindRow(Room.room_id) is { } row)
                SelectRoomInfo = row.info;
        }

        FilterReset();
    }

    public override void OnClose()
    {
        Room_Dictionary.Clear();
        RoomListObjOff();
        base.OnClose();
    }

    /// <summary>Selects a room; null for none.</summary>
    public void Select(WaitingRoomOBJ? row)
    {
        selectRoomObj.OrNull()?.Mark(false);
        selectRoomObj = row;
        if (row is null)
            return;

        row.Mark(true);
        SelectRoomInfo = row.info;
    }

    public void OnClick_MakeRoom() => UIManager.instance.Open<Popup_CreateRoomUI>();

    public void OnClick_GoRoom()
    {
        // Every listed room has a host. Only an entry from Network_Lobby.DescribeRoom can be without a name.
        var isGone = selectRoomObj is not null && SelectRoomInfo.captain.Length == 0;
        if (isGone)
            UIManager.instance.OpenTextUI(Texts.Notice, GoneText);
        else
            RoomPrivateCheck();
    }

    /// <summary>Joins the selected room, or asks for its password first.</summary>
    public void RoomPrivateCheck()
    {
        if (selectRoomObj is null || !SelectRoomInfo.room_private)
            GoRoom(invite: false, room_id: 0);
        else if (UIManager.instance.Open<Popup_RoomPasswordUI>() is { } question)
            question.Init(this);
    }

    /// <summary>Joins the selected room with the password that the player has entered.</summary>
    public void RoomPrivateCheckOK(string password)
    {
        this.password = password;
        GoRoom(invite: false, room_id: 0);
    }

    /// <summary>Requests to join the selected room, or the room of an invitation.</summary>
    public void GoRoom(bool invite, ushort room_id)
    {
        if (selectRoomObj == null)
        {
            Refuse(Texts.Notice, NoneSelectedText);
            return;
        }

        var selected = SelectRoomInfo;
        var status = (GameRoom_Status)selected.room_status;
        var isPlaying = status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS;
        var isPractice = selected.game_type == (byte)EGameModeType.MODETYPE_TRAINING;
        if ((isPractice && isPlaying) || selectRoomObj.roomOutObj.Active)
        {
            if (UIManager.instance.GetUI<Lobby_MainUI>(false) is { } lobby)
                lobby.inviteGoRoom = false;

            Select(null);
            // The title of this message is "Choose another room".
            Refuse(NoneSelectedText, ClosedText);
            return;
        }

        if (!UIManager.instance.WaitFor(RequestKind.Room))
        {
            UIManager.instance.GetUI<Lobby_MainUI>(false)?.inviteGoRoom = false;
            return;
        }

        // Forgets the password of an earlier room. That of an invitation was set by InviteGoRoomInfo.
        if (!roomSelectCheck && !selected.room_private)
            password = "";

        roomSelectCheck = false;
        Room.isPlaying = isPlaying;
        this.room_id = invite ? room_id : selected.room_id;
        if (!invite)
        {
            Room.intrude = selected.room_intrude;
            Room.room_type = selected.game_type;
        }

        SendJoin();
    }

    void SendJoin()
    {
        if (GameNet.TCP is not { } link)
            return;

        const int unused = 0;
        link.Send(KX_ENTERROOM_REQ, p =>
        {
            p.Write(unused);
            p.Write(password);
            p.Write(room_id);
        });
        requestedRoom = room_id;
    }

    static void Refuse(int title, int text)
    {
        UIManager.instance.StopWaiting();
        UIManager.instance.OpenTextUI(title, text);
    }

    /// <summary>Creates a room for the player alone.</summary>
    public void OnClick_GoPracticeRoom()
    {
        if (!UIManager.instance.WaitFor(RequestKind.Room))
            return;

        UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)?.practiceStart = true;
        MakePracticeRoom(EGameModeType.MODETYPE_TRAINING, size: 1);
    }

    /// <summary>Creates a room with fixed settings: auto fire, and no late joining.</summary>
    internal static void MakePracticeRoom(EGameModeType mode, byte size)
    {
        GameNet.TCP?.Send(KX_CREATEROOM_REQ, p =>
        {
            const bool autoFire = true, thirdPerson = false, isPrivate = false, hasSpectators = false;
            const bool canJoinLate = false, swapsTeams = false;
            const string password = "", spectatorPassword = "";
            const byte titleColour = 0;
            p.Write((byte)mode);
            p.Write(PracticeRoom);
            p.Write(size);
            p.Write(autoFire);
            p.Write(thirdPerson);
            p.Write(isPrivate);
            p.Write(password);
            p.Write(titleColour);
            p.Write(hasSpectators);
            p.Write(spectatorPassword);
            p.Write(canJoinLate);
            p.Write(swapsTeams);
        });
        Room.max_user_count = size;
    }

    /// <summary>Called when another player invites this one.</summary>
    public void InviteRoom_ACK(ushort id, string nickName, byte GameType, byte victoryCondition, byte mapType,
        bool intrude, string Password, string inviteMessage)
    {
        if (UIManager.instance.Open<Popup_InviteMessageUI>() is { } message)
            message.MessageSetting(id, nickName, GameType, victoryCondition, mapType, intrude, Password,
                inviteMessage, this, Popup_InviteMessageUI.ReadingTime);
    }

    /// <summary>
    /// Called when the player has accepted an invitation, before the list of rooms is loaded again. This only selects
    /// the room, which may be missing until then. Network_Lobby.FollowInvitation joins it.
    /// </summary>
    public void InviteGoRoomInfo(ushort roomID, string roomPassword)
    {
        roomSelectCheck = true;
        room_id = roomID;
        password = roomPassword;
        if (FindRow(roomID) is { } row)
            Select(row);
        else
            UIManager.instance.GetUI<Lobby_MainUI>(false)?.StartRoutine(SelectInvited());
    }

    IEnumerator SelectInvited()
    {
        yield return null;
        yield return Wait.Until(() => inviteRoomInfoCheck);
        inviteRoomInfoCheck = false;
        if (FindRow(room_id) is { } row)
            Select(row);
    }

    /// <summary>Tells the player that they were removed from a room.</summary>
    public void KickedRoomOut() => UIManager.instance.StartRoutine(ShowKickMessage());

    static IEnumerator ShowKickMessage()
    {
        yield return null;
        UIManager.instance.Open<Popup_ForcedExitMessageUI>();
    }

    /// <summary>Refuses invitations unless the value is 0.</summary>
    public void reject(int a) => Game_Optione.instance.rejectInvitationValue = a;

    public void OnRefuseInvitations(bool isOn) => reject(isOn ? 1 : 0);
}
