namespace Ironveil.Server;

/// <summary>A bot in the lobby.</summary>
public sealed class LobbyBot(Player player)
{
    public Player Player => player;

    /// <summary>The time of the next action, by <see cref="Loop.Time"/>.</summary>
    public double NextAction { get; set; }
}
