using System.Net;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Where the local server listens and keeps its things. The ports are those that the client knows.</summary>
public sealed record ServerOptions
{
    /// <summary>An address of this machine, 127.0.0.0/8.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Addresses of the game servers, each of which has players and channels of its own.</summary>
    public required IReadOnlyList<IPAddress> GameServers { get; init; }

    /// <summary>Address of one more, which lets only members of clans in.</summary>
    public IPAddress? ClanServer { get; init; }

    /// <summary>Goes out in place of a game server's own address, for a link that leads there by a detour.</summary>
    public IPAddress? GameServerAlias { get; init; }

    public int ManagerPort { get; init; } = Ports.Manager;

    public int SessionPort { get; init; } = Ports.Session;

    public int LobbyPort { get; init; } = Ports.Lobby;

    /// <summary>Pass phrase that hides the address of the game server. Must equal the client's.</summary>
    public string AddressKey { get; init; } = "";

    /// <summary>Tells the client whether the service is open: key, version, address, access, notice, time, unused.</summary>
    public string ManagerFile { get; init; } = "Android,3,,true,,,\n";

    /// <summary>Folder of the file with all that the server keeps.</summary>
    public required string Folder { get; init; }

    /// <summary>Computer players in each channel.</summary>
    public int ComputerPlayers { get; init; }

    /// <summary>Computer players really play, and to the end, where no person looks on. Otherwise they only seem to.</summary>
    public bool PlaysUnwatched { get; init; }

    /// <summary>New accounts begin with the tutorial. Otherwise they are past it.</summary>
    public bool HasTutorial { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Decides every draw. Only the loop uses it, so a test can hand in one with a seed.</summary>
    public Random Chance { get; init; } = Random.Shared;

    /// <summary>The server ends when it had no connection for so long.</summary>
    public TimeSpan IdleEnd { get; init; } = TimeSpan.FromMinutes(1);

    public static ServerOptions FromSettings()
    {
        var address = IPAddress.TryParse(Settings.Get("SessionServer"), out var given) ? given : IPAddress.Loopback;
        return new ServerOptions
        {
            Address = address,
            GameServers = [address, Next(address)],
            ClanServer = Across(address),
            AddressKey = Settings.Get("AddressKey"),
            ManagerFile = Assets.Load<TextAsset>("Server/ManagerFile")?.Text ?? "",
            Folder = Path.Combine(App.DataFolder, "server"),
            ComputerPlayers = int.TryParse(Settings.Get("ComputerPlayers"), out var count) ? count : 0,
            HasTutorial = true,
        };
    }

    /// <summary>The second game server's address: the clients know one port only.</summary>
    static IPAddress Next(IPAddress address)
    {
        var bytes = address.GetAddressBytes();
        bytes[^1]++;
        return new IPAddress(bytes);
    }

    /// <summary>In the other half of the loopback net, so that local servers can stand two addresses apart.</summary>
    static IPAddress Across(IPAddress address)
    {
        var bytes = address.GetAddressBytes();
        bytes[1] ^= 128;
        return new IPAddress(bytes);
    }
}
