namespace Ironveil.Tests;

/// <summary>What the client still knows of the last account and the last room when a match begins.</summary>
public class LeftoversTests
{
    public enum Before
    {
        Nothing,
        AnotherRoom,
        AnotherAccount,
    }

    /// <summary>Fields that count, or depend on chance, the time or the folder.</summary>
    static readonly HashSet<string> Different =
    [
        "ByteQueue._read_position", "ByteQueue._write_position", "ByteQueue.dataSize", "FirebaseScript.timeoutAt",
        "FolderPackStore.device", "GameNet.checkLatencyTime", "GameNet.dedicate_port", "GPGSscript.attempt",
        "IdentityUser.IdToken", "KX_CHANNELUSER.id", "LobbyUserData.id", "NetContent.AwaitsAnswer",
        "NetContent.QuietSince", "OpenRequests.lastMessage", "PacketWriter._pool", "PDAManager.progressText",
        "UIManager.moves", "UIManager.OpenCount",
        // The server gives out new numbers.
        "KX_GAMEROOM_USERINFO.id", "KX_GAMEROOM_USERINFO.id_in_room", "UserInfo.GameID",
        // The next match and the next room set these.
        "GameRoomData.isObserverUI", "GameRoomData.max_user_count",
        // It has no state, and is created on first use.
        "KXO_Math._instance",
        // These objects are new in each match.
        "Character.MyPlayer", "InGameUI.m_instance", "Ingame.Instance", "Network_Ingame.MyCharacter",
    ];

    /// <summary>Fields and classes that don't belong to an account or a room.</summary>
    static readonly HashSet<string> Unchanged =
    [
        // The connection. The next login sets all of this, but needs it before.
        "DeadConnection", "SessionErrorChecker", "LobbyUserData.my_server", "LobbyUserData.my_server_type",
        "LobbyUserData.loginserver_id", "LobbyUserData.session_server_connect", "LobbyUserData.plaform_login_ack",
        "LobbyUserData.platform_type", "LobbyUserData.platform_id", "LobbyUserData.selecting_server",
        // What a popup was opened for, or has requested. Each popup sets it again before it is read.
        "InventoryDestoryPopup", "Lobby_EventPageUI.dailyItemReward", "Lobby_OptionUI.openType",
        "Network_Lobby.Restore", "Popup_Country_Change.saveNcode",
        // Switches for developers, and the end of the program.
        "TurnOff_UI", typeof(MonoSingleTon<>).Name,
        // The player's options decide most of these. The test lets a spectator change the others.
        nameof(Quality),
    ];

    static readonly Lazy<Dictionary<string, string>> Expected = new(() => StartMatch(Before.Nothing));

    sealed class Client : StartupFixture
    {
        /// <summary>Returns what the client knows in the lobby and in the match.</summary>
        public Dictionary<string, string> StartMatch(Before before)
        {
            using var server = StartServer();
            OnServer(server, () =>
            {
                foreach (var name in new[] { "First", "Second" })
                {
                    var id = name.ToLowerInvariant() + Settings.Get("MailDomain");
                    server.Accounts.Rename(server.Accounts.FindOrCreate(id), name);
                }
            });
            Scenes.LoadNow("Title");
            if (before != Before.Nothing)
            {
                Enter(before == Before.AnotherAccount ? "First" : "Second");
                StartPractice(MAP_INDEX.MAP_SHANGHAI);
                WatchFromAbove();
                var player = UserInfo.instance.myStats;
                if (before == Before.AnotherAccount)
                    ClientState.Change(Unchanged, player.lobbyuserData, player.gameRoomData, player.clanData,
                        player.characterStats, ChattingManager.instance);
                else
                    ClientState.Change(Unchanged, player.gameRoomData);

                InGameReceive.GoToLobby(true);
                PlayUntilOpen<Lobby_MainUI>();
            }

            if (before == Before.AnotherAccount)
            {
                Screens.GetUI<Lobby_OptionUI>(true)!.LogOutToDo(true);
                PlayUntil(() => !LoadSceneManager.instance.isChanging);
            }

            if (before != Before.AnotherRoom)
                Enter("Second");

            PlayFor(seconds: 1);
            var inLobby = ClientState.Read(Different, UserInfo.instance, ChattingManager.instance);
            StartPractice();
            return inLobby.Concat(ClientState.Read(Different)).ToDictionary();
        }

        void Enter(string name)
        {
            SignIn(name);
            PlayUntilOpen<Lobby_MainUI>();
        }

        void StartPractice(MAP_INDEX map = MAP_INDEX.MAP_REPAIRCENTER)
        {
            Screens.GetUI<Lobby_WaitingRoomUI>(true)!.OnClick_GoPracticeRoom();
            PlayUntilOpen<Lobby_EnterRoomUI>();
            var page = Screens.GetUI<Lobby_EnterRoomUI>(false)!;
            page.MapChange_REQ(map);
            PlayUntil(() => UserInfo.instance.myStats.gameRoomData.map == (byte)map);
            page.GameServer_GameStart_Req();
            PlayUntil(() => Ingame.Instance != null && InGameSend.ReadyToSend && !InputBlock.All);
            PlayFor(seconds: 1);
        }

        /// <summary>The player becomes a spectator who looks down on the map, which has no fog then.</summary>
        void WatchFromAbove()
        {
            Character.MyPlayer!.Remove();
            Character.CreateObserverCahracter(new KX_GAMEROOM_USERINFO { id = 20 },
                Ingame.Instance!.IndividualSpawnPosition[0], _isMine: true, eTEAMFLAG.INDIVIDUAL);
            PlayFor(seconds: 0.2);
            InputManager.GetDown[(int)KeyEvent.Reload] = true;
            Host.Step();
            Assert.False(Quality.Fog);
        }

        void PlayFor(double seconds)
        {
            var end = Clock.Now + seconds;
            PlayUntil(() => Clock.Now > end);
        }
    }

    static Dictionary<string, string> StartMatch(Before before)
    {
        using var client = new Client();
        return client.StartMatch(before);
    }

    [Theory]
    [InlineData(Before.AnotherRoom)]
    [InlineData(Before.AnotherAccount)]
    public void A_match_begins_as_in_a_client_that_has_just_started(Before before)
    {
        var expected = Expected.Value;
        var actual = StartMatch(before);
        var left = expected.Keys.Union(actual.Keys)
            .Where(path => expected.GetValueOrDefault(path) != actual.GetValueOrDefault(path))
            .Select(path => $"{path}: {expected.GetValueOrDefault(path)} | {actual.GetValueOrDefault(path)}");
        Assert.True(!left.Any(), string.Join('\n', left));
    }
}
