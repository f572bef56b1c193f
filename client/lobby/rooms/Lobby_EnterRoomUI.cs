using System.Numerics;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>The room before a match: who sits where, what is played, and the way into the match.</summary>
public partial class Lobby_EnterRoomUI : UIBase
{
    // Places in captainOnOffObj.
    const int Start = 0, Ready = 1, Kick = 2, NotReady = 3, ForAll = 4;

    /// <summary>Heights of the slots 12 to 15, from the middle of the screen.</summary>
    public float[] ObserverSlotYPosOriginal = [-212, -212, -300, -300];

    /// <summary>Their heights in a room with spectators.</summary>
    public float[] ObserverSlotYPos = [-248, -248, -336, -336];

    /// <summary>What marks the spectators' slots.</summary>
    public SceneObject ObserverBack = null!;

    /// <summary>
    /// What shows by role: start, which also joins a match that runs without the player; ready; a thing of the host; no
    /// longer ready; and last what all members have.
    /// </summary>
    public SceneObject[] captainOnOffObj = [];

    /// <summary>Only the host can use them: auto fire on and off, late joining on and off, the choice of a map.</summary>
    public Button[] captainButton = [];

    /// <summary>The player is the room's host.</summary>
    [NotStored] public bool host;

    /// <summary>The player's own id in the room.</summary>
    [NotStored] public ushort my_id;

    [NotStored] public GameResultInfoSetting gameResultInfo;

    /// <summary>The player has asked for a room to practise in, and has not left it yet.</summary>
    [NotStored] public bool practiceStart;

    /// <summary>A match of the room has ended without the player: whatever members and the list say, nobody is in it.</summary>
    [NotStored] public bool gameEndCheck;

    /// <summary>The player was put out: closing says so.</summary>
    public bool isKicked { get; set; }

    static UIManager Screens => UIManager.instance;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static Lobby_WaitingRoomUI? List => Screens.GetUI<Lobby_WaitingRoomUI>(false);

    static LobbyTopUI? TopBar => Screens.GetUI<LobbyTopUI>(false);

    /// <summary>Where the slots stand, from left to right.</summary>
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
        LobbyTopUI.CloseMenuPages();
        my_id = (ushort)User.id;
        TopBar?.invitePopupUI.SetActive(false);
        isKicked = isReady = continuousPress = false;
        RoomDataSet(false);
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

