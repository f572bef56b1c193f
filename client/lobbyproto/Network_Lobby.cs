namespace Ironveil.Client;

/// <summary>Takes the game server's messages while the player is in the lobby.</summary>
[Later]
public class Network_Lobby : Component
{
    /// <summary>The name that the player asked for with an item, until the server has answered.</summary>
    public static string Restore { get; set; } = "";
}
