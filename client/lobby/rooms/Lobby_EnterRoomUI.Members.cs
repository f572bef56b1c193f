using System.Collections;
using System.Globalization;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

// Who sits where, and what members do to each other: places, kicks, invitations, profiles.
public partial class Lobby_EnterRoomUI
{
    /// <summary>Template of a row.</summary>
    public PlayerSlotData playerSlotObj = null!;

    /// <summary>The 16 places; a member's row lies on the one that his record names. Even ones are red, odd ones blue.</summary>
    public SceneObject[] slotList = [];

    /// <summary>How many there are: of the blue team, of the red one, and where there are no teams.</summary>
    public Text[] memberCounts = [];

    /// <summary>Every row ever made; hidden ones are used again.</summary>
    [NotStored] public List<PlayerSlotData> slotObjs = [];

    /// <summary>The player's own row.</summary>
    [NotStored] public PlayerSlotData? mySlot;

    /// <summary>By place.</summary>
    [NotStored] public SlotOption[] slotOptions = [];

    /// <summary>The selected member; empty for nobody.</summary>
    [NotStored] public string selectuser_nick = "";

    /// <summary>0 for nobody.</summary>
    [NotStored] public ushort selectuser_id;

    /// <summary>Mixes the teams of a clan match.</summary>
    public Button teamChangeButton = null!;

    /// <summary>The teams are being mixed.</summary>
    [NotStored] public bool teamChangeCheck;
    [NotStored] public Routine? teamOnRoutine;

    /// <summary>Seconds until the teams can be mixed again.</summary>
    public float activationTime = 3;

    /// <summary>Rows have changed: what depends on them is shown anew, once a frame.</summary>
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

