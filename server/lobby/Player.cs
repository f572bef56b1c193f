namespace Ironveil.Server;

/// <summary>Somebody on a game server. Who it is follows from the connection, never from what a message says.</summary>
public sealed class Player(Link link)
{
    public Link Link => link;

    /// <summary>None before the session server's admission has been shown.</summary>
    public Account Account { get; set; } = null!;

    /// <summary>What other players know this one by: 1 to 59999; 0 before the player's data has gone out.</summary>
    public ushort Id { get; set; }

    public Channel? Channel { get; set; }

    /// <summary>Where the player is going.</summary>
    public LobbyServer? NextServer { get; set; }

    /// <summary>The player has got his data and may do whatever the lobby offers.</summary>
    public bool IsIn => Id != 0;
}
