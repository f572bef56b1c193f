namespace Ironveil.Client;

/// <summary>
/// Receives the messages of the lobby server and the match server during a match, and detects when the match server
/// stops responding.
/// </summary>
public partial class Network_Ingame : Component
{
    /// <summary>After this many seconds without a message, the match server counts as silent.</summary>
    const float Silence = 2;

    /// <summary>If the lobby server doesn't answer during that time either, both connections are dead.</summary>
    const float MaxSilence = 30;

    /// <summary>
    /// Seconds since the last message of the match server, or since the lobby server has confirmed that the match
    /// continues.
    /// </summary>
    public static float ReceiveElapsed;

    /// <summary>Called when the lobby server confirms that the match continues.</summary>
    public static Action? CanDedicateToDo;

    /// <summary>Cleared at the start of each round.</summary>
    [Unused] public static bool YouCantSendEndReq;

    GameNet? Net;

    static Network_Ingame() => Host.Resetting += () =>
    {
        MyCharacter = null;
        ReceiveElapsed = 0;
        CanDedicateToDo = null;
        YouCantSendEndReq = false;
    };

    /// <summary>The local player's character. It stays set after the match.</summary>
    public static Character? MyCharacter { get; set; }

    protected override void WhenEnabled() => Net ??= GameNet.Instance;

    protected override void EveryFrame() => ReciveTCPMessage();

    protected override void EveryStep() => ReciveDedicateMessage();

    void ReciveTCPMessage()
    {
        if (Net != null)
            GameNet.TCP?.DrainAndWatch(ReceiveAfterDatagrams);
    }

    /// <summary>
    /// Handles a message of the lobby server after all datagrams that have arrived. After a stall, a hit, the death and
    /// the respawn arrive together, and the hit must not count in the new life. The next physics step would be too
    /// late: on fast screens, several frames pass before it.
    /// </summary>
    static void ReceiveAfterDatagrams(Packet packet)
    {
        MessageHandlers.Drain(GameNet.UDP, ReceiveInGameServer);
        ReceiveGameServer(packet);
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

    /// <summary>
    /// Called in each physics step while the match server is silent. Asks the lobby server again and again whether the
    /// match continues. Without a lobby server, shows a message whose button leads to the title.
    /// </summary>
    void AskForMatch()
    {
        if (ReceiveElapsed > MaxSilence)
            GameNet.TCP?.Disconnect();

        var isLobbyConnected = GameNet.TCP is { } lobby && lobby.IsConnected();
        // Without a lobby server, a message may already be open. Then don't add another one; the request below is
        // simply dropped.
        var isMessageOpen = UIManager.instance.IsOpen(eUItype.TextUI);
        if (isLobbyConnected || isMessageOpen)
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
    /// Handles a message of the match server, or in practice the client's own message, which is returned as its
    /// answer. Some of those have no handler.
    /// </summary>
    public static void ReceiveInGameServer(Packet packet)
    {
        ReceiveElapsed = 0;
        if (Util.IsIngame() && FromMatch.Takes(packet))
            FromMatch.Handle(packet);
    }

    /// <summary>
    /// Handles a message of the lobby server. A player who is on the way to the lobby ignores those about the match,
    /// because the players and vehicles that they create would appear there.
    /// </summary>
    public static void ReceiveGameServer(Packet packet)
    {
        if (Util.IsIngame() || !AboutMatch.Takes(packet))
            FromLobby.Handle(packet);
    }

    /// <summary>Tells the match server that the player leaves.</summary>
    public static void DisconnectDedicate() => InGameSend.ExitPlayerDuringGameREQ();

    /// <summary>
    /// Called when the lobby server confirms that the match continues: waits for the match server again. No request to
    /// enter is sent, because the match server has already accepted the player.
    /// </summary>
    public void NetWorkIngameDediCateTodo()
    {
        if (MyCharacter is { } player)
            InGameSend.ConnectDedicateServer(player.Id, reconnectFlag: 0);

        ReceiveElapsed = 0;
    }

    /// <summary>Callback for the message about a lost connection.</summary>
    public static void BackToTitle(bool isOK)
    {
        if (isOK)
            Core.DisconnectToTitle();
    }
}
