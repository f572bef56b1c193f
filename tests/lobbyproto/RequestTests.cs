using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>What the screens of the account and of the lobby ask the servers, to the byte.</summary>
public class RequestTests : LobbyFixture
{
    /// <summary>Each action sends this and nothing else.</summary>
    void Check(params (Action Act, string[] Expected)[] cases)
    {
        foreach (var (act, expected) in cases)
        {
            act();
            Assert.Equal(expected, Requests());
        }

        Assert.Empty(Errors);
    }

    static T Get<T>() where T : UIBase => UIManager.instance.GetUI<T>(true)!;

    [Fact]
    public void The_account()
    {
        var login = Get<LoginUI>();
        login.id.Text = "bot7";
        login.platform_usn = 77;
        var name = Get<Popup_Create_Nickname>();
        var country = Get<Popup_Country_Change>();
        country.OnOpen([]);
        Check(
            (login.OnClick_PlatformInfo_Req, ["30000 " + Hex(5, "bot7@ironveil.example", 0, "EditorEmail", 0)]),
            (() =>
            {
                GPGSscript.Instance.GPGSLogin = true;
                Preferences.Set(LoginUI.AutoLogin, 2);
                JavaPlugin.instance.CountryType = eCountyType.Vietnam;
                (User.platform_id, User.User_email) = ("neo", "neo@mail.example");
                login.OnClick_PlatformInfo_Req();
            }, ["30000 " + Hex(5, "neo", 6, "neo@mail.example", 0)]),
            (() =>
            {
                Preferences.Set(LoginUI.AutoLogin, 5);
                login.OnClick_PlatformInfo_Req();
            }, ["30000 " + Hex(5, 6, "neo@mail.example", 0)]),
            (() =>
            {
                name.OnOpen([true, name.Owner]);
                name.inputfield.Text = "Fox12";
                name.OnClick_NicknameCheck();
            }, ["116 " + Hex("Fox12")]),
            (() =>
            {
                name.NicknameCheckAck(false);
                name.OnClick_Create();
            }, ["1222 " + Hex((ushort)1029, "Fox12")]),
            (() =>
            {
                Show<InventoryUI>();
                name.OnCloseButton();
            }, ["30053 " + Hex("Neo")]),
            (() =>
            {
                country.Country_set.TouchButton(2);
                country.OnChangeButton();
            }, ["30092 " + Hex(2)]),
            (country.OnCloseButton, ["32000 " + Hex("Neo")]),
            (Get<Popup_Account_withdrawal>().Tuch_withdrawal, ["30008"]));
    }

    [Fact]
    public void The_lobby()
    {
        User.id = 70000;
        var lobby = Get<Lobby_MainUI>();
        var bar = Get<LobbyTopUI>();
        bar.Owner.SetActive(true);
        var rooms = Get<Lobby_WaitingRoomUI>();
        Check(
            (lobby.RequestProfile, ["1302 " + Hex(70000)]),
            (lobby.OnClick_MyProfileOn, ["32000 " + Hex("Neo")]),
            (lobby.XMas_Attendance_REQ, ["30080"]),
            (lobby.ExitTap, ["1206"]),
            (lobby.CheckBalance, ["1214"]),
            (lobby.OnClick_GotoTutorialRractice, ["202"]),
            (lobby.OnClick_GotoTutorialRractice,
                ["212 " + Hex((byte)29, "Tutorial_Rractice_GameRoom", (byte)2, (byte)1, (byte)0, (byte)0, "", (byte)0, (byte)0, "", (byte)0, (byte)0)]),
            (lobby.OnClick_GotoTutorialRractice, ["320"]),
            (bar.OnClick_Emblem, ["1204 00000800"]),
            (bar.OnClick_BattlePass, ["30066"]),
            (bar.OnClick_MailBox, ["30014 " + Hex("A")]),
            (() => bar.OnClick_Event(false), ["2400"]),
            (() =>
            {
                bar.OnClick_Inventory(0);
                Host.Run(0.3);
            }, ["24005 " + Hex(0, 0), "1204 00000400", "1214"]),
            (() =>
            {
                rooms.selectRoomObj = null;
                rooms.GoRoom(false, 3);
            }, []));
    }

