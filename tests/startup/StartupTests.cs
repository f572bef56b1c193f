/*
 * Takes the client from the title to the lobby and through the faults that stop it on the way,
 * with a running server or with none. A test prepares the server, the settings or the
 * AppInitializer hooks, loads the Title scene, and then lets the client run until a certain screen
 * is open. What the client needs at its start has to be prepared before the scene is loaded; the
 * refused permission and the unusable data folder are set afterwards, before the client runs on.
 * The helpers that wait, sign in and start servers come from StartupFixture.
 */
using System.Net;
using System.Net.Sockets;
using Ironveil.Game;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The way from the title to the lobby and back, and everything that can prevent it.</summary>
public class StartupTests : StartupFixture
{
    /// <summary>The number of the text about a new version.</summary>
    const int NewVersion = 1611;

    /// <summary>
    /// Short names for the attributes of A_login_that_fails_can_be_repeated, whose arguments have
    /// to be constants.
    /// </summary>
    const int SessionPort = Ports.Session, LobbyPort = Ports.Lobby;

    [Fact]
    public void A_new_player_chooses_a_name_and_returns_to_the_lobby_without_the_popup()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        SignIn("Neo");
        // While the popup isn't open, the comparison with null is false, so this waits for the
        // popup and then for the name that the server proposes.
        PlayUntil(() => Screens.GetUI<Popup_Create_Nickname>(false)?.inputfield.Text.Length > 1);
        var popup = Screens.GetUI<Popup_Create_Nickname>(false)!;
        popup.OnClick_NicknameCheck();
        // The result of the check arrives later, and the name can be created once the popup is
        // ready.
        PlayUntil(() => popup.create_ready);
        popup.OnClick_Create();
        PlayUntilOpen<Lobby_MainUI>();
        // The server has proposed the name that was entered to sign in.
        var nick = User.nick;
        Assert.Equal("Neo", nick);
        Assert.Equal(nick, Screens.GetUI<Lobby_MainUI>(false)!.PlayerName.Value);
        Assert.False(Screens.IsOpen<LoadingUI>());

        Core.instance.BackToTitle(true);
        PlayUntilOpen<LoginUI>();
        Assert.Equal("Neo", Screens.GetUI<LoginUI>(false)!.id.Text);
        // Another case and a trailing space still lead to the account of "Neo", so the lobby opens
        // with the same nickname.
        SignIn("neo ");
        PlayUntilOpen<Lobby_MainUI>();
        Assert.Equal(nick, User.nick);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Ten_returns_to_the_title_leave_no_duplicates()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
        // Counted while the login is open, which is also the state at the end of the loop.
        var before = CountComponents();
        for (var i = 0; i < 10; i++)
        {
            Core.instance.BackToTitle(true);
            // Without this wait, the login screen of the scene that is being left could already
            // satisfy the next line.
            PlayUntil(() => !LoadSceneManager.instance.isChanging);
            PlayUntilOpen<LoginUI>();
        }

        Host.Run(1);
        Assert.Equal(before, CountComponents());
        // The server may notice closed connections late, so the test waits until a single one is
        // left.
        PlayUntil(() => server.LinkCount == 1);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// All running components by class. A second music player, canvas or network object would show up here.
    /// </summary>
    static string CountComponents()
    {
        // Sorting makes the text independent of the order in which the components are found. Equal
        // texts mean the same classes in the same numbers, and a duplicate turns the 1 in its line
        // into a 2.
        var counts = SceneObject.FindAll<Component>()
            .GroupBy(c => c.GetType().Name)
            .Select(g => $"{g.Key} {g.Count()}")
            .Order(StringComparer.Ordinal);
        return string.Join('\n', counts);
    }

