using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The exact bytes that the account and lobby screens send.</summary>
public class RequestTests : LobbyFixture
{
    /// <summary>The number of the sign-in service in requests. In these tests, it is always Google.</summary>
    const int Google = 5;

    /// <summary>Checks that each action sends exactly these requests.</summary>
    void Check(params (Action Act, string[] Expected)[] cases)
    {
        foreach (var (act, expected) in cases)
        {
            act();
            Assert.Equal(expected, Requests());
            ForgetRequests();
        }

        Assert.Empty(Errors);
    }

    static T Get<T>() where T : UIBase => UIManager.instance.GetUI<T>(true)!;

    [Fact]
    public void Account_requests()
    {
        const int noCountry = 0, vietnam = 6, unused = 0;
        var login = Get<LoginUI>();
        login.id.Text = "bot7";
        login.platform_usn = 77;
        const int thailand = 2;

        // The preference has its own numbers for the services.
        const int google = 2, publisherThroughGoogle = 5;
        var name = Get<Popup_Create_Nickname>();
        var country = Get<Popup_Country_Change>();
        country.OnOpen([]);
        Check(
            // Without a service, the typed name becomes an address, and a fixed text replaces the e-mail.
            (login.OnClick_PlatformInfo_Req,
                ["KX_PLATFORM_LOGIN_REQ " + Hex(Google, "bot7@ironveil.example", noCountry, "EditorEmail", unused)]),
            (() =>
            {
                GPGSscript.Instance.GPGSLogin = true;
                Preferences.Set(LoginUI.AutoLogin, google);
                JavaPlugin.instance.CountryType = eCountyType.Vietnam;
                User.platform_id = "neo";
                User.User_email = "neo@mail.example";
                login.OnClick_PlatformInfo_Req();
            }, ["KX_PLATFORM_LOGIN_REQ " + Hex(Google, "neo", vietnam, "neo@mail.example", unused)]),
            (() =>
            {
                // The publisher's accounts have no name.
                Preferences.Set(LoginUI.AutoLogin, publisherThroughGoogle);
                login.OnClick_PlatformInfo_Req();
            }, ["KX_PLATFORM_LOGIN_REQ " + Hex(Google, vietnam, "neo@mail.example", unused)]),
            (() =>
            {
                name.OnOpen([true, name.Owner]);
                name.inputfield.Text = "Fox12";
                name.OnClick_NicknameCheck();
            }, ["KX_CHECKOVERLAPNICKNAME_REQ " + Hex("Fox12")]),
            (() =>
            {
                name.NicknameCheckAck(false);
                name.OnClick_Create();
            }, ["KX_SETITEMATTRIBUTE_REQ " + Hex((ushort)ItemRules.NameChange, "Fox12")]),
            // In the inventory, closing the popup tells the server that the player keeps the old name.
            (() =>
            {
                Show<InventoryUI>();
                name.OnCloseButton();
            }, ["KX_PLATFORM_NICKNAME_SEND_REQ " + Hex("Neo")]),
            (() =>
            {
                country.Country_set.TouchButton(thailand);
                country.OnChangeButton();
            }, ["KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ " + Hex(thailand)]),
            (country.OnCloseButton, ["KX_USER_PROFILE_REQ " + Hex("Neo")]),
            (Get<Popup_Account_withdrawal>().Tuch_withdrawal, ["KX_PLATFORM_WITHDRAW_REQ"]));
    }

