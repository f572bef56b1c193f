namespace Ironveil.Client;

/// <summary>
/// Reads the messages of the lobby server and of the match server while a match runs, and notices when the match server
/// has gone silent.
/// </summary>
public partial class Network_Ingame : Component
{
    /// <summary>Seconds of silence that are too long.</summary>
    const float Silence = 2;

    /// <summary>Seconds since the match server was last heard.</summary>
    public static float ReceiveElapsed;

    /// <summary>What follows when the lobby server says that the match may go on.</summary>
    public static Action? CanDedicateToDo;

    /// <summary>The last round's end may not be asked for again.</summary>
    public static bool YouCantSendEndReq;

    GameNet? Net;

    static Network_Ingame() => Host.Forgetting += () =>
    {
        MyCharacter = null;
        ReceiveElapsed = 0;
        CanDedicateToDo = null;
        YouCantSendEndReq = false;
    };

    /// <summary>The own player. Stays set after the match.</summary>
    public static Character? MyCharacter { get; set; }

    protected override void WhenEnabled() => Net ??= GameNet.Instance;

    protected override void EveryFrame() => ReciveTCPMessage();

    protected override void EveryStep() => ReciveDedicateMessage();

    void ReciveTCPMessage()
    {
        if (Net != null)
            GameNet.TCP?.DrainAndWatch(ReceiveGameServer);
    }

    void ReciveDedicateMessage()
    {
        if (Net == null)
            return;

        ReceiveElapsed += Clock.StepDelta;
        MessageHandlers.Drain(GameNet.UDP, ReceiveInGameServer);
        if (ReceiveElapsed > Silence && MyCharacter != null && InGameSend.ReadyToSend)
            AskForMatch();
    }

    /// <summary>The match server is silent: the lobby server knows whether the match goes on.</summary>
    void AskForMatch()
    {
        if (GameNet.TCP is { } lobby && lobby.IsConnected() || UIManager.instance.IsOpen(eUItype.TextUI))
        {
            CanDedicateToDo = NetWorkIngameDediCateTodo;
            GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ);
            return;
        }

        SessionErrorChecker.PostNetworkError();
        InGameSend.ReadyToSend = false;
        DisconnectDedicate();
    }

    /// <summary>
    /// Handles a message of the match server, or an own one that came back where there is no server. Not every one of
    /// those has an answer.
    /// </summary>
    public static void ReceiveInGameServer(Packet packet)
    {
        ReceiveElapsed = 0;
        if (FromMatch.Takes(packet))
            FromMatch.Handle(packet);
    }

    /// <summary>Handles a message of the lobby server.</summary>
    public static void ReceiveGameServer(Packet packet) => FromLobby.Handle(packet);

    /// <summary>Tells the match server that the player leaves.</summary>
    public static void DisconnectDedicate() => InGameSend.ExitPlayerDuringGameREQ();

    public void NetWorkIngameDediCateTodo()
    {
        if (MyCharacter is { } player)
            InGameSend.ConnectDedicateServer(player.Id, 0);

        ReceiveElapsed = 0;
    }

    /// <summary>The player has read that the connection is lost.</summary>
    public static void BackToTitle(bool isOK)
    {
        if (isOK)
            Core.DisconnectToTitle();
    }
}