    /// <summary>The second field of each line is the newest version of the game. This one is older.</summary>
    [Theory]
    [InlineData(null, Texts.CantReachServers)]
    [InlineData("Android,4,,true,,,", NewVersion)]
    [InlineData("Android, 10 ,,true,,,", NewVersion)]
    public void Reasons_that_prevent_playing_are_shown_and_end_the_game(string? managerFile, int text)
    {
        // Null means that no server runs at all, and a using variable may be null. The version "
        // 10 " has to be read as a number despite its spaces: compared as text, it would come
        // before 4.
        using var server = managerFile is null ? null : StartServer(managerFile);
        Scenes.LoadNow("Title");
        PlayUntilOpen<TextUI>();
        Assert.Equal(TLanguageManager.GetText(text), Message.text.Value);

        Message.Onclick_OK();
        Assert.True(App.IsQuitting);
        // An old version leads the player to the store page. Without a server, no page is opened
        // and the game just ends.
        Assert.Equal(managerFile is null ? [] : [Settings.Get("StorePage")], Host.OpenedAddresses);
    }

    [Fact]
    public void The_log_says_why_the_manager_file_of_another_machine_is_refused()
    {
        var log = new List<string>();
        // Listening starts before the title is loaded, so that the refusal isn't missed. A named
        // function can be removed again below.
        Log.Written += Listen;
        Set("ManagerFile", "http://192.0.2.1/ManagerFile.txt");
        Scenes.LoadNow("Title");
        PlayUntilOpen<TextUI>();
        Log.Written -= Listen;
        Assert.Contains(log, line => line.Contains("must start with https", StringComparison.Ordinal));

        void Listen(LogLevel level, string line) => log.Add(line);
    }

    [Fact]
    public void The_title_is_shown_while_the_local_server_starts()
    {
        var start = new TaskCompletionSource();
        // The client waits for this task, so the start of the server lasts until the test
        // completes it.
        AppInitializer.EnsureServerIsRunning = () => start.Task;
        Scenes.LoadNow("Title");
        PlayUntilOpen<TitleUI>();
        Host.Run(5);
        Assert.True(Screens.GetUI<TitleUI>(false)!.waiting.IsShown);
        Assert.False(Screens.IsOpen<TextUI>());

        // The server has to run before the task completes, because the client then goes on to the
        // login.
        using var server = StartServer();
        start.SetResult();
        PlayUntilOpen<LoginUI>();
    }

    [Fact]
    public void A_port_that_another_program_uses_is_named()
    {
        // Occupying the lobby port is enough for the message; the session port stays free.
        using var program = new TcpListener(IPAddress.Parse(Address), Ports.Lobby);
        program.Start();
        AppInitializer.FindServerFault = LocalServerStarter.FindFault;
        Scenes.LoadNow("Title");
        PlayUntilOpen<TextUI>();
        Assert.Contains($"{Ports.Lobby}", Message.text.Value);
    }

    [Fact]
    public void Each_system_user_has_a_server_and_finds_it_again()
    {
        var address = IPAddress.Parse(Address);
        var folder = Path.Combine(Data, "server");
        var otherFolder = Path.Combine(Data, "server of another user");
        // Nothing listens yet, so the proposed address is chosen.
        Assert.Equal(address, LocalServerStarter.ChooseAddress(address, folder));

        using var server = new TcpListener(address, Ports.Session);
        server.Start();
        // The port is taken now, but the open store in this folder shows that the server is the
        // user's own, so the address stays.
        using (new Store(folder))
            Assert.Equal(address, LocalServerStarter.ChooseAddress(address, folder));

        // No store is open in the other folder, so the listener counts as somebody else's server
        // and another address is chosen.
        var ownAddress = LocalServerStarter.ChooseAddress(address, otherFolder);
        Assert.NotEqual(address, ownAddress);

        // The other user's server runs at its own address when the first one stops.
        server.Stop();
        using var ownServer = new TcpListener(ownAddress, Ports.Session);
        ownServer.Start();
        // The proposed address is free again, but the user's own running server takes precedence
        // over it.
        using (new Store(otherFolder))
            Assert.Equal(ownAddress, LocalServerStarter.ChooseAddress(address, otherFolder));
    }

