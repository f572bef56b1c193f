using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Tests;

/// <summary>A player in the lobby, past the tutorial, at a game server that only listens.</summary>
public abstract class LobbyFixture : NetFixture
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Socket server;
    readonly ByteQueue requests = new(4096);

    protected readonly Network_Lobby Lobby;
    protected readonly GameRoomData Room;

    protected LobbyFixture()
    {
        listener.Bind(IPEndPoint.Parse(Address + ":27931"));
        listener.Listen();
        GameNet.Instance.Initialize();
        GameNet.TCP!.CreateSession();
        GameNet.TCP.Connect(Address, 27931, NetContent.eServerType.GameServer);
        server = listener.Accept();
        server.ReceiveTimeout = 5000;

        Room = UserInfo.instance.myStats.gameRoomData;
        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        Lobby = SceneObject.Create("Network_Lobby").Add<Network_Lobby>();
        Host.Step();
        User.nick = "Neo";
    }

    public override void Dispose()
    {
        server.Dispose();
        listener.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A message of the server.</summary>
    protected void Tell(ushort message, params object[] fields)
    {
        var packet = new Packet { CommandID = message };
        packet.SetBufferForSending(0);
        Write(packet, fields);
        packet.SetBufferForParsing(packet.StreamBuffer);
        Lobby.handlers.Handle(packet);
    }

    /// <summary>Fields in the order of the wire: each as wide as its type, a text with a zero byte behind it.</summary>
    protected static void Write(Packet packet, params object[] fields)
    {
        foreach (var field in fields)
        {
            switch (field)
            {
                case bool value: packet.Write(value); break;
                case byte value: packet.Write(value); break;
                case ushort value: packet.Write(value); break;
                case short value: packet.Write(value); break;
                case int value: packet.Write(value); break;
                case uint value: packet.Write(value); break;
                case long value: packet.Write(value); break;
                case float value: packet.Write(value); break;
                case string value: packet.Write(value); break;
                case byte[] value: packet.Write(value, 0, value.Length); break;
                case object[] value: Write(packet, value); break;
                default: throw new ArgumentException(field.GetType().Name);
            }
        }
    }

    /// <summary>Everything that the client has asked since the last look: number and payload.</summary>
    protected List<string> Requests()
    {
        // The client waits until the system has taken its bytes; on this machine they are here at once.
        var buffer = new byte[65536];
        while (server.Poll(1000, SelectMode.SelectRead) && server.Receive(buffer) is > 0 and var got)
            requests.Enqueue(buffer.AsSpan(0, got));

        var found = new List<string>();
        while (new QkxTCPProtocol().Decode(out var packet, requests.DequeueInfo()) is > 0 and var size)
        {
            requests.DequeueComplete(size);
            found.Add($"{packet!.CommandID} {Convert.ToHexString(packet.BufferRead!.Data)}".TrimEnd());
        }

        return found;
    }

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
