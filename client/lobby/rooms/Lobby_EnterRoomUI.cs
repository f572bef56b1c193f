using System.Numerics;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>The room before a match, with its members and settings.</summary>
public partial class Lobby_EnterRoomUI : UIBase
{
    // Indexes in captainOnOffObj.
    const int Start = 0, Ready = 1, Kick = 2, NotReady = 3, ForAll = 4;

    /// <summary>The heights of the slots 12 to 15, from the middle of the screen.</summary>
    public float[] ObserverSlotYPosOriginal = [-212, -212, -300, -300];

    /// <summary>Their heights in a room with spectators.</summary>
    public float[] ObserverSlotYPos = [-248, -248, -336, -336];

    /// <summary>Marks the slots of spectators.</summary>
    public SceneObject ObserverBack = null!;

    /// <summary>
    /// What is shown for each role: the start button, which also joins a running match; the ready button; the host's
    /// button that removes a member; the button to cancel ready; and the parts for all members.
    /// </summary>
    public SceneObject[] captainOnOffObj = [];

    /// <summary>For the host only: auto fire on and off, late joining on and off, map selection.</summary>
    public Button[] captainButton = [];

    /// <summary>Whether the player is the host.</summary>
    [NotStored] public bool host;

    /// <summary>The player's id in the room.</summary>
    [NotStored] public ushort my_id;

    [NotStored] public GameResultInfoSetting gameResultInfo;

    /// <summary>Whether the player has requested a practice room and hasn't left it yet.</summary>
    [NotStored] public bool practiceStart;

    /// <summary>
    /// A match has ended without the player, and each row must reset its member's state, which is still that of a
    /// player in a match. <see cref="Network_Lobby"/> sets this before <see cref="RoomDataSetting"/>, which clears it.
    /// </summary>
    [NotStored] public bool gameEndCheck;

    static UIManager Screens => UIManager.instance;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static Lobby_WaitingRoomUI? List => Screens.GetUI<Lobby_WaitingRoomUI>(false);

    static LobbyTopUI? TopBar => Screens.GetUI<LobbyTopUI>(false);

    /// <summary>The columns of the slots from left to right.</summary>
    float[] columns = [];

    public override void OnCreate()
    {
        base.OnCreate();
        slotOptions = slotList.Select(s => s.Get<SlotOption>()!).ToArray();
        columns = [slotList[1].Transform.LocalPosition.X, slotList[0].Transform.LocalPosition.X];
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        my_id = (ushort)User.id;
        TopBar?.ForgetInvitation();
        User.isKicked = isReady = continuousPress = false;
        RoomDataSet(gameEnd: false);
        UserData_Set();
        if (Room.success_played_game && Room.room_userdata.ContainsKey(my_id))
        {
            EndClientLoading_Req();
            Room.success_played_game = false;
        }

        Screens.StopWaiting();
        if (practiceStart)
            ChangeCondition(FewDummies);

        if (IsPractice)
            return;

        Screens.GetUI<Lobby_MainUI>(true)?.GameServer_UserListChannel_Req();
        if (List is { } list)
            list.inviteRoomInfoCheck = false;

        TopBar?.ChangeChattingBack(islobby: false);
    }

    /// <summary>
    /// Blue, with the odd slots, is on the left. Without teams, the first slot is on the left. Spectators are separate.
    /// </summary>
    void PlaceSlots()
    {
        ObserverBack.SetActive(Room.observer);
        var heights = Room.observer ? ObserverSlotYPos : ObserverSlotYPosOriginal;
        for (var i = 0; i < slotList.Length; i++)
        {
            var slot = slotList[i].Transform;
            var column = columns[HasTeams ? 1 - i % 2 : i % 2];
            var height = i < GameModes.FirstSpectatorSlot
                ? slot.LocalPosition.Y
                : heights[i - GameModes.FirstSpectatorSlot];
            slot.LocalPosition = new Vector3(column, height, 0);
            // Nobody else can join a practice.
            slotList[i].SetActive(i == 0 || !IsPractice);
        }
    }

    /// <summary>Arranges the page for the room and the player's rights.</summary>
    /// <param name="gameEnd">Whether a match of the room has just ended without the player.</param>
    void RoomDataSet(bool gameEnd)
    {
        modeNum = (EGameModeType)Room.room_type;
        host = Util.IsCaptain(my_id);
        // If the mode doesn't have the map, this asks the server for another one. The page shows that one without
        // waiting for the answer.
        FixMap();
        if (MapRules.MustReplace(modeNum, (MAP_INDEX)Room.map))
            Room.map = (byte)MAP_INDEX.MAP_DESERTCAMP;

        if (gameEnd)
        {
            gameEndCheck = false;
            UpdateRoomStatus(GameRoom_Status.WAITROOM_STATUS);
        }

        // For the host, these values only change when a match starts or ends.
        if (!host || gameEnd)
            Room.isPlaying = Room.isIntrudeCheck = Room.HasRunningMatch;

        if (IsPractice)
            ShowByRole(i => i == Start);
        else if (host)
            ShowByRole(i => i is not (Ready or NotReady));
        else if (Room.isPlaying)
            ShowJoin();
        else
            ShowByRole(i => i is Ready or ForAll);

        if (captainOnOffObj[Start].Active)
            LockStart();

        ShowSettings();
        teamChangeButton.Owner.SetActive(host && Util.IsClanChannelType());
        SlotOptionReset();
        foreach (var slot in slotOptions.Take(Room.max_user_count))
            slot.SlotSetting(open: true);

        MapStateSetting(Room.map);
    }

