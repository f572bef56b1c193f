namespace Ironveil.Client;

/// <summary>Reads the messages of the lobby server and of the match server while a match runs.</summary>
[Later]
public class Network_Ingame : Component
{
    /// <summary>Seconds since the match server was last heard.</summary>
    public static float ReceiveElapsed;

    /// <summary>What follows when the lobby server says that the match may go on.</summary>
    public static Action? CanDedicateToDo;

    /// <summary>The last round's end may not be asked for again.</summary>
    public static bool YouCantSendEndReq;

    static Network_Ingame() => Host.Forgetting += () =>
    {
        MyCharacter = null;
        ReceiveElapsed = 0;
        CanDedicateToDo = null;
        YouCantSendEndReq = false;
    };

    /// <summary>The own player. Stays set after the match.</summary>
    public static Character? MyCharacter { get; set; }

    /// <summary>Handles a message of the match server.</summary>
    public static void ReceiveInGameServer(Packet packet)
    {
    }

    /// <summary>Handles a message of the lobby server.</summary>
    public static void ReceiveGameServer(Packet packet)
    {
    }

    /// <summary>Tells the match server that the player leaves.</summary>
    public static void DisconnectDedicate() => InGameSend.ExitPlayerDuringGameREQ();

    public void NetWorkIngameDediCateTodo()
    {
    }

    public static void BackToTitle(bool isOK)
    {
    }
}
