using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// A player on a game server: a person with a connection, or a bot without one. The identity always comes
/// from the connection, never from the contents of a message.
/// </summary>
public sealed class Player(Link? link)
{
    /// <summary>If more messages than this are waiting, the client has stopped responding.</summary>
    const int MaxWaiting = 5000;

    /// <summary>
    /// If more messages than this are waiting, further chat lines and invitations are dropped. Others can send any
    /// number of them.
    /// </summary>
    const int FloodLimit = 500;

    readonly List<byte[]> waiting = [];
    readonly List<byte[]> waitingForLobby = [];
    bool isLoading;

    public bool IsBot => link is null;

    /// <summary>
    /// Whether this is the client of a load test, which is identified by its e-mail address. It has no scene, so it
    /// can't simulate anything.
    /// </summary>
    public bool IsLoadTestBot => Account.Id.EndsWith(Settings.Get("BotMailDomain"), StringComparison.Ordinal);

    /// <summary>Null until the player has been admitted by the session server.</summary>
    public Account Account { get; set; } = null!;

    /// <summary>The id by which other players know this one: 1 to 59999; 0 before the player's data was sent.</summary>
    public ushort Id { get; set; }

    /// <summary>The index of the loadout selected in the lobby. It starts with the first one at each sign-in.</summary>
    public int SelectedLoadout { get; set; }

    /// <summary>
    /// The index of the loadout with which a match starts: the selected one, if the player still has it.
    /// </summary>
    public int StartingLoadout => SelectedLoadout < Account.Loadouts.Count ? SelectedLoadout : 0;

    public Channel? Channel { get; set; }

    /// <summary>The player's seat in a room; null if they aren't in one.</summary>
    public Seat? Seat { get; set; }

    /// <summary>
    /// The player's data in the latest match. It is kept after the player has left the match and the room, because
    /// rewards are paid later.
    /// </summary>
    public Fighter? LastFighter { get; set; }

    /// <summary>
    /// Whether the player has opened the tab of the supply box and waits for its lists. The client also requests the
    /// lists after every message about keys. The server ignores those requests, because an answer opens the page.
    /// </summary>
    public bool IsOpeningSupplyBox { get; set; }

    /// <summary>The game server that the player is changing to.</summary>
    public LobbyServer? NextServer { get; set; }

    /// <summary>The scene that the client shows or is loading.</summary>
    public ClientScene Scene { get; private set; }

    /// <summary>Whether the player has received their data and can use the lobby.</summary>
    public bool IsLoggedIn => Id != 0;

    /// <summary>Whether the client can receive messages for the lobby.</summary>
    public bool IsInLobby => Scene == ClientScene.Lobby && !isLoading;

    public bool IsInMatch => Scene == ClientScene.Match && !isLoading;

    /// <summary>Answers a request.</summary>
    public void Send(Message message, Action<Packet>? write = null) => link?.Send(message, write);

    /// <summary>Sends a message that the client didn't request. It waits while the client loads a scene.</summary>
    public void Notify(byte[] frame)
    {
        if (link is null)
            return;

        if (!isLoading)
            link.Send(frame);
        else if (waiting.Count < MaxWaiting)
            waiting.Add(frame);
        else
            link.Close();
    }

    public void Notify(Message message, Action<Packet>? write = null)
    {
        if (link is not null)
            Notify(Link.Pack(message, write));
    }

    /// <summary>Sends a chat line or an invitation of somebody else.</summary>
    public void NotifyUnlessFlooded(byte[] frame)
    {
        if (waiting.Count < FloodLimit)
            Notify(frame);
    }

    /// <summary>Sends a message that only the lobby reads. It waits until the client is there.</summary>
    public void NotifyInLobby(Message message, Action<Packet>? write = null)
    {
        if (Scene != ClientScene.Lobby && link is not null)
            waitingForLobby.Add(Link.Pack(message, write));
        else
            Notify(message, write);
    }

    /// <summary>Sends an invitation of somebody else that only the lobby reads.</summary>
    public void NotifyInLobbyUnlessFlooded(Message message, Action<Packet> write)
    {
        if (waiting.Count + waitingForLobby.Count < FloodLimit)
            NotifyInLobby(message, write);
    }

    /// <summary>
    /// Called when the client starts to load a scene. Messages sent before it has finished would be read by the old
    /// scene and lost.
    /// </summary>
    public void StartLoading(ClientScene scene)
    {
        Scene = scene;
        isLoading = true;
        if (scene != ClientScene.Lobby)
            return;

        waiting.AddRange(waitingForLobby);
        waitingForLobby.Clear();
    }

    /// <summary>Called after a message that only this scene sends.</summary>
    public void FinishLoading(ClientScene scene)
    {
        if (!isLoading || Scene != scene)
            return;

        isLoading = false;
        foreach (var frame in waiting)
            link?.Send(frame);

        waiting.Clear();
    }

    public void Close() => link?.Close();
}
