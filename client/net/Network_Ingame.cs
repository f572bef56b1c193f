namespace Ironveil.Client;

/// <summary>Reads the messages of the lobby server and of the match server while a match runs.</summary>
[Later]
public class Network_Ingame : Component
{
    /// <summary>Handles a message of the match server.</summary>
    public static void ReceiveInGameServer(Packet packet)
    {
    }
}
