using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// The whole game, starting with its title scene, and a free loopback address for a test's server. Game time runs
/// faster than real time, but slowly enough for the network.
/// </summary>
public abstract class StartupFixture : EngineFixture
{
    /// <summary>
    /// The line of the manager file that says that the servers are open for version 3. The client uses the line
    /// "Android" on every system.
    /// </summary>
    protected const string Open = "Android,3,,true,,,";

    protected static readonly string Address = OwnAddress.First;

    readonly Dictionary<string, string> settings = new()
    {
        ["SessionServer"] = Address,
        ["ManagerFile"] = $"http://{Address}:{Ports.Manager}/ManagerFile.txt",
    };

    /// <summary>The server that was started last.</summary>
    LocalServer? server;

    protected StartupFixture()
    {
        foreach (var (name, value) in settings)
            Environment.SetEnvironmentVariable("KX_" + name, value);

        // The player has accepted the terms of service.
        Preferences.Set(LoginUI.ServiceCheck, "TRUE");
    }

    protected static UIManager Screens => UIManager.instance;

    protected static TextUI Message => Screens.GetUI<TextUI>(true)!;

    protected static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    protected void Set(string name, string value)
    {
        settings[name] = value;
        Environment.SetEnvironmentVariable("KX_" + name, value);
    }

    protected LocalServer StartServer(string managerFile = Open) => server = new(Options(managerFile));

    protected ServerOptions Options(string managerFile) => new()
    {
        Address = IPAddress.Parse(Address),
        GameServers = [IPAddress.Parse(Address)],
        AddressKey = Settings.Get("AddressKey"),
        ManagerFile = managerFile,
        Folder = Path.Combine(Data, "server"),
    };

    /// <summary>Runs a change on the server's loop.</summary>
    protected static void OnServer(LocalServer server, Action change) =>
        server.Loop.Do(change).GetAwaiter().GetResult();

    /// <summary>Set this while a test halts the server. Otherwise, the next frame would wait for it forever.</summary>
    protected bool IsServerHalted { get; set; }

    protected override void WaitForServer()
    {
        if (server is not null && !IsServerHalted)
            OnServer(server, () => { });
    }

    protected void PlayUntilOpen<T>() where T : UIBase =>
        PlayUntil(() => UIManager.instance != null && Screens.IsOpen<T>());

    /// <summary>Signs in as a player does on the sign-in screen.</summary>
    protected void SignIn(string name)
    {
        PlayUntilOpen<LoginUI>();
        var login = Screens.GetUI<LoginUI>(false)!;
        login.id.Text = name;
        login.GoogleLoginButton();
    }

    public override void Dispose()
    {
        if (GameNet.Instance != null)
            GameNet.Instance.Destroy();

        foreach (var name in settings.Keys)
            Environment.SetEnvironmentVariable("KX_" + name, null);

        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
