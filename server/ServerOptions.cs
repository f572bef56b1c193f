using System.Net;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The addresses and folders of the local server. The client knows the same port numbers.</summary>
public sealed record ServerOptions
{
    /// <summary>A loopback address (127.0.0.0/8).</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The addresses of the game servers. Each one has its own players and channels.</summary>
    public required IReadOnlyList<IPAddress> GameServers { get; init; }

    /// <summary>The address of an additional game server for clan members only.</summary>
    public IPAddress? ClanServer { get; init; }

    public int ManagerPort { get; init; } = Ports.Manager;

    public int SessionPort { get; init; } = Ports.Session;

    public int LobbyPort { get; init; } = Ports.Lobby;

    /// <summary>The passphrase that encrypts the address of the game server. It must match the client's.</summary>
    public string AddressKey { get; init; } = "";

    /// <summary>
    /// Tells the client whether the service is open: key, version, address, access, notice, time, unused.
    /// </summary>
    public string ManagerFile { get; init; } = "Android,3,,true,,,\n";

    /// <summary>The folder that contains the server's file.</summary>
    public required string Folder { get; init; }

    /// <summary>The number of bots in each channel.</summary>
    public int ComputerPlayers { get; init; }

    /// <summary>
    /// Whether matches without people are simulated completely. Otherwise they only appear to be played.
    /// </summary>
    public bool SimulatesBotMatches { get; init; }

    /// <summary>
    /// The number of checks in a row that a client may leave unanswered in a match. There is one every five seconds.
    /// </summary>
    public int MaxSilentChecks { get; init; } = 6;

    /// <summary>Whether new accounts start with the tutorial.</summary>
    public bool HasTutorial { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>
    /// The source of all random numbers. Only the loop uses it, so a test can provide one with a seed.
    /// </summary>
#pragma warning disable RS0030 // The only place that may use Random.Shared.
    public Random Random { get; init; } = Random.Shared;
#pragma warning restore RS0030

    /// <summary>The server stops after this time without a connection.</summary>
    public TimeSpan IdleTimeout { get; init; } = TimeSpan.FromMinutes(1);

    public static ServerOptions FromSettings()
    {
        var address = IPAddress.TryParse(Settings.Get("SessionServer"), out var given) ? given : IPAddress.Loopback;
        return new ServerOptions
        {
            Address = address,
            GameServers = [address, NextAddress(address)],
            ClanServer = OppositeAddress(address),
            AddressKey = Settings.Get("AddressKey"),
            ManagerFile = Assets.Load<TextAsset>("Server/ManagerFile")?.Text ?? "",
            Folder = FolderOf(address),
            ComputerPlayers = int.TryParse(Settings.Get("ComputerPlayers"), out var count) ? count : 0,
            HasTutorial = true,
        };
    }

    /// <summary>
    /// The folder in which the server at an address of this machine keeps its data. It doesn't depend on the player
    /// whose game has started the server.
    /// </summary>
    public static string FolderOf(IPAddress address)
    {
        if (Settings.Get("ServerData") is { Length: > 0 } given)
            return given;

        return Path.Combine(App.UserFolder, address.Equals(IPAddress.Loopback) ? "server" : $"server-{address}");
    }

    /// <summary>The next address, for the second game server. Clients only know one port.</summary>
    static IPAddress NextAddress(IPAddress address)
    {
        var bytes = address.GetAddressBytes();
        bytes[^1]++;
        return new IPAddress(bytes);
    }

    /// <summary>
    /// An address in the other half of the loopback network, so that local servers can be two addresses apart.
    /// </summary>
    static IPAddress OppositeAddress(IPAddress address)
    {
        var bytes = address.GetAddressBytes();
        bytes[1] ^= 128;
        return new IPAddress(bytes);
    }
}
