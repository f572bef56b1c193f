namespace Ironveil.Client;

/// <summary>
/// Takes the game server's messages while the player is in the lobby: each goes to one handler, which brings the player's
/// and the room's records up to date and tells the screens. A screen need not be open for that.
/// </summary>
public sealed partial class Network_Lobby : Component
{
    LobbyUserData lobbyuserData = null!;
    GameRoomData gameroomData = null!;

    /// <summary>What the discount event offers.</summary>
    [NotStored] public List<Event_Item> eventItemList = [];

    static Network_Lobby() => Host.Forgetting += () => Restore = "";

    public Network_Lobby() => handlers = MakeHandlers();

    /// <summary>The name, or the colour of it, that the player asked for with an item, until the server has answered.</summary>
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
    }

    public void ReciveTCPMessage() => GameNet.TCP?.DrainAndWatch(handlers.Handle);

    static Packet GetPacketForSend() => GameNet.TCP!.GetPacketForSend();

    static void Send<T>(T message) where T : unmanaged, Enum => GameNet.TCP!.SendPacket(message);

    static void SendEmpty<T>(T message) where T : unmanaged, Enum => GameNet.TCP!.SendEmpty(message);

    static T? Screen<T>() where T : UIBase => UIManager.instance.GetUI<T>(true);

    /// <summary>The screen if the player can see it.</summary>
    static T? OpenScreen<T>() where T : UIBase => UIManager.instance.GetOpen<T>();

    static void Tell(int title, int text) => UIManager.instance.OpenTextUI(title, text);
}