    [Fact]
    public void A_room()
    {
        (User.id, User.my_channel) = (9, 11);
        (Room.room_type, Room.map, Room.max_user_count, Room.success_played_game) = ((byte)EGameModeType.MODETYPE_TEAM, 57, 12, true);
        Room.room_userdata[9] = new() { id = 9, nickname = "Neo", captain = true };
        Room.room_userdata[300] = new() { id = 300, nickname = "Trinity", pos = 7, ready = (byte)StatusType.Ready };
        User.kx_ware.Add(new() { iware = [101] });
        var list = SceneObject.Create("List");
        var entries = Enumerable.Range(0, 5).Select(_ => SceneObject.Create("Entry")).ToArray();
        foreach (var entry in entries)
            entry.Transform.SetParent(list.Transform, false);

        var room = Get<Lobby_EnterRoomUI>();
        Check(
            (() => room.OnOpen([]), ["316 04", "324 00", "204 0B01"]),
            (room.GameServer_GameStart_Req, ["320"]),
            (() =>
            {
                (room.gameStartReqCheck, Room.isIntrudeCheck) = (false, true);
                room.GameServer_GameStart_Req();
            }, ["1202 000000"]),
            (room.OnClick_Ready, ["318 00000100"]),
            (() => room.ChangeSlot(3), ["328 03"]),
            (room.OnClick_ClanTeamChange, ["30078"]),
            (() => room.Recive_Select_Userinfo("Trinity"), []),
            (room.RequestProfile, ["32000 " + Hex("Trinity")]),
            (room.ForcedLeaveRoom_REQ, ["330 2C01"]),
            (room.OnClick_Invite_Req, ["204 0B00"]),
            (() => room.OnClick_ModeChange(entries[3]), ["1304 00", "1308 0E"]),
            (() => room.OnClick_ModeConditionChange(entries[0]), ["1310 05"]),
            (() => room.OnClick_ModeOptionChange(entries[1]), ["1318 00"]),
            (() => room.OnClick_Third(true), ["1304 01"]),
            (() => room.OnClick_Intrude(true), ["1314 01"]),
            (() => room.MapChange_REQ((MAP_INDEX)7), ["316 07"]),
            (room.GameServer_LeaveRoom_Req, ["300"]),
            (() =>
            {
                (Room.room_type, room.practiceStart) = ((byte)EGameModeType.MODETYPE_TRAINING, true);
                room.OnOpen([]);
            }, ["1310 0A"]));
    }

    /// <summary>The way to another game server, each step of which is the answer to a message.</summary>
    [Fact]
    public void Another_server()
    {
        (User.my_usn, User.loginserver_id, User.timestamp) = (77, 3, 0xFEDCBA98);
        (User.platform_id, User.platform_type) = ("neo", PlatformType.Google);
        User.selecting_server = true;
        var picker = Get<ServerSelectUI>();
        picker.selectedServer = 5;
        var key = GameNet.Instance.PublicKey;
        Check(
            (picker.GameServer_Platform_ServerIP_Req, ["30024 0500"]),
            (() => Tell(95, 0, "127.0.0.9"), ["700"]),
            (() => Tell(49), []),
            (() =>
            {
                GameNet.TCP!.ConnectedServerType = NetContent.eServerType.SessionServer;
                Tell(49);
            }, ["56 " + Hex(77, 0xFEDCBA98, (ushort)3)]),
            (() => Tell(99), ["100 " + Hex((ushort)3, 77, 140, key)]),
            (() => Tell(101, (byte)0, (ushort)1, 0u), ["102 " + Hex(0, 0, "guest_194263", "0010", Network_Title.GetLocalIPAddress())]),
            (() => Tell(103, true), ["115 " + Hex("neo", 5)]),
            (() => Tell(20701, 0), ["104 00"]),
            (() => Tell(105, (byte)2, "Full", (ushort)46, (ushort)50, 0, "Free", (ushort)45, (ushort)50, 0), ["110 02"]),
            (() => Tell(111, 0, 4, true), ["1702 00"]));
        Assert.Equal(("127.0.0.9", 5, 4), (GameNet.Instance.ChangeGameServerIP, User.my_server, User.my_channel_type));
    }
}