    [Fact]
    public void Lobby_requests()
    {
        const int player = 70000;
        User.id = player;
        var lobby = Get<Lobby_MainUI>();
        var bar = Get<LobbyTopUI>();
        bar.Owner.SetActive(true);
        var rooms = Get<Lobby_WaitingRoomUI>();
        Check(
            (lobby.RequestProfile, ["KX_CHARACTERINFOC_REQ " + Hex(player)]),
            (lobby.OnClick_MyProfileOn, ["KX_USER_PROFILE_REQ " + Hex("Neo")]),
            (lobby.XMas_Attendance_REQ, ["KX_PLATFORM_EVENT_ATTENDENCE_INFO_REQ"]),
            (lobby.ExitTap, ["KX_LEAVEFORCESETTING_REQ"]),
            (lobby.CheckBalance, ["KX_CHECKBALANCE_REQ"]),
            // The tutorial's match is started in three steps.
            (lobby.OnClick_GotoTutorialRractice, ["KX_ROOMLIST_REQ"]),
            (lobby.OnClick_GotoTutorialRractice, ["KX_CREATEROOM_REQ " + TutorialRoom()]),
            (lobby.OnClick_GotoTutorialRractice, ["KX_GAMESTART_REQ"]),
            (bar.OnClick_Emblem, ["KX_ENTERFORCESETTING_REQ " + Page(TapNumber.Emblem)]),
            (bar.OnClick_BattlePass, ["KX_PLATFORM_BATTLEPASS_INFO_REQ"]),
            // The emblem page from above closes and saves the selected emblem and title, which are none.
            (bar.OnClick_MailBox,
                ["KX_PLATFORM_MAIL_INFO_REQ " + Hex("A"), "KX_SAVE_MAINEMBLEM_NOTICE " + Hex(0, 0)]),
            (() => bar.OnClick_Event(false), ["KX_ATTENDANCE_INFO_REQ"]),
            // The inventory opens after 0.2 seconds.
            (() =>
            {
                bar.OnClick_Inventory(0);
                Host.Run(0.3);
            }, ["KX_ENTERFORCESETTING_REQ " + Page(TapNumber.Inventory), "KX_CHECKBALANCE_REQ"]),
            (() =>
            {
                // No room is selected.
                rooms.selectRoomObj = null;
                rooms.GoRoom(invite: false, room_id: 3);
            }, []));

        static string Page(TapNumber page)
        {
            const byte unused = 0;
            return Hex(unused, unused, (byte)page, unused);
        }

        static string TutorialRoom()
        {
            const byte mode = (byte)EGameModeType.MODETYPE_TUTORIAL, players = 2, titleColour = 0;
            const bool autoFire = true, thirdPerson = false, isPrivate = false, hasSpectators = false;
            const bool canJoinLate = false, swapsTeams = false;
            const string password = "", spectatorPassword = "";
            return Hex(mode, "Tutorial_Rractice_GameRoom", players, autoFire, thirdPerson, isPrivate, password,
                titleColour, hasSpectators, spectatorPassword, canJoinLate, swapsTeams);
        }
    }

    /// <summary>Most requests have one byte: the chosen value, or 01 for "on" and 00 for "off".</summary>
    [Fact]
    public void Room_requests()
    {
        const ushort neo = 9, trinity = 300;
        const byte channel = 11;
        const bool withRooms = true;
        User.id = neo;
        User.my_channel = channel;
        Room.room_type = (byte)EGameModeType.MODETYPE_TEAM;
        Room.map = (byte)MAP_INDEX.MAP_REPAIRCENTER;
        Room.max_user_count = 12;
        Room.success_played_game = true;
        Room.room_userdata[neo] = new() { id = neo, nickname = "Neo", captain = true };
        Room.room_userdata[trinity] =
            new() { id = trinity, nickname = "Trinity", pos = 7, ready = (byte)StatusType.Ready };
        User.kx_ware.Add(new() { iware = [101] });

        // The entries of a drop-down list; the screen uses their position.
        var list = SceneObject.Create("List");
        var entries = Enumerable.Range(0, 5).Select(_ => SceneObject.Create("Entry")).ToArray();
        foreach (var entry in entries)
            entry.Transform.SetParent(list.Transform, false);

        var room = Get<Lobby_EnterRoomUI>();
        Check(
            // Team modes can't be played on the practice map, so the host changes it.
            (() => room.OnOpen([]),
                ["KX_CHANGEGAMEMAP_REQ " + Hex((byte)MAP_INDEX.MAP_DESERTCAMP), "KX_ENDCLIENTLOADING_REQ 00",
                    "KX_USERLISTINCHANNEL_REQ " + Hex(channel, withRooms)]),
            (room.GameServer_GameStart_Req, ["KX_GAMESTART_REQ"]),
            // While a match is running, the start button joins it. All fields are unused.
            (() =>
            {
                room.gameStartReqCheck = false;
                Room.isIntrudeCheck = true;
                room.GameServer_GameStart_Req();
            }, ["KX_INTRUSIONMODE_REQ 000000"]),
            // The third byte is StatusType.Ready. The others are unused.
            (room.OnClick_Ready, ["KX_GAMEREADY_REQ 00000100"]),
            (() => room.ChangeSlot(3), ["KX_USERLOCATION_REQ 03"]),
            (room.OnClick_ClanTeamChange, ["KX_PLATFORM_CLAN_TEAMALL_CHANGE_REQ"]),
            (() => room.Recive_Select_Userinfo("Trinity"), []),
            (room.RequestProfile, ["KX_USER_PROFILE_REQ " + Hex("Trinity")]),
            (room.ForcedLeaveRoom_REQ, ["KX_FORCEDLEAVEROOM_REQ " + Hex(trinity)]),
            (room.OnClick_Invite_Req, ["KX_USERLISTINCHANNEL_REQ " + Hex(channel, !withRooms)]),
            // KX_CHANGETHIRDVIEW_REQ turns auto fire on or off, in spite of its name. The fourth mode is the sniper
            // mode, which has no auto fire. The current mode's first goal is 5 rounds.
            (() => room.OnClick_ModeChange(entries[3]), ["KX_CHANGETHIRDVIEW_REQ 00", "KX_CHANGEGAMETYPE_REQ 0E"]),
            (() => room.OnClick_ModeConditionChange(entries[0]), ["KX_CHANGEVICTORYCONDITION_REQ 05"]),
            (() => room.OnClick_ModeOptionChange(entries[1]), ["KX_CHANGETEAMSWAP_REQ 00"]),
            (() => room.OnClick_Third(true), ["KX_CHANGETHIRDVIEW_REQ 01"]),
            (() => room.OnClick_Intrude(true), ["KX_CHANGEINTRUDE_REQ 01"]),
            (() => room.MapChange_REQ((MAP_INDEX)7), ["KX_CHANGEGAMEMAP_REQ 07"]),
            (room.GameServer_LeaveRoom_Req, ["KX_LEAVEROOM_REQ"]),
            // A new practice has 10 dummies.
            (() =>
            {
                Room.room_type = (byte)EGameModeType.MODETYPE_TRAINING;
                room.practiceStart = true;
                room.OnOpen([]);
            }, ["KX_CHANGEVICTORYCONDITION_REQ 0A"]));
    }

