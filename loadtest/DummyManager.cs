using System.Collections;

namespace Ironveil.LoadTest;

/// <summary>
/// One bot. It has a method for each step of a session, using the client's own network code. <see
/// cref="DummyScript"/> calls them in order.
/// </summary>
public sealed partial class DummyManager : Component
{
    /// <summary>The character that a bot buys if it has none.</summary>
    const int FirstCharacter = 18;

    [NotStored] public Network_Title? Network_Title;
    [NotStored] public LoginUI? LoginUI;
    [NotStored] public Lobby? Lobby;
    [NotStored] public Network_Lobby? Network_Lobby;
    [NotStored] public Ingame? Ingame;
    [NotStored] public Network_Ingame? Network_Ingame;

    /// <summary>The index in the list of bots, or -1.</summary>
    [NotStored] public int index;

    /// <summary>The ids with which the bot enters the match server.</summary>
    [NotStored] public List<ushort> thread_ID = [];

    /// <summary>The threads of <see cref="Thread_Run"/>.</summary>
    [NotStored] public List<Thread> thread_List = [];

    /// <summary>The last number that was added to <see cref="Input_ID"/>.</summary>
    int ID_cnt;

    /// <summary>The first bot that was started.</summary>
    public static DummyManager? inst { get; private set; }

    public bool is_Title { get; private set; }

    public bool is_Lobby { get; private set; }

    public bool is_InGame { get; private set; }

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static MainThreadDispatcher Main => MainThreadDispatcher.Instance;

    protected override void WhenStarted()
    {
        if (inst == null)
            inst = this;

        CSVManager.instance.ReadAllCsv();
        var isLauncher = mypath_Text != null;
        if (isLauncher)
            Run_Path();
    }

    /// <summary>Finds the components of the three phases in the scene, and starts with the sign-in.</summary>
    public void Dummy_Init()
    {
        static T? Find<T>(string name) where T : class => SceneObject.Find(name)?.GetBelow<T>(includeHidden: true);

        Network_Title ??= Find<Network_Title>("Dummy_Title");
        LoginUI ??= Find<LoginUI>("Dummy_Title");
        Lobby ??= Find<Lobby>("Dummy_Lobby");
        Network_Lobby ??= Find<Network_Lobby>("Dummy_Lobby");
        Ingame ??= Find<Ingame>("Dummy_InGame");
        Network_Ingame ??= Find<Network_Ingame>("Dummy_InGame");
        Dummy_Connect();
    }

    /// <summary>Finds the bot's index and starts with the sign-in.</summary>
    public void Dummy_Connect() => Main.Enqueue(() =>
    {
        index = DummyInfo.instance.dummyGlobal.DM_List.IndexOf(this);
        SetPhase(title: true);
    });

    public void Dummy_RunAsync() => Dummy_Connect();

    /// <summary>
    /// Starts as many threads as <see cref="Dummy_Number"/> says, one every two seconds. Each of them only connects
    /// this bot again. The load test doesn't use this.
    /// </summary>
    public IEnumerator Thread_Run()
    {
        var main = Main;
        for (var i = int.TryParse(Dummy_Number, out var count) ? count : 0; i > 0; i--)
        {
            thread_List.Add(new Thread(() => main.Enqueue(Dummy_Connect)) { IsBackground = true });
            thread_List[^1].Start();
            yield return Wait.Seconds(2);
        }
    }

    /// <summary>
    /// Keeps a thread of <see cref="DummyRunThread.Run_Thread"/> alive for a while. Don't call this on the main
    /// thread.
    /// </summary>
    public static void Test_Update() => Thread.Sleep(TimeSpan.FromSeconds(20));

    public void ConnectLoginServer(LobbyUserData lobbyuserData, bool[] connect_check, bool[] new_user_check)
    {
        var link = GameNet.TCP!;
        if (link.IsConnected())
            link.Disconnect();

        lobbyuserData.session_server_connect = false;
        Array.Clear(connect_check);
        Array.Clear(new_user_check);
        GameNet.Instance.IP = Dummy_IP.Length > 0 ? Dummy_IP : DefaultAddress;
        GameNet.Instance.Port = Client.Ports.Session;
        link.Connect(GameNet.Instance.IP, GameNet.Instance.Port, NetContent.eServerType.SessionServer);
        LoginData_Setting();
    }