        TopBar?.ChangeChattingBack(false);
    }

    /// <summary>Blue stands at the left; without teams the first slot does. Spectators sit apart.</summary>
    void PlaceSlots()
    {
        ObserverBack.SetActive(Room.observer);
        var heights = Room.observer ? ObserverSlotYPos : ObserverSlotYPosOriginal;
        for (var i = 0; i < slotList.Length; i++)
        {
            var slot = slotList[i].Transform;
            var column = columns[HasTeams ? 1 - i % 2 : i % 2];
            var height = i < GameModes.FirstSpectatorSlot ? slot.LocalPosition.Y : heights[i - GameModes.FirstSpectatorSlot];
            slot.LocalPosition = new Vector3(column, height, 0);
            // Nobody else comes to practice.
            slotList[i].SetActive(i == 0 || !IsPractice);
        }
    }

    /// <summary>Lays the page out for the room and for what the player may do in it.</summary>
    /// <param name="gameEnd">A match of the room has just ended without the player.</param>
    void RoomDataSet(bool gameEnd)
    {
        modeNum = (EGameModeType)Room.room_type;
        host = Util.IsCaptain(my_id);
        FitMap();
        if (IsLeft((MAP_INDEX)Room.map))
            Room.map = (byte)MAP_INDEX.MAP_DESERTCAMP;

        if (gameEnd)
        {
            gameEndCheck = false;
            NoteStatus(GameRoom_Status.WAITROOM_STATUS);
        }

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
            slot.SlotSetting(true);

        MapStateSetting(Room.map);
    }

    /// <summary>Not every server tells a room's members what it tells those who look at the list.</summary>
    static void NoteStatus(GameRoom_Status status)
    {
        Room.status = status;
        List?.ChangeRoomStatus_Notice(Room.room_id, (byte)status);
    }

    /// <summary>Closes all places.</summary>
    public void SlotOptionReset()
    {
        foreach (var slot in slotOptions)
            slot.SlotSetting(false);
    }

    void ShowByRole(Func<int, bool> isShown)
    {
        for (var i = 0; i < captainOnOffObj.Length; i++)
            captainOnOffObj[i].SetActive(isShown(i));
    }

    /// <summary>The match goes on without the player: he can only join it.</summary>
    void ShowJoin() => ShowByRole(i => i is Start or ForAll);

    /// <summary>Shows the room and its members anew.</summary>
    /// <param name="gameEnd">A match of the room has just ended without the player.</param>
    public void RoomDataSetting(bool gameEnd)
    {
        foreach (var row in slotObjs.Where(r => r.Owner.Active))
        {
            row.SetReadyState();
            SetStatus(row.userdata.id, (StatusType)row.userdata.ready);
        }

        RoomDataSet(gameEnd);
    }

    /// <summary>The player rose in rank: shows it, or keeps it until another message is gone.</summary>
    public void ResultSetting_Rank(int before, int after)
    {
        if (!Screens.IsOpen(eUItype.Popup_SupplyKeyAcquisition))
            Screens.Open<Popup_RankUPUI>()?.Init(before, after);
        else
            (gameResultInfo.rankUp, gameResultInfo.beforeRank, gameResultInfo.afterRank) = (true, before, after);
    }

    /// <summary>The match brought supply keys: shows it, or keeps it until another message is gone.</summary>
    public void ResultSetting_SupplyKey(int keys)
    {
        if (!Screens.IsOpen(eUItype.Popup_RankUPUI))
            Screens.Open<Popup_SupplyKeyAcquisition>()?.Init(keys);
        else
            (gameResultInfo.acquisition, gameResultInfo.keyValue) = (true, keys);
    }

    /// <summary>The page closes when the server has answered.</summary>
    public void GameServer_LeaveRoom_Req()
    {
        Screens.Wait();
        GameNet.TCP?.SendEmpty(KX_LEAVEROOM_REQ);
        Room.isIntrudeCheck = Room.isPlaying = false;
    }

    static void EndClientLoading_Req() => GameNet.TCP?.Send(KX_ENDCLIENTLOADING_REQ, p => p.Write(false));

    public override void OnClose()
    {
        // The next room tells its own.
        (Room.room_type, Room.condition, Room.map) = (0, 0, (byte)MAP_INDEX.MAP_REPAIRCENTER);
        (Room.autoFire, Room.enemy, Room.teamswap, Room.intrude) = (true, false, false, false);
        Room.isPlaying = Room.isIntrudeCheck = false;
        Room.room_userdata.Clear();
        UserData_AllReset();
        TopBar?.OnClick_GotoWaitingRoom();
        if (TopBar?.chattingObj is { } chat)
        {
            chat.DisabledChatReset();
            chat.ChattingButtonSetting(false, true);
        }

        Screens.CloseIfOpen(eUItype.Popup_UserProfileUI);
        Screens.CloseIfOpen(eUItype.Popup_InviteUI);
        if (Screens.nowUI.Remove(eUItype.Lobby_EnterRoomUI))
        {
            if (isKicked)
                Screens.GetUI<Lobby_WaitingRoomUI>(true)?.KickedRoomOut();

            TopBar?.LeaveEnterRoom();
        }

        practiceStart = gameEndCheck = continuousPress = gameStartReqCheck = false;
        Recive_Select_Userinfo("");
        Screens.StopWaiting();
        buttonRoutine?.Stop();
        ReleaseShuffle();
        List?.Select(null);
        TopBar?.ChangeChattingBack(true);
        base.OnClose();
    }

    /// <summary>An answer did not come: what waited for it can be asked for again.</summary>
    public override void OnUnanswered()
    {
        gameStartReqCheck = continuousPress = false;
        if (teamChangeCheck)
            ReleaseShuffle();
    }
}