    /// <summary>
    /// Stores the state of the room here and in the room list. Some servers only send it to players who look at that
    /// list, not to the room's members.
    /// </summary>
    static void UpdateRoomStatus(GameRoom_Status status)
    {
        Room.status = status;
        List?.ChangeRoomStatus_Notice(Room.room_id, (byte)status);
    }

    /// <summary>Closes all slots.</summary>
    public void SlotOptionReset()
    {
        foreach (var slot in slotOptions)
            slot.SlotSetting(open: false);
    }

    void ShowByRole(Func<int, bool> isShown)
    {
        for (var i = 0; i < captainOnOffObj.Length; i++)
            captainOnOffObj[i].SetActive(isShown(i));
    }

    /// <summary>The match continues without the player, who can only join it.</summary>
    void ShowJoin() => ShowByRole(i => i is Start or ForAll);

    /// <summary>Shows the room and its members again.</summary>
    /// <param name="gameEnd">Whether a match of the room has just ended without the player.</param>
    public void RoomDataSetting(bool gameEnd)
    {
        foreach (var row in slotObjs.Where(r => r.Owner.Active))
        {
            row.SetReadyState();
            SetStatus(row.userdata.id, (StatusType)row.userdata.ready);
        }

        RoomDataSet(gameEnd);
    }

    /// <summary>Announces a new rank, or keeps it until another message is closed.</summary>
    public void ResultSetting_Rank(int before, int after)
    {
        if (!Screens.IsOpen(eUItype.Popup_SupplyKeyAcquisition))
        {
            Screens.Open<Popup_RankUPUI>()?.Init(before, after);
        }
        else
        {
            gameResultInfo.rankUp = true;
            gameResultInfo.beforeRank = before;
            gameResultInfo.afterRank = after;
        }
    }

    /// <summary>Announces supply keys won in the match, or keeps them until another message is closed.</summary>
    public void ResultSetting_SupplyKey(int keys)
    {
        if (!Screens.IsOpen(eUItype.Popup_RankUPUI))
        {
            Screens.Open<Popup_SupplyKeyAcquisition>()?.Init(keys);
        }
        else
        {
            gameResultInfo.acquisition = true;
            gameResultInfo.keyValue = keys;
        }
    }

    /// <summary>The page closes when the server has answered.</summary>
    public void GameServer_LeaveRoom_Req()
    {
        Screens.Wait();
        GameNet.TCP?.SendEmpty(KX_LEAVEROOM_REQ);
        Room.isIntrudeCheck = Room.isPlaying = false;
    }

    /// <summary>Tells the server that the player is back from a match. The field is always false.</summary>
    static void EndClientLoading_Req() => GameNet.TCP?.Send(KX_ENDCLIENTLOADING_REQ, p => p.Write(false));

    public override void OnClose()
    {
        // The server sends the values of the next room.
        Room.room_type = 0;
        Room.condition = 0;
        Room.map = (byte)MAP_INDEX.MAP_REPAIRCENTER;
        Room.autoFire = true;
        Room.enemy = false;
        Room.teamswap = false;
        Room.intrude = false;
        Room.isPlaying = Room.isIntrudeCheck = false;
        Room.room_userdata.Clear();
        UserData_AllReset();
        TopBar?.OnClick_GotoWaitingRoom();
        if (TopBar?.chattingObj is { } chat)
        {
            chat.DisabledChatReset();
            chat.ChattingButtonSetting(gameRoomCheck: false, chattingCheck: true);
        }

        Screens.CloseIfOpen(eUItype.Popup_UserProfileUI);
        Screens.CloseIfOpen(eUItype.Popup_InviteUI);
        // Always true in the game, because opening the page adds it to the history.
        var wasInHistory = Screens.nowUI.Remove(eUItype.Lobby_EnterRoomUI);
        if (wasInHistory)
            TopBar?.LeaveEnterRoom();

        practiceStart = gameEndCheck = continuousPress = gameStartReqCheck = false;
        Recive_Select_Userinfo(nick: "");
        Screens.StopWaiting();
        buttonRoutine?.Stop();
        ReleaseShuffle();
        List?.Select(null);
        TopBar?.ChangeChattingBack(islobby: true);
        base.OnClose();
    }

    /// <summary>Called if an answer didn't arrive, so that the player can repeat the request.</summary>
    public override void OnUnanswered()
    {
        gameStartReqCheck = continuousPress = false;
        if (teamChangeCheck)
            ReleaseShuffle();
    }
}
