using System.Collections;
using System.Globalization;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

// The members and their slots: changing slots, kicks, invitations and profiles.
public partial class Lobby_EnterRoomUI
{
    /// <summary>The template of a row.</summary>
    public PlayerSlotData playerSlotObj = null!;

    /// <summary>
    /// The 16 slots. A member's row is placed on the slot in their record. Even slots are red, odd ones blue.
    /// </summary>
    public SceneObject[] slotList = [];

    /// <summary>The numbers of members: blue team, red team, and without teams.</summary>
    public Text[] memberCounts = [];

    /// <summary>Every row that was created; hidden ones are reused.</summary>
    [NotStored] public List<PlayerSlotData> slotObjs = [];

    /// <summary>The player's own row.</summary>
    [NotStored] public PlayerSlotData? mySlot;

    /// <summary>What each slot shows while no member is in it, by slot number.</summary>
    [NotStored] public SlotOption[] slotOptions = [];

    /// <summary>The selected member; empty for none.</summary>
    [NotStored] public string selectuser_nick = "";

    /// <summary>The id of the selected member; 0 for none.</summary>
    [NotStored] public ushort selectuser_id;

    /// <summary>Shuffles the teams of a clan match.</summary>
    public Button teamChangeButton = null!;

    /// <summary>Whether the teams are being shuffled.</summary>
    [NotStored] public bool teamChangeCheck;
    [NotStored] public Routine? teamOnRoutine;

    /// <summary>Seconds until the teams can be shuffled again.</summary>
    public float activationTime = 3;

    /// <summary>Set when rows have changed. Everything that depends on them is updated once per frame.</summary>
    bool isChanged;

    void ShowChanges() => isChanged = true;

    protected override void AfterFrame()
    {
        if (!isChanged)
            return;

        isChanged = false;
        startCaption.value = Room.isIntrudeCheck ? JoinCaption : StartCaption;
        startCaption.SetText();
        captainOnOffObj[Kick].Get<Button>()!.Interactable = selectuser_id != 0 && selectuser_id != my_id;
        foreach (var slot in slotOptions)
            slot.ShowFree();

        foreach (var row in slotObjs)
            row.Get<Button>()!.Look = LookOf(row.userdata.pos);

        var members = Room.room_userdata.Values;
        memberCounts[0].Value = Count(m => m.pos % 2 == 1);
        memberCounts[1].Value = Count(m => m.pos % 2 == 0);
        memberCounts[2].Value = Count(_ => true);

        string Count(Func<KX_GAMEROOM_USERINFO, bool> isCounted) =>
            members.Count(m => !Room.IsSpectator(m) && isCounted(m)).ToString(CultureInfo.InvariantCulture);
    }

    string LookOf(byte pos)
    {
        if (!HasTeams || GameModes.IsForSpectators(pos, Room.observer))
            return "row";

        return GameModes.TeamOfSlot(pos) == eTEAMFLAG.BLUETEAM ? "blueRow" : "redRow";
    }

    PlayerSlotData? FindRow(ushort id) => slotObjs.Find(r => r.Owner.Active && r.userdata.id == id);

    void UserData_Set()
    {
        foreach (var member in Room.room_userdata.Values)
            AddUserData(member);
    }

    void UserData_AllReset()
    {
        foreach (var row in slotObjs)
            row.AllDataReset();
    }

    /// <summary>Called when a member has entered.</summary>
    public void AddUserData(KX_GAMEROOM_USERINFO user)
    {
        var row = FindRow(user.id) ?? slotObjs.Find(r => !r.Owner.Active) ?? MakeRow();
        row.Owner.SetActive(true);
        row.Init(user);
        row.ownMark.SetActive(user.id == my_id);
        if (user.id == my_id)
            mySlot = row;

        PlaceInSlot(row);
    }

    PlayerSlotData MakeRow()
    {
        var row = SceneObject.Copy(playerSlotObj, slotList[0].Transform);
        slotObjs.Add(row);
        return row;
    }

    /// <summary>Puts a row on the slot in its record.</summary>
    void PlaceInSlot(PlayerSlotData row)
    {
        if (row.userdata.pos < slotList.Length)
        {
            row.Transform.SetParent(slotList[row.userdata.pos].Transform, keepWorld: false);
            row.Transform.LocalPosition = default;
        }

        ShowChanges();
    }

    /// <summary>Called when a member has left.</summary>
    public void UserDataObj_Off(ushort id)
    {
        if (id == selectuser_id)
            Recive_Select_Userinfo("");

        FindRow(id)?.AllDataReset();
        ShowChanges();
    }

    /// <summary>Updates a member's row.</summary>
    public void UserData_Change(KX_GAMEROOM_USERINFO user) => FindRow(user.id)?.Init(user);

    /// <summary>Changes a member's record and their row, if there is one.</summary>
    void Change(ushort id, Func<KX_GAMEROOM_USERINFO, KX_GAMEROOM_USERINFO> change)
    {
        if (!Room.room_userdata.TryGetValue(id, out var member))
            return;

        Room.room_userdata[id] = member = change(member);
        UserData_Change(member);
    }

    /// <summary>Called when the room has another host.</summary>
    public void ChangeCaptain_Notice()
    {
        foreach (var member in Room.room_userdata.Values)
            UserData_Change(member);

        if (!Owner.IsShown || host == Util.IsCaptain(my_id))
            return;

        isReady = false;
        RoomDataSet(gameEnd: false);
    }

    public void Change_RoomUserNick(ushort id, string nick) => Change(id, member => member with { nickname = nick });

    /// <param name="code">A row of the table of colours; empty for none.</param>
    public void Change_RoomUserNickColor(ushort id, string code) =>
        Change(id, member => member with { color_nickname = code });

