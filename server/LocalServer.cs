using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The servers that the game talks to, for one machine: the manager file, the session server and the game servers.
/// Answers are written field by field here and read field by field in the client, so a wrong order shows.
/// </summary>
public sealed class LocalServer : IDisposable
{
    readonly ManagerFileServer managerFile;
    readonly SessionServer session;
    readonly List<LobbyServer> lobbies = [];
    readonly Dictionary<Account, Player> present = [];
    readonly TaskCompletionSource ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int requestsSeen;
    double idleSince;

    /// <summary>Starts to listen. Fails when something else listens there already or uses the folder.</summary>
    public LocalServer(ServerOptions options)
    {
        Options = options;
        Store = new Store(options.Folder);
        Loop = new Loop(options.Clock, Store);
        Loop.Broke += End;
        Till = new Till(this);
        Shop = new Shop(this);
        Post = new Post(this);
        MatchEnded += MissionArea.Count;
        MatchEnded += ExchangeArea.Earn;
        Arrived += ShopArea.TellWebShopId;
        Admissions = new Admissions(Loop);
        managerFile = new ManagerFileServer(options.ManagerFile);
        session = new SessionServer(this);
        Recruiter = new Recruiter(this);
        Armourer = new Armourer(this);
        _ = new Honours(this);
        try
        {
            Accounts = new AccountStore(Store, options.Folder) { HasTutorial = options.HasTutorial };
            Community = new Community(this);
            _ = Loop.Do(Recruiter.Settle);
            StartLobbies();
            managerFile.Start(options.Address, options.ManagerPort);
            // The client looks for this one: when it answers, all the others do.
            session.Start(options.Address, options.SessionPort);
        }
        catch
        {
            Dispose();
            throw;
        }

        idleSince = Loop.Time;
        _ = Loop.Do(WatchIdleness);
    }

    /// <summary>Somebody signs in. His data has not gone out yet, and what has run out is gone.</summary>
    public event Action<Account>? SigningIn;

    /// <summary>A player has come to a game server, or has left it without being on another.</summary>
    public event Action<Player>? Arrived, Departed;

    /// <summary>A person has played a match to its end and got his reward. Comes once for each of them.</summary>
    public event Action<Player, MatchResult>? MatchEnded;

    public ServerOptions Options { get; }

    public Loop Loop { get; }

    public Store Store { get; }

    public AccountStore Accounts { get; } = null!;

    public Community Community { get; } = null!;

    public Till Till { get; }

    public Shop Shop { get; }

    public Gifts Gifts { get; } = new();

    public Post Post { get; }

    public Random Chance => Options.Chance;

    public Admissions Admissions { get; }

    public Catalogue Catalogue { get; } = new();

    public Arenas Arenas { get; } = new();

    public Recruiter Recruiter { get; }

    public Armourer Armourer { get; }

    public IReadOnlyList<LobbyServer> Lobbies => lobbies;

    /// <summary>Open connections to the session server and the game servers.</summary>
    public int LinkCount => session.LinkCount + lobbies.Sum(l => l.LinkCount);

    /// <summary>Ends when nobody has used the server for a while.</summary>
    public Task Ended => ended.Task;

    internal void EndMatchOf(Player player, MatchResult result) => MatchEnded?.Invoke(player, result);

    public LobbyServer? FindLobby(ushort number) => lobbies.Find(l => l.Number == number);

    /// <summary>Who plays with an account now, on whichever game server.</summary>
    public Player? FindPlayer(Account? account) => account is null ? null : present.GetValueOrDefault(account);

    /// <summary>uint16 count, then each game server.</summary>
    public void DescribeLobbies(Packet packet)
    {
        packet.Write((ushort)lobbies.Count);
        foreach (var lobby in lobbies)
            lobby.Describe(packet);
    }

    /// <summary>Ends the link that an account has to a game server: it can play only once at a time.</summary>
    public void PutOut(Account account)
    {
        if (FindPlayer(account) is not { } player)
            return;

        player.Send(KX_FORCEDDISCONNECTUSER_ACK);
        player.Close();
    }

    internal void SignIn(Account account)
    {
        account.RemoveRunOut(Loop.Now);
        SigningIn?.Invoke(account);
    }

    internal void Arrive(Player player)
    {
        present[player.Account] = player;
        Arrived?.Invoke(player);
    }

    internal void Depart(Player player)
    {
        // The account may have come back over another link.
        if (FindPlayer(player.Account) == player && present.Remove(player.Account))
            Departed?.Invoke(player);
    }

    /// <summary>Asks the server to end; may be called from anywhere.</summary>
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
                // Not every system knows more than one address of its own. One game server is enough to play.
            }
        }
    }

    void WatchIdleness()
    {
        if (LinkCount > 0 || managerFile.Answered != requestsSeen)
            idleSince = Loop.Time;

        requestsSeen = managerFile.Answered;
        if (Loop.Time - idleSince >= Options.IdleEnd.TotalSeconds)
            ended.TrySetResult();
        else
            Loop.After(TimeSpan.FromSeconds(1), WatchIdleness);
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