    /// <summary>Changing to another game server. Each step answers a message.</summary>
    [Fact]
    public void Server_change_requests()
    {
        const int account = 77, keySize = 140, unused = 0;
        const uint ticket = 0xFEDCBA98;
        const ushort loginServer = 3, newServer = 5;
        const byte done = 0, channelCount = 2;
        User.my_usn = account;
        User.loginserver_id = loginServer;
        User.timestamp = ticket;
        User.platform_id = "neo";
        User.platform_type = PlatformType.Google;
        User.selecting_server = true;
        var picker = Get<ServerSelectUI>();
        picker.selectedServer = newServer;
        var key = GameNet.Instance.PublicKey;
        // The guest account and its code are settings.
        var userData = "KX_SENDUSERDATA_REQ "
            + Hex(0, 0, "guest_194263", "0010", Network_Title.GetLocalIPAddress());
        Check(
            (picker.GameServer_Platform_ServerIP_Req, ["KX_PLATFORM_SERVERIP_REQ " + Hex(newServer)]),
            (() => SendFromLobby(KX_USERGAMESERVERIP_ACK, unused, "127.0.0.9"), ["KX_EXITGAMESERVER_REQ"]),
            // Only the session server's message is answered.
            (() => SendFromLobby(KX_CONNECT_ACK), []),
            (() =>
            {
                GameNet.TCP!.ConnectedServerType = NetContent.eServerType.SessionServer;
                SendFromLobby(KX_CONNECT_ACK);
            }, ["KX_RELOGIN_REQ " + Hex(account, ticket, loginServer)]),
            (() => SendFromLobby(KX_CONNECTIONACCEPT_ACK),
                ["KX_CONNECTION_REQ " + Hex(loginServer, account, keySize, key)]),
            (() => SendFromLobby(KX_CONNECTION_ACK, done, (ushort)1, 0u), [userData]),
            // A session key that can't be decrypted doesn't stop the change, because nothing needs it.
            (() => SendFromLobby(KX_CONNECTION_ACK, done, (ushort)1, 3u, new byte[] { 1, 2, 3 }), [userData]),
            (() => SendFromLobby(KX_SENDUSERDATA_ACK, true), ["KX_GETDBDATA_REQ " + Hex("neo", Google)]),
            (() => SendFromLobby(KX_MESSENGER_EX_LOGIN_ACK, 0), ["KX_CHANNELLIST_REQ 00"]),
            // The client needs five free places, so 46 of 50 players are too many.
            (() => SendFromLobby(KX_CHANNELLIST_ACK, channelCount, Channel("Full", 46), Channel("Free", 45)),
                ["KX_ENTERCHANNEL_REQ 02"]),
            (() => SendFromLobby(KX_ENTERCHANNEL_ACK, 0, (int)CHANNEL_TYPE.CT_CLAN_CHANNEL, true),
                ["KX_CHANGEWARETYPE_REQ 00"]));
        Assert.Equal(("127.0.0.9", newServer, (int)CHANNEL_TYPE.CT_CLAN_CHANNEL),
            (GameNet.Instance.ChangeGameServerIP, User.my_server, User.my_channel_type));

        static object[] Channel(string name, ushort players)
        {
            const ushort maxPlayers = 50;
            return [name, players, maxPlayers, (int)CHANNEL_TYPE.CT_GENERAL];
        }
    }
}
