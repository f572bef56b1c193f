using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client in the lobby of a local server whose clock can be moved forward.</summary>
public abstract class SignedInFixture : NetFixture
{
    protected const string Id = "neo";

    /// <summary>
    /// A message for <see cref="Settle"/> that the game doesn't have, because the answer to one of the game's own
    /// requests could be mistaken for the last answer.
    /// </summary>
    const GameServer_Client_ProtocolList Marker = (GameServer_Client_ProtocolList)65000;

    readonly ManualClock clock;
    readonly int computerPlayers;

    /// <param name="hasGameTime">
    /// Whether the server uses the client's game time. Otherwise its clock runs on its own, so it is faster than the
    /// client on a busy machine.
    /// </param>
    protected SignedInFixture(int computerPlayers = 0, bool hasGameTime = false)
    {
        clock = hasGameTime ? new ManualClock(() => TimeSpan.FromSeconds(Clock.Now)) : ManualClock.Running();
        this.computerPlayers = computerPlayers;
        Server = Start();
        OnServer(() => Server.Accounts.Rename(Account, "Neo"));
        CSVManager.instance.ReadAllCsv();
        DemandExactReading();
    }

    protected LocalServer Server { get; private set; }

    /// <summary>Use this only inside <see cref="OnServer(Action)"/>.</summary>
    protected Account Account => Server.Accounts.FindOrCreate(Id);

    protected static UIManager Screens => UIManager.instance;

    protected static InventoryUI Inventory => Screens.GetUI<InventoryUI>(true)!;

    LocalServer Start()
    {
        var server = new LocalServer(
            Options(Data) with { Clock = clock, Random = new Random(11), ComputerPlayers = computerPlayers });
        OnServer(server, () => server.Lobbies[0].On(Marker, (player, _) => player.Send(Marker)));
        return server;
    }

    protected void OnServer(Action change) => OnServer(Server, change);

    protected override void WaitForServer() => OnServer(() => { });

    /// <summary>Reads something on the server's loop.</summary>
    protected T FromServer<T>(Func<T> read)
    {
        T found = default!;
        OnServer(() => found = read());
        return found;
    }

    protected void Give(params Goods[] goods) =>
        Assert.True(FromServer(() => Server.Transactions.Give(Account, goods).IsDone));

    /// <summary>Signs in like a client that has just started.</summary>
    protected void Enter()
    {
        Screens.DestroyAll();
        Scenes.StartEmpty(nameof(eSceneType.Title));
        LoadSceneManager.instance.currentScene = eSceneType.Title;
        User.session_server_connect = User.already_platform_login = User.plaform_login_ack = false;
        SceneObject.Create("Network_Title").Add<Network_Title>().Initialize();
        SignIn(Id);
        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && User.id != 0);
        Settle();
        Screens.StopWaiting();
    }

    protected void SkipTime(TimeSpan time) => clock.Added += time;

    /// <summary>Stops the server and starts it again this many days later.</summary>
    protected void Restart(int days = 0)
    {
        GameNet.TCP!.Disconnect();
        Server.Dispose();
        SkipTime(TimeSpan.FromDays(days));
        Server = Start();
    }

    /// <summary>
    /// Waits until the client has received all answers to what it has sent, also to the requests that it sends because
    /// of an answer. No game time passes.
    /// </summary>
    protected void Settle()
    {
        var lobby = SceneObject.Find("Network_Lobby")!.Get<Network_Lobby>()!;
        var end = Environment.TickCount64 + 30000;
        while (ReceiveUntilMarker())
        {
            // The client may have answered these messages with further requests.
        }

        // The server answers in order, so everything has arrived once the marker comes back.
        bool ReceiveUntilMarker()
        {
            var hasReceivedAll = false;
            var hasReceivedOthers = false;
            GameNet.TCP!.SendEmpty(Marker);
            for (; !hasReceivedAll; Thread.Yield())
            {
                Assert.True(Environment.TickCount64 < end, "the server does not answer");
                GameNet.TCP.DrainAndWatch(Handle);
            }

            return hasReceivedOthers;

            void Handle(Packet packet)
            {
                if (packet.CommandID == (ushort)Marker)
                {
                    hasReceivedAll = true;
                    return;
                }

                hasReceivedOthers = true;
                lobby.handlers.Handle(packet);
            }
        }
    }

    /// <summary>Checks that client and server agree on money, items, consumables and characters.</summary>
    protected void AssertAgreed() => Assert.Equal(
        FromServer(() => Describe(
            Account.Sp,
            Account.Cash,
            Account.Items.Select(i => (i.Serial, i.Code, i.Condition, i.DaysLeft(Server.Loop.Now), i.Grade)),
            Account.Consumables.Select(c => (c.Code, c.Count, c.DaysLeft(Server.Loop.Now))),
            Account.Characters.Select(c => c.Army))),
        Describe(
            User.salary,
            User.cash,
            User.kx_item.Values.Select(i => (i.iasn, i.itemcode, i.duration, (int)i.timeleft, (int)i.enchant_grade)),
            User.kx_webitem.Values.Select(c => (c.item_code, (int)c.item_count, (int)c.item_timeleft)),
            User.kx_character.Select(c => (int)c.army)));

    static string[] Describe(int sp, int cash, IEnumerable<(int, string, int, int, int)> items,
        IEnumerable<(uint, int, int)> consumables, IEnumerable<int> armies) =>
        [$"{sp} SP", $"{cash} cash", .. items.Order().Select(i => $"item {i}"),
            .. consumables.Order().Select(c => $"consumable {c}"), .. armies.Select(a => $"army {a}")];

    /// <summary>Runs frames like PlayUntil, and moves the server's clock forward in each of them.</summary>
    protected void Hurry(double secondsPerFrame, Func<bool> until) => PlayUntil(() =>
    {
        SkipTime(TimeSpan.FromSeconds(secondsPerFrame));
        return until();
    });

    /// <summary>Goes from the lobby into a running team deathmatch against bots.</summary>
    protected void JoinTeamMatch()
    {
        Screens.GetUI<LobbyTopUI>(false)!.OnClick_QuickJoin();
        PlayUntil(() => FromServer(() => Server.FindPlayer(Account)?.Seat is not null));
        OnServer(() =>
        {
            const byte smallSize = 8;
            var seat = Server.FindPlayer(Account)!.Seat!;
            var settings = seat.Room.Settings;
            settings.Mode = EGameModeType.MODETYPE_TEAMSLAYER;
            // The player has a random slot, which must remain in the room.
            if (seat.Slot < smallSize)
                settings.Size = smallSize;

            settings.Condition = 100;
            settings.Map = (byte)MAP_INDEX.MAP_REPAIRCENTER;
        });
        Hurry(secondsPerFrame: 0.1,
            () => Ingame.Instance != null && Ingame.Instance.IsConnectedDedicate && !InputBlock.All);
    }

    public override void Dispose()
    {
        GameNet.TCP?.Disconnect();
        Server.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