        string Count(Func<KX_GAMEROOM_USERINFO, bool> isMeant) =>
            members.Count(m => !Room.IsSpectator(m) && isMeant(m)).ToString(CultureInfo.InvariantCulture);
    }

    string LookOf(byte pos) =>
        !HasTeams || Room.observer && pos >= GameModes.FirstSpectatorSlot ? "row"
        : GameModes.TeamOfSlot(pos) == eTEAMFLAG.BLUETEAM ? "blueRow" : "redRow";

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

    /// <summary>A member came in.</summary>
    public void AddUserData(KX_GAMEROOM_USERINFO user)
    {
        var row = FindRow(user.id) ?? slotObjs.Find(r => !r.Owner.Active) ?? MakeRow();
        row.Owner.SetActive(true);
        row.Init(user);
        row.ownMark.SetActive(user.id == my_id);
        if (user.id == my_id)
            mySlot = row;

        Seat(row);
    }

    PlayerSlotData MakeRow()
    {
        var row = SceneObject.Copy(playerSlotObj, slotList[0].Transform);
        slotObjs.Add(row);
        return row;
    }

    /// <summary>Puts a row onto the place that its record names.</summary>
    void Seat(PlayerSlotData row)
    {
        if (row.userdata.pos < slotList.Length)
        {
            row.Transform.SetParent(slotList[row.userdata.pos].Transform, keepWorld: false);
            row.Transform.LocalPosition = default;
        }

        ShowChanges();
    }

    /// <summary>A member left.</summary>
    public void UserDataObj_Off(ushort id)
    {
        if (id == selectuser_id)
            Recive_Select_Userinfo("");

        FindRow(id)?.AllDataReset();
        ShowChanges();
    }

    /// <summary>Shows a member's record anew.</summary>
    public void UserData_Change(KX_GAMEROOM_USERINFO user) => FindRow(user.id)?.Init(user);

    /// <summary>Changes a member's record, and his row if he has one.</summary>
    void Change(ushort id, Func<KX_GAMEROOM_USERINFO, KX_GAMEROOM_USERINFO> change)
    {
        if (!Room.room_userdata.TryGetValue(id, out var member))
            return;

        Room.room_userdata[id] = member = change(member);
        UserData_Change(member);
    }

    /// <summary>The room has another host.</summary>
    public void ChangeCaptain_Notice()
    {
        foreach (var member in Room.room_userdata.Values)
            UserData_Change(member);

        if (!Owner.Shown || host == Util.IsCaptain(my_id))
            return;

        isReady = false;
        RoomDataSet(false);
    }

    public void Change_RoomUserNick(ushort id, string nick) => Change(id, member => member with { nickname = nick });

    /// <param name="code">Row of the table of colours; empty for none.</param>
    public void Change_RoomUserNickColor(ushort id, string code) => Change(id, member => member with { color_nickname = code });

    public void Change_Country(ushort id, int nCode)
    {
        Change(id, member => member with { nCode = nCode });
        if (id == User.id)
            User.nCode = nCode;
    }

    /// <summary>A member has another clan, or none.</summary>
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

    /// <summary>Asks for another place. The player counts as there; his row moves when the server has answered.</summary>
    public void ChangeSlot(int position)
    {
        if (!slotOptions[position].IsFree)
            return;

        mySlot?.userdata.pos = (byte)position;
        GameNet.TCP?.Send(KX_USERLOCATION_REQ, p => p.Write((byte)position));
    }

    /// <summary>A member has another place.</summary>
    public void ChangeSlot_Notice(byte pos, ushort id)
    {
        Change(id, member => member with { pos = pos });
        if (FindRow(id) is { } row)
            Seat(row);
    }

    /// <summary>Mixes the teams. Until that is done no match can start.</summary>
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

    /// <param name="places">Place by member id.</param>
    public void ClanTeamChagne_Notice(Dictionary<uint, byte> places)
    {
        foreach (var (id, pos) in places)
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

    /// <summary>The teams can be mixed again, and a match can start.</summary>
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
        (selectuser_nick, selectuser_id) = (nick, 0);
        ShowChanges();
        foreach (var row in slotObjs)
        {
            var isMeant = nick.Length > 0 && row.userdata.nickname == nick;
            row.ProfileButtonSet(isMeant);
            if (isMeant)
                selectuser_id = row.userdata.id;
        }
    }

    public void RequestProfile() => LobbyFriendsUI.ProfileInfo_Req(selectuser_nick);

    /// <summary>Shows a member's profile.</summary>
    public void ProfileOn_ACK(ProfileFigures figures, string ClanName, ushort wCountry, Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware, List<KX_PROFILE_ITEM> profile_Item)
    {
        // The answer names nobody: it is about the selected member, unless the player has asked for himself.
        var lobby = Screens.GetUI<Lobby_MainUI>(false);
        var nick = lobby is { requestCheck: true } ? User.nick : selectuser_nick;
        lobby?.requestCheck = false;
        Popup_UserProfileUI.Open()?.UserInfoSetting(figures with { userNick = nick }, ClanName, wCountry, profile_Ware, profile_Item);
    }

    public void OnClick_Kick_User()
    {
        const int title = 1953, nobody = 1954, oneself = 1997;
        if (selectuser_id == 0)
            Screens.OpenTextUI(title, nobody);
        else if (selectuser_id == my_id)
            Screens.OpenTextUI(title, oneself);
        else if (Screens.Open<Popup_SelectForcedExitUI>() is { } question)
            question.Init(this, selectuser_nick);
    }

    /// <summary>Puts the selected member out.</summary>
    public void ForcedLeaveRoom_REQ() => GameNet.TCP?.Send(KX_FORCEDLEAVEROOM_REQ, p => p.Write(selectuser_id));

    /// <summary>Asks who is in the channel and could be invited.</summary>
    public void OnClick_Invite_Req()
    {
        Screens.GetUI<Lobby_MainUI>(true)?.AskWhoIsInChannel(withRooms: false);
        Room.invite_button_click = true;
        Screens.Wait();
    }

    /// <summary>Shows the players of the channel who can be invited.</summary>
    public void InvitePopup_ACK()
    {
        if (Screens.Open<Popup_InviteUI>() is not { } opened)
            return;

        foreach (var user in User.kx_channeluser.Values)
            opened.CreateChannelUserInfo(user);
    }
}