    [Fact]
    public void A_data_folder_that_cannot_be_written_is_named()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        // There can be nothing below a file.
        App.DataFolder = Path.Combine(Data, "file");
        File.WriteAllText(App.DataFolder, "");
        PlayUntilOpen<TextUI>();
        Assert.Contains(App.DataFolder, Message.text.Value);
        ExpectError("GameOption");
    }

    /// <summary>
    /// A line has the platform, the version, whether the servers are open, the notice and the time. Without a valid
    /// line for this platform, the servers count as closed.
    /// </summary>
    [Theory]
    [InlineData("Android,3,,False,New maps,14:00,", "New maps", "14:00")]
    [InlineData("iOS,3,,true,a,b,", "", "")]
    [InlineData("", "", "")]
    [InlineData("Android,x,,yes,c,d,\r\nAndroid,3,,0,e,f,\r\n\r\nAndroid,3", "e", "f")]
    public void During_maintenance_the_notice_is_shown(string managerFile, string notice, string time)
    {
        // In the last case, the version "x" makes the first line invalid. The second one is valid,
        // and its "0" means closed, so "e" and "f" are shown. The short line at the end doesn't
        // replace it. The line for iOS says open, but doesn't count on this platform.
        using var server = StartServer(managerFile);
        Scenes.LoadNow("Title");
        PlayUntilOpen<InspectionUI>();
        var screen = Screens.GetUI<InspectionUI>(false)!;
        Assert.Equal((notice, time), (screen.NoticeText.Value, screen.InspectionTimeText.Value));
        Assert.False(Screens.IsOpen<LoginUI>());
    }

    [Fact]
    public void Without_a_session_server_the_message_offers_another_try()
    {
        // This serves the manager file alone, so the client gets past that step and fails at the
        // session server. The end of the block frees the port for the complete server.
        using (var web = new ManagerFileServer(Open))
        {
            web.Start(IPAddress.Parse(Address), Ports.Manager);
            Scenes.LoadNow("Title");
            PlayUntilOpen<TextUI>();
        }

        using var server = StartServer();
        // Here, the button tries again instead of ending the game, so the server has to be running
        // by now.
        Message.Onclick_OK();
        PlayUntilOpen<LoginUI>();
        Assert.False(Screens.IsOpen<TextUI>());
    }

    /// <summary>The connection to one of the servers breaks after a certain message.</summary>
    [Theory]
    [InlineData(SessionPort, KX_PLATFORM_LOGIN_ACK)]
    [InlineData(LobbyPort, KX_CHARACTERDATAINDB_NOTICE)]
    [InlineData(LobbyPort, KX_MESSENGER_EX_LOGIN_ACK)]
    public void A_login_that_fails_can_be_repeated(int port, Enum lastMessage)
    {
        using var server = StartServer();
        // A player without a nickname would first have to choose one.
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo@ironveil.example"), "Neo"));
        // The client reaches the server through this network, which can cut the connection at a
        // chosen message.
        using var network = new EmulatedNetwork(OwnAddress.OfNetwork(0), Address, Settings.Get("AddressKey"));
        network.BreaksAt = new BreakPoint(port, lastMessage.Number(), IsClosed: true);
        // Has to be set before the title is loaded, or the client wouldn't connect through the
        // network and nothing would break.
        Set("SessionServer", network.Address.ToString());
        Scenes.LoadNow("Title");
        SignIn("neo");
        PlayUntilOpen<TextUI>();
        Assert.StartsWith(TLanguageManager.GetText(Texts.ConnectionLost), Message.text.Value);

        // From here on, no message breaks the connection, so the second login can succeed.
        network.BreaksAt = null;
        Message.Onclick_OK();
        // The button loads the title again. Signing in before that is finished could use the old
        // screen.
        PlayUntil(() => !LoadSceneManager.instance.isChanging);
        SignIn("neo");
        PlayUntilOpen<Lobby_MainUI>();
    }

    [Fact]
    public void A_refused_permission_ends_the_game()
    {
        Scenes.LoadNow("Title");
        JavaPlugin.instance.JavaClassInstance = new Device { IsPermitted = false };
        Host.Run(1);
        // The refusal alone doesn't end the game, because the system's question may still be open.
        // The client decides when it gets the focus back.
        Assert.False(App.IsQuitting);
        // The player returns from the system's question.
        App.ReportFocus(true);
        Host.Run(1);
        Assert.True(App.IsQuitting);
    }
}
