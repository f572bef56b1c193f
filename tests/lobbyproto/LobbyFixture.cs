namespace Ironveil.Tests;

/// <summary>A player in the lobby, past the tutorial, at a game server that only listens.</summary>
public abstract class LobbyFixture : NetFixture
{
    readonly ListeningServer server;

    protected readonly Network_Lobby Lobby;
    protected readonly GameRoomData Room;

    protected LobbyFixture()
    {
        server = new ListeningServer(Address);
        Room = UserInfo.instance.myStats.gameRoomData;
        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        Lobby = SceneObject.Create("Network_Lobby").Add<Network_Lobby>();
        Host.Step();
        User.nick = "Neo";
    }

    protected ListeningServer Server => server;

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A message of the server.</summary>
    protected void Tell(Enum message, params object[] fields) => Lobby.handlers.Handle(ListeningServer.Message(message, fields));

    /// <summary>Everything that the client has asked since the last look: name and payload.</summary>
    protected List<string> Requests() => server.Requests();

    /// <summary>Shows a screen as if the player had opened it.</summary>
    protected static T Show<T>() where T : UIBase
    {
        var screen = UIManager.instance.GetUI<T>(true)!;
        screen.Owner.SetActive(true);
        return screen;
    }

    protected static void Wait() => UIManager.instance.OpenLoadingUI(LoadingType.Loading, "");

    protected static bool IsWaiting => UIManager.instance.IsOpen<Popup_LoadingUI>();

    /// <summary>The message box must show these two texts, or nothing for a body of 0; then it is closed.</summary>
    protected static void AssertMessage(int title, int body)
    {
        var box = UIManager.instance.GetUI<TextUI>(false);
        if (body == 0)
        {
            Assert.False(UIManager.instance.IsOpen<TextUI>());
            return;
        }

        Assert.True(UIManager.instance.IsOpen<TextUI>(), $"no message {title}/{body}");
        Assert.Equal((TLanguageManager.GetText(title, true), TLanguageManager.GetText(body)), (box!.title.Value, box.text.Value));
        box.OnClose();
    }
}
