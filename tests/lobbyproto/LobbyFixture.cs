namespace Ironveil.Tests;

/// <summary>
/// A player in the lobby who has finished the tutorial. The game server only records what it receives.
/// </summary>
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

    /// <summary>Delivers a message from the server.</summary>
    protected void SendFromLobby(Enum message, params object[] fields)
    {
        GameNet.TCP!.OpenRequests.Received(message.Number());
        Lobby.handlers.Handle(ListeningServer.Message(message, fields));
    }

    /// <summary>
    /// Forgets the requests that the test doesn't answer. Otherwise the player could not make some of them again.
    /// </summary>
    protected static void ForgetRequests() => GameNet.TCP!.OpenRequests.Clear();

    /// <summary>All requests since the last call, as name and payload.</summary>
    protected List<string> Requests() => server.Requests();

    /// <summary>Shows a screen as if the player had opened it.</summary>
    protected static T Show<T>() where T : UIBase
    {
        var screen = UIManager.instance.GetUI<T>(true)!;
        screen.Owner.SetActive(true);
        return screen;
    }

    /// <summary>Opens the busy popup.</summary>
    protected static void Wait() => UIManager.instance.OpenLoadingUI(LoadingType.Loading, "");

    protected static bool IsWaiting => UIManager.instance.IsOpen<Popup_LoadingUI>();

    /// <summary>In a table of cases, the text of a message that doesn't appear.</summary>
    protected const int NoMessage = 0;

    protected static void AssertNoMessage() => Assert.False(UIManager.instance.IsOpen<TextUI>());

    /// <summary>
    /// Checks that the message box shows the texts with these numbers, and closes it. With <see cref="NoMessage"/>,
    /// checks that there is none.
    /// </summary>
    protected static void AssertMessage(int title, int body)
    {
        if (body == NoMessage)
        {
            AssertNoMessage();
            return;
        }

        var box = UIManager.instance.GetUI<TextUI>(false);
        Assert.True(UIManager.instance.IsOpen<TextUI>(), $"no message {title}/{body}");
        Assert.Equal((TLanguageManager.GetText(title, true), TLanguageManager.GetText(body)),
            (box!.title.Value, box.text.Value));
        box.OnClose();
    }
}
