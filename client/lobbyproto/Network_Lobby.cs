namespace Ironveil.Client;

/// <summary>
/// Receives the game server's messages while the player is in the lobby. Each message has one handler, which updates
/// the data of the player and the room and then the screens. The screens don't have to be open.
/// </summary>
public sealed partial class Network_Lobby : Component
{
    /// <summary>
    /// How long the server may send nothing although it owes an answer, in seconds: until the client sends a request
    /// for testing, and until it gives up the connection.
    /// </summary>
    const double SilenceBeforeProbe = 15, MaxSilence = 30;

    LobbyUserData lobbyuserData = null!;
    GameRoomData gameroomData = null!;
    bool isProbing;

    /// <summary>The offers of the discount event.</summary>
    [NotStored] public List<Event_Item> eventItemList = [];

    static Network_Lobby() => Host.Resetting += () => Restore = "";

    public Network_Lobby() => handlers = MakeHandlers();

    /// <summary>The new name or name colour that the player has requested, until the server has answered.</summary>
    public static string Restore { get; set; } = "";

    protected override void WhenStarted()
    {
        lobbyuserData = UserInfo.instance.myStats.lobbyuserData;
        gameroomData = UserInfo.instance.myStats.gameRoomData;
    }

    protected override void EveryFrame()
    {
        ReciveTCPMessage();
        WatchServerChange();
        WatchClanChannel();
        WatchOpenRequests();
    }

    public void ReciveTCPMessage() => GameNet.TCP?.DrainAndWatch(handlers.Handle);

    /// <summary>
    /// Usually the system notices a dead connection, see <see cref="DeadConnection"/>. But something on the way, such
    /// as a proxy, may confirm what the server doesn't get. So if a request has no answer and nothing else arrives
    /// either, this sends another one that every server answers.
    /// </summary>
    void WatchOpenRequests()
    {
        if (GameNet.TCP is not { } link || link.OpenRequests.Silence < SilenceBeforeProbe)
        {
            isProbing = false;
        }
        else if (!isProbing)
        {
            isProbing = true;
            GameServer_CheckBalance_Req();
        }
        else if (link.OpenRequests.Silence > MaxSilence)
        {
            link.Disconnect();
            SessionErrorChecker.PostNetworkError();
        }
    }

    static void Send<T>(T message, Action<Packet> write) where T : unmanaged, Enum => GameNet.TCP!.Send(message, write);

    static void SendEmpty<T>(T message) where T : unmanaged, Enum => GameNet.TCP!.SendEmpty(message);

    /// <summary>The screen, which is created hidden if it doesn't exist.</summary>
    static T? Screen<T>() where T : UIBase => UIManager.instance.GetUI<T>(true);

    /// <summary>The screen if it is visible.</summary>
    static T? VisibleScreen<T>() where T : UIBase => UIManager.instance.GetOpen<T>();

    static void ShowMessage(int title, int text) => UIManager.instance.OpenTextUI(title, text);
}
