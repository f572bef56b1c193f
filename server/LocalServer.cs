using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The servers that the game connects to, for one machine: the manager file, the session server and the game servers.
/// Messages are written here and read in the client by separate code, so that tests notice if the fields differ.
/// </summary>
public sealed class LocalServer : IDisposable
{
    readonly ManagerFileServer managerFile;
    readonly SessionServer session;
    readonly List<LobbyServer> lobbies = [];
    readonly Dictionary<Account, Player> online = [];
    readonly Rentals rentals;
    readonly TaskCompletionSource ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int lastRequestCount;
    double idleSince;

    /// <summary>Starts to listen. Throws if another program uses the address or the folder.</summary>
    public LocalServer(ServerOptions options)
    {
        Options = options;
        Store = new Store(options.Folder);
        Loop = new Loop(options.Clock, Store);
        Loop.SavingFailed += End;
        Transactions = new Transactions(this);
        Shop = new Shop(this);
        Post = new Post(this);
        MatchEnded += MissionArea.Count;
        MatchEnded += ExchangeArea.GiveCoins;
        PlayerEntered += ShopArea.SendWebShopId;
        LoginTickets = new LoginTickets(Loop);
        managerFile = new ManagerFileServer(options.ManagerFile);
        session = new SessionServer(this);
        BotPool = new BotPool(this);
        WeaponLender = new WeaponLender(this);
        rentals = new Rentals(this);
        // It handles MatchEnded, so nothing else needs to know it.
        _ = new Achievements(this);
        try
        {
            Accounts = new AccountStore(Store) { HasTutorial = options.HasTutorial };
            Community = new Community(this);
            _ = Loop.Do(BotPool.CreateBots);
            StartLobbies();
            managerFile.Start(options.Address, options.ManagerPort);
            // Start this one last: the client checks it to find out whether the servers are running.
            session.Start(options.Address, options.SessionPort);
        }
        catch
        {
            Dispose();
            throw;
        }

        idleSince = Loop.Time;
        _ = Loop.Do(CheckIdle);
    }

    /// <summary>Raised when somebody signs in, after expired items were removed and before any data is sent.</summary>
    public event Action<Account>? SigningIn;

    /// <summary>Raised when a player has entered a game server, or has left it without changing to another.</summary>
    public event Action<Player>? PlayerEntered, PlayerLeft;

    /// <summary>Raised once for each person who played a match to its end, after the reward was given.</summary>
    public event Action<Player, MatchResult>? MatchEnded;

    public ServerOptions Options { get; }

    public Loop Loop { get; }

    public Store Store { get; }

    public AccountStore Accounts { get; } = null!;

    public Community Community { get; } = null!;

    public Transactions Transactions { get; }

    public Shop Shop { get; }

    public Gifts Gifts { get; } = new();

    public Post Post { get; }

    public Random Random => Options.Random;

    public LoginTickets LoginTickets { get; }

    public Catalogue Catalogue { get; } = new();

    public Arenas Arenas { get; } = new();

    public BotPool BotPool { get; }

    public WeaponLender WeaponLender { get; }

    public IReadOnlyList<LobbyServer> Lobbies => lobbies;

    /// <summary>The number of open connections to the session server and the game servers.</summary>
    public int LinkCount => session.LinkCount + lobbies.Sum(l => l.LinkCount);

    /// <summary>Completes when nobody has used the server for a while, or when it can't save any more.</summary>
    public Task Ended => ended.Task;

    internal void RaiseMatchEnded(Player player, MatchResult result) => MatchEnded?.Invoke(player, result);

    public LobbyServer? FindLobby(ushort number) => lobbies.Find(l => l.Number == number);

    /// <summary>The player who uses an account now, on any game server.</summary>
    public Player? FindPlayer(Account? account) => account is null ? null : online.GetValueOrDefault(account);

    /// <summary>uint16 count, then each game server.</summary>
    public void DescribeLobbies(Packet packet)
    {
        packet.Write((ushort)lobbies.Count);
        foreach (var lobby in lobbies)
            lobby.Describe(packet);
    }

    /// <summary>
    /// Closes the connection of an account to a game server, because an account can only be used once at a time.
    /// </summary>
    public void Disconnect(Account account)
    {
        if (FindPlayer(account) is not { } player)
            return;

        player.Send(KX_FORCEDDISCONNECTUSER_ACK);
        player.Close();
    }

    internal void SignIn(Account account)
    {
        rentals.RemoveExpired(account);
        SigningIn?.Invoke(account);
    }

    internal void SetOnline(Player player)
    {
        online[player.Account] = player;
        PlayerEntered?.Invoke(player);
    }

    internal void SetOffline(Player player)
    {
        // The account may have returned over another connection.
        if (FindPlayer(player.Account) == player && online.Remove(player.Account))
            PlayerLeft?.Invoke(player);
    }

    /// <summary>Asks the server to stop. Can be called from any thread.</summary>
    public void End() => ended.TrySetResult();

    void StartLobbies()
    {
        foreach (var address in Options.GameServers.Append(Options.ClanServer).OfType<IPAddress>())
        {
            var lobby = new LobbyServer(this, (ushort)lobbies.Count, address);
            try
            {
                lobby.Start(address, Options.LobbyPort);
                lobbies.Add(lobby);
            }
            catch (SocketException) when (lobbies.Count > 0)
            {
                // Some systems have only one loopback address. One game server is enough to play.
            }
        }
    }

    /// <summary>Ends the server when nobody uses it any more, or when its database was deleted.</summary>
    void CheckIdle()
    {
        // Throws if the database was deleted. The loop catches this and raises SavingFailed, which calls End.
        Store.File.CheckFileExists();
        if (LinkCount > 0 || managerFile.Answered != lastRequestCount)
            idleSince = Loop.Time;

        lastRequestCount = managerFile.Answered;
        if (Loop.Time - idleSince >= Options.IdleTimeout.TotalSeconds)
            ended.TrySetResult();
        else
            Loop.After(TimeSpan.FromSeconds(1), CheckIdle);
    }

    public void Dispose()
    {
        managerFile.Dispose();
        session.Dispose();
        foreach (var lobby in lobbies)
            lobby.Dispose();

        Loop.Dispose();
        Store.Dispose();
        ended.TrySetResult();
    }
}
