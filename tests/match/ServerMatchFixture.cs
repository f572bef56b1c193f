using System.Net;
using System.Net.Sockets;
using Ironveil.Tools;

namespace Ironveil.Tests;

/// <summary>
/// A match among players. The test plays both servers: it reads what the client sends and says what they
/// would say.
/// </summary>
public abstract class ServerMatchFixture : MatchFixture
{
    protected const ushort OwnId = 7;
    protected const ushort OtherId = 8;

    readonly ListeningServer lobby;
    readonly Socket server = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

    /// <param name="slot">The own one; the other player has the one beside it, in the other team.</param>
    protected ServerMatchFixture(EGameModeType mode, MAP_INDEX map = MAP_INDEX.MAP_REPAIRCENTER, byte slot = 2)
    {
        lobby = new ListeningServer(OwnAddress.First);
        server.Bind(IPEndPoint.Parse(OwnAddress.First + ":0"));
        GameNet.Instance.dedicate_server_ip = OwnAddress.First;
        GameNet.Instance.dedicate_port = (ushort)((IPEndPoint)server.LocalEndPoint!).Port;

        CSVManager.instance.ReadAllCsv();
        PracticeRoom.Fill();
        var own = Room.room_userdata[PracticeRoom.PlayerId];
        Room.Init();
        Room.room_type = (byte)mode;
        Room.map = (byte)map;
        Room.observer = slot >= GameModes.FirstSpectatorSlot;
        Room.room_id = 12;
        Room.condition = 30;
        Room.room_userdata[OwnId] = own with { id = OwnId, pos = slot };
        Room.room_userdata[OtherId] = own with { id = OtherId, pos = (byte)(Room.observer ? 3 : slot ^ 1), nickname = "Trinity", captain = false };
        // For survival alone.
        Room.Survivor_User_Position[OtherId] = 9;
        UserInfo.instance.myStats.lobbyuserData.my_channel = 11;
        UserInfo.instance.myStats.characterStats.usn = 4711;

        Screens.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(MapScenes.Of((byte)map).Scene.ToString());
        Host.Step();
        Assert.Empty(Errors);
    }

    /// <summary>Where datagrams came from.</summary>
    protected readonly HashSet<EndPoint> Senders = [];

    protected static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    protected static Character Own => Character.MyPlayer!;

    protected static Character Other => InGameReceive.Find(OtherId)!;

    protected static Ingame Match => Ingame.Instance!;

    /// <summary>What the lobby server has been asked since the last look: number and payload.</summary>
    protected List<string> Requests() => lobby.Requests();

    /// <summary>The same for the match server.</summary>
    protected List<string> Datagrams()
    {
        var found = new List<string>();
        var buffer = new byte[2048];
        EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
        while (server.Poll(1000, SelectMode.SelectRead))
        {
            var size = server.ReceiveFrom(buffer, ref sender);
            Senders.Add(sender);
            Assert.Equal((size, 0), (BitConverter.ToInt16(buffer), BitConverter.ToInt32(buffer, 4)));
            found.Add(ListeningServer.Describe(BitConverter.ToUInt16(buffer, 2), buffer[8..size]));
        }

        return found;
    }

    /// <summary>Those of one number.</summary>
    protected List<string> Datagrams(ushort message) => Datagrams().FindAll(d => d.Split(' ')[0] == message.ToString());

    protected static string Sent(ushort message, params object[] fields) => ListeningServer.Describe(message, Payload.Of(fields));

    /// <summary>A message of the match server.</summary>
    protected static void Say(ushort message, params object[] fields) => Network_Ingame.ReceiveInGameServer(ListeningServer.Message(message, fields));

    /// <summary>A message of the lobby server.</summary>
    protected static void Tell(ushort message, params object[] fields) => Network_Ingame.ReceiveGameServer(ListeningServer.Message(message, fields));

    /// <summary>Brings the match to its running state, with nothing sent yet.</summary>
    protected void Start()
    {
        Tell(30306);
        Host.Run(0.6);
        Say(2, OwnId);
        Tell(507);
        Host.Run(0.5);
        Datagrams();
        Requests();
    }

    public override void Dispose()
    {
        lobby.Dispose();
        server.Dispose();
        GameNet.Instance.OrNull()?.Destroy();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