    public void LoginData_Setting() => Main.Enqueue(() =>
    {
        User.platform_id = Dummy_ID + Settings.Get("BotMailDomain");
        User.platform_type = PlatformType.Google;
        User.nCode = 0;
        GameNet.TCP?.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_LOGIN_REQ, packet =>
        {
            packet.Write((int)User.platform_type);
            packet.Write(User.platform_id);
            packet.Write(User.nCode);
            packet.Write("EditorEmail"); // e-mail address
            packet.Write(0); // device system
        });
    });

    /// <summary>Signs in by pressing the button of a real sign-in screen instead.</summary>
    public void DummyLogin() => LoginUI?.OnClick_PlatformInfo_Req();

    public void Create_NickName()
    {
        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_SAVENICKNAME_REQ, packet => packet.Write(Dummy_ID));
        UIManager.instance.Wait();
    }

    public void IntoLobby() => Main.Enqueue(() =>
    {
        SetPhase(lobby: true);
        if (Tutorial.IsTutorial())
        {
            Tutorial.Instance.tutorial_Type = Tutorial_Type.Release;
            Tutorial.Instance.ServerPacketTutorialNextStage((int)Tutorial_Type.Release);
            Tutorial.Instance.ServerPacketReward();
        }

        if (User.kx_character.Count == 0)
            Buy_Character();

        Lobby?.RemoveTimeleftZeroItem();
        Lobby_GameServer_UserListChannel_Req();
        Lobby_DEVICENUMBER_REQ();
        Lobby_EndClientLoading_Req();
    });

    public void Buy_Character() => GameNet.TCP?.Send(GameServer_Client_ProtocolList_Expansion.KX_BUYCHARACTER_REQ,
        packet => packet.Write(FirstCharacter));

    public void Lobby_GameServer_UserListChannel_Req() => Client.Network_Title.GameServer_UserListChannel_Req();

    public void Lobby_DEVICENUMBER_REQ() =>
        GameNet.TCP?.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_DEVICENUMBER_REQ,
            packet => packet.Write(JavaPlugin.instance.GetUniqueIdntifier()));

    public void Lobby_EndClientLoading_Req() =>
        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_ENDCLIENTLOADING_REQ, packet => packet.Write(false));

    /// <summary>Asks whether a quick match is possible.</summary>
    public void Servival_QuickMatch() =>
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_QUICKMATCH_CHECK_REQ);

    /// <summary>Requests a quick match.</summary>
    public void Lobby_QuickJoin()
    {
        GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList.KX_SEARCHINSERVER_REQ);
        var room = UserInfo.instance.myStats.gameRoomData;
        room.room_userdata.Clear();
        room.isquick_match = true;
    }

    public void Dummy_Save_ID(ushort id)
    {
        if (!thread_ID.Contains(id))
            thread_ID.Add(id);
    }

    /// <summary>Asks the match server for entry with each saved id.</summary>
    public IEnumerator InGame_Set_Insert_ID()
    {
        foreach (var id in thread_ID.ToArray())
        {
            InGameSend.ConnectDedicateServer(id, reconnectFlag: 0);
            yield return Wait.Seconds(0.5);
        }
    }

    public void Dummy_Into_InGame() => InGame_Setting();

    public void InGame_Setting() => SetPhase(match: true);

    /// <summary>Starts two coroutines that only write to the log.</summary>
    public void Dummy_InGameData_Send()
    {
        Log.Info("Dummy Ingame Data Send Start !!");
        StartRoutine(Send_HeartBeat());
        StartRoutine(Send_MoveState());
    }

    public IEnumerator Send_HeartBeat() => Repeat("Dummy On Send HEARTBIT", 1);

    public IEnumerator Send_MoveState() => Repeat("Dummy On Send PLAYER_MOVESTATE", 0.2);

    /// <summary>
    /// Sets the next id: <see cref="Input_ID"/>, or "000" for a bot without an id, and the next number. The load test
    /// doesn't use this, because <see cref="DummyRunThread"/> sets the ids.
    /// </summary>
    public void Dummy_Insert_ID_Check()
    {
        Dummy_ID = (Dummy_ID.Length == 0 ? "000" : Input_ID) + ++ID_cnt;
        Log.Info("[Dummy Test] Dummy Insert ID : " + Dummy_ID);
    }

    static IEnumerator Repeat(string line, double seconds)
    {
        while (true)
        {
            Log.Info(line);
            yield return Wait.Seconds(seconds);
        }
    }

    /// <summary>Enables the message receiver of one phase, as changing the scene does in the game.</summary>
    void SetPhase(bool title = false, bool lobby = false, bool match = false)
    {
        is_Title = title;
        is_Lobby = lobby;
        is_InGame = match;
        Network_Title?.Enabled = title;
        Network_Lobby?.Enabled = lobby;
        Network_Ingame?.Enabled = match;
    }
}
