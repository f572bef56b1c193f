using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Somebody on a game server: a person behind a link, or a computer player without one. Who it is follows from the
/// connection, never from what a message says.
/// </summary>
public sealed class Player(Link? link)
{
    /// <summary>A client that needs longer than so much news has lost its way.</summary>
    const int MostKept = 5000;

    readonly List<byte[]> kept = [];
    readonly List<byte[]> keptForLobby = [];
    bool isLoading;

    public bool IsComputer => link is null;

    /// <summary>A client of a load test, known by its address: it has no scene and so can simulate nothing.</summary>
    public bool IsBot => Account.Id.EndsWith(Settings.Get("BotMailDomain"), StringComparison.Ordinal);

    /// <summary>None before the session server's admission has been shown.</summary>
    public Account Account { get; set; } = null!;

    /// <summary>What other players know this one by: 1 to 59999; 0 before the player's data has gone out.</summary>
    public ushort Id { get; set; }

    /// <summary>Index of the loadout that the player chose in the lobby. Each sign-in begins with the first one.</summary>
    public int ChosenLoadout { get; set; }

    /// <summary>Index of the loadout that a match begins with: the chosen one, as long as the player still has it.</summary>
    public int StartingLoadout => ChosenLoadout < Account.Loadouts.Count ? ChosenLoadout : 0;

    public Channel? Channel { get; set; }

    /// <summary>The place in a room, if any.</summary>
    public Seat? Seat { get; set; }

    /// <summary>The part in the latest match; it outlasts match and room, for what is settled afterwards.</summary>
    public Fighter? LastPart { get; set; }

    /// <summary>Where the player is going.</summary>
    public LobbyServer? NextServer { get; set; }

    /// <summary>Shown, or on its way in.</summary>
    public ClientScene Scene { get; private set; }

    /// <summary>The player has got his data and may do whatever the lobby offers.</summary>
    public bool IsIn => Id != 0;

    /// <summary>Can take news of the lobby.</summary>
    public bool IsInLobby => Scene == ClientScene.Lobby && !isLoading;

    public bool IsInMatch => Scene == ClientScene.Match && !isLoading;

    /// <summary>Answers a request.</summary>
    public void Send(Message message, Action<Packet>? write = null) => link?.Send(message, write);

    /// <summary>Tells something that the client has not asked for. It waits while the client is deaf.</summary>
    public void Tell(byte[] frame)
    {
        if (link is null)
            return;

        if (!isLoading)
            link.Send(frame);
        else if (kept.Count < MostKept)
            kept.Add(frame);
        else
            link.Close();
    }

    public void Tell(Message message, Action<Packet>? write = null)
    {
        if (link is not null)
            Tell(Link.Pack(message, write));
    }

    /// <summary>Tells something that only the lobby reads. It waits until the client is back there.</summary>
    public void TellInLobby(Message message, Action<Packet>? write = null)
    {
        if (Scene == ClientScene.Match && link is not null)
            keptForLobby.Add(Link.Pack(message, write));
        else
            Tell(message, write);
    }

    /// <summary>The client loads a scene. The old one reads what comes meanwhile, and forgets it.</summary>
    public void Loads(ClientScene scene)
    {
        (Scene, isLoading) = (scene, true);
        if (scene != ClientScene.Lobby)
            return;

        kept.AddRange(keptForLobby);
        keptForLobby.Clear();
    }

    /// <summary>The client has said something that only this scene says.</summary>
    public void Shows(ClientScene scene)
    {
        if (!isLoading || Scene != scene)
            return;

        isLoading = false;
        foreach (var frame in kept)
            link?.Send(frame);

        kept.Clear();
    }

    public void Close() => link?.Close();
}