    public void Change_Country(ushort id, int nCode)
    {
        Change(id, member => member with { nCode = nCode });
        if (id == User.id)
            User.nCode = nCode;
    }

    /// <summary>Called when a member's clan has changed.</summary>
    public void UserData_ClanChange(string nick, string clan)
    {
        foreach (var member in Room.room_userdata.Values.Where(m => m.nickname == nick).ToArray())
            Change(member.id, m => m with { clan_name = clan });
    }

    public void UserClan_Join(string nick, string clan) => UserData_ClanChange(nick, clan);

    public void UserClan_Close(string nick) => UserData_ClanChange(nick, "");

    public void MyTitleOREmblemChange(LobbyUserData user) => Change(my_id, member => member with
    {
        emblem_id = user.current_emblem_define_id,
        title_id = user.current_title_define_id,
    });

    /// <summary>
    /// Requests another slot. The row moves when the server has answered, and gets its old record again if it refuses.
    /// </summary>
    public void ChangeSlot(int position)
    {
        if (!slotOptions[position].IsFree)
            return;

        // GameServer_GameStart_Req reads this, so joining a running match depends on the new team even before the
        // answer.
        mySlot?.userdata.pos = (byte)position;
        GameNet.TCP?.Send(KX_USERLOCATION_REQ, p => p.Write((byte)position));
    }

    /// <summary>Called when a member has another slot.</summary>
    public void ChangeSlot_Notice(byte pos, ushort id)
    {
        Change(id, member => member with { pos = pos });
        if (FindRow(id) is { } row)
            PlaceInSlot(row);
    }

    /// <summary>Shuffles the teams. No match can start until that is done.</summary>
    public void OnClick_ClanTeamChange()
    {
        if (teamChangeCheck)
            return;

        teamChangeCheck = true;
        teamChangeButton.Interactable = false;
        buttonRoutine?.Stop();
        StartButton.Interactable = false;
        Screens.Wait();
        GameNet.TCP?.SendEmpty(KX_PLATFORM_CLAN_TEAMALL_CHANGE_REQ);
    }

    /// <param name="slots">The slot by member id.</param>
    public void ClanTeamChagne_Notice(Dictionary<uint, byte> slots)
    {
        foreach (var (id, pos) in slots)
            ChangeSlot_Notice(pos, (ushort)id);

        Screens.StopWaiting();
        if (!host)
            return;

        teamOnRoutine?.Stop();
        teamOnRoutine = StartRoutine(TeamChangeButtonSet());
    }

    IEnumerator TeamChangeButtonSet()
    {
        yield return Wait.Seconds(activationTime);
        ReleaseShuffle();
    }

    /// <summary>Allows shuffling and starting a match again.</summary>
    void ReleaseShuffle()
    {
        teamOnRoutine?.Stop();
        teamChangeCheck = false;
        teamChangeButton.Interactable = true;
        StartButton.Interactable = true;
    }

    /// <summary>Selects a member; an empty name selects nobody.</summary>
    public void Recive_Select_Userinfo(string nick)
    {
        selectuser_nick = nick;
        selectuser_id = 0;
        ShowChanges();
        foreach (var row in slotObjs)
        {
            var isSelected = nick.Length > 0 && row.userdata.nickname == nick;
            row.ProfileButtonSet(isSelected);
            if (isSelected)
                selectuser_id = row.userdata.id;
        }
    }

    public void RequestProfile() => LobbyFriendsUI.ProfileInfo_Req(selectuser_nick);

    /// <summary>Shows a member's profile.</summary>
    public void ProfileOn_ACK(ProfileStats stats, string ClanName, ushort wCountry,
        Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware, List<KX_PROFILE_ITEM> profile_Item)
    {
        // The answer doesn't contain the name. It is the selected member's profile, unless the player has requested
        // their own.
        var lobby = Screens.GetUI<Lobby_MainUI>(false);
        var nick = lobby is { requestCheck: true } ? User.nick : selectuser_nick;
        lobby?.requestCheck = false;
        Popup_UserProfileUI.Open()?.UserInfoSetting(stats with { userNick = nick }, ClanName, wCountry,
            profile_Ware, profile_Item);
    }

    public void OnClick_Kick_User()
    {
        const int titleText = 1953, nobodySelectedText = 1954, cantKickSelfText = 1997;
        if (selectuser_id == 0)
            Screens.OpenTextUI(titleText, nobodySelectedText);
        else if (selectuser_id == my_id)
            Screens.OpenTextUI(titleText, cantKickSelfText);
        else if (Screens.Open<Popup_SelectForcedExitUI>() is { } question)
            question.Init(this, selectuser_nick);
    }

    /// <summary>Removes the selected member from the room.</summary>
    public void ForcedLeaveRoom_REQ() => GameNet.TCP?.Send(KX_FORCEDLEAVEROOM_REQ, p => p.Write(selectuser_id));

    /// <summary>Requests the players of the channel who can be invited.</summary>
    public void OnClick_Invite_Req()
    {
        Screens.GetUI<Lobby_MainUI>(true)?.RequestChannelPlayers(withRooms: false);
        Room.invite_button_click = true;
        Screens.Wait();
    }

    /// <summary>Shows the players who can be invited, friends first.</summary>
    public void InvitePopup_ACK()
    {
        if (Screens.Open<Popup_InviteUI>() is not { } opened)
            return;

        foreach (var user in User.kx_channeluser.Values.OrderByDescending(u => User.kx_friend.ContainsKey(u.nickname)))
            opened.CreateChannelUserInfo(user);
    }
}
