using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>
/// A match with other players. The test acts as both servers: it reads what the client sends and sends their
/// messages.
/// </summary>
public abstract class ServerMatchFixture : MatchFixture
{
    protected const ushort OwnId = 7;
    protected const ushort OtherId = 8;

    /// <summary>
    /// Requests that the match server sends back to everybody: weapon input, and crouching or walking.
    /// </summary>
    static readonly IngameProtocol[] Echoed = [NG_GAME_PROTOCOL_INPUT_REQ, NG_GAME_PROTOCOL_SIT_WALK_REQ];

    readonly ListeningServer lobby;
    readonly Socket server = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

    /// <summary>The address from which the last datagram came.</summary>
    EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
    EmulatedNetwork? network;

    /// <param name="slot">The local player's slot. The other player has the next slot, in the other team.</param>
    protected ServerMatchFixture(
        EGameModeType mode, MAP_INDEX map = MAP_INDEX.MAP_REPAIRCENTER, byte slot = 2,
        PlatformKind platform = PlatformKind.Desktop)
    {
        App.Platform = platform;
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
        Room.room_userdata[OtherId] = own with
        {
            id = OtherId,
            pos = (byte)(Room.observer ? 3 : slot ^ 1),
            nickname = "Trinity",
            captain = false
        };
        // Only used in survival.
        Room.Survivor_User_Position[OtherId] = 9;
        UserInfo.instance.myStats.lobbyuserData.my_channel = 11;
        UserInfo.instance.myStats.characterStats.usn = 4711;

        // The match waits for a full progress bar.
        Screens.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(MapScenes.Of((byte)map).Scene.ToString());
        Host.Step();
        Assert.Empty(Errors);
    }

    /// <summary>The addresses from which datagrams came.</summary>
    protected readonly HashSet<EndPoint> Senders = [];

    protected static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    protected static Character Own => Character.MyPlayer!;

    protected static Character Other => InGameReceive.Find(OtherId)!;

    protected static Ingame Match => Ingame.Instance!;

    /// <summary>The sound with which the radio announces a mission, or null.</summary>
    protected static string? SpokenOrder => SceneObject.FindAll<SoundSource>()
        .Select(source => Path.GetFileName(source.Clip?.Name))
        .FirstOrDefault(name => name?.EndsWith("_brief", StringComparison.Ordinal) == true);

    /// <summary>The requests to the lobby server since the last call, as name and payload.</summary>
    protected List<string> Requests() => lobby.Requests();

    /// <summary>The same for the match server.</summary>
    /// <param name="microseconds">How long to wait for another one.</param>
    protected List<string> Datagrams(int microseconds = 1000)
    {
        var found = new List<string>();
        var buffer = new byte[2048];
        while (server.Poll(microseconds, SelectMode.SelectRead))
        {
            var size = server.ReceiveFrom(buffer, ref sender);
            Senders.Add(sender);
            // The header is int16 size, uint16 message, and int32 0.
            Assert.Equal((size, 0), (BitConverter.ToInt16(buffer), BitConverter.ToInt32(buffer, 4)));
            found.Add(ListeningServer.Describe((IngameProtocol)BitConverter.ToUInt16(buffer, 2), buffer[8..size]));
        }

        return found;
    }

    /// <summary>The datagrams with one name.</summary>
    protected List<string> Datagrams(Enum message) => Datagrams().FindAll(d => NameOf(d) == message.ToString());

    /// <summary>The name of a recorded message, without its fields.</summary>
    protected static string NameOf(string sent) => sent.Split(' ')[0];

    protected static byte[] FieldsOf(string sent) => Convert.FromHexString(sent.Split(' ')[1]);

    protected static string Sent(Enum message, params object[] fields) =>
        ListeningServer.Describe(message, Payload.Of(fields));

    /// <summary>Delivers a message from the match server.</summary>
    protected static void SendFromMatch(Enum message, params object[] fields) =>
        Network_Ingame.ReceiveInGameServer(ListeningServer.Message(message, fields));

    /// <summary>Delivers a message from the lobby server.</summary>
    protected static void SendFromLobby(Enum message, params object[] fields) =>
        Network_Ingame.ReceiveGameServer(ListeningServer.Message(message, fields));

    protected static void SendDeath(ushort killer, ushort victim, int killsOfKiller, string weapon = "TERN")
    {
        const bool isHeadshot = false;
        SendFromLobby(KX_USER_DEAD_NOTICE, killer, victim, weapon, isHeadshot, killsOfKiller);
    }

    protected static void SendRevival(ushort id)
    {
        const byte playerCount = 1, position = 0;
        const int loadout = 0;
        SendFromLobby(KX_USER_REVIVE_NOTICE, playerCount, id, loadout, position);
    }

    /// <summary>
    /// Lets the local player join a match that is already running. In a mode with rounds, they wait for the next one.
    /// </summary>
    protected static void JoinLate()
    {
        const byte accepted = 0;
        SendFromLobby(KX_ENDDATALOADING_ACK, accepted);
    }

    /// <summary>
    /// The answer to the request for a bonus at the end of the match. The client then shows the result.
    /// </summary>
    protected static void EndWithoutBonus()
    {
        const bool isEvent = false;
        const int points = 0, sp = 0;
        SendFromLobby(KX_PLATFORM_GERILA_EVENT_INFO_ACK, isEvent, points, sp);
    }

    /// <summary>Starts the match. Nothing counts as sent before this.</summary>
    protected void Start()
    {
        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        Host.Run(0.6);
        SendFromMatch(NG_ENTER_ACK, OwnId);
        SendFromLobby(KX_GAMESTART_NOTICE);
        Host.Run(0.5);
        Datagrams();
        Requests();
    }

    /// <summary>
    /// Puts an emulated network between the client and the match server. Call this before <see cref="Start"/>.
    /// </summary>
    protected EmulatedNetwork UseNetwork()
    {
        network = new EmulatedNetwork(OwnAddress.OfNetwork(0), OwnAddress.First, addressKey: "", () => Clock.Now,
            runsByItself: false);
        var address = network.AddressFor((IPEndPoint)server.LocalEndPoint!);
        GameNet.Instance.dedicate_server_ip = address.Address.ToString();
        GameNet.Instance.dedicate_port = (ushort)address.Port;
        return network;
    }

    /// <summary>
    /// Runs the match while the server echoes what it sends back to everybody. Returns everything that has reached the
    /// server.
    /// </summary>
    protected List<string> Play(double seconds, int rate = 60)
    {
        var received = new List<string>();
        for (var end = Clock.Now + seconds; Clock.Now < end;)
        {
            Host.Step(1f / rate);
            Loopback.Reach();
            network?.Deliver();
            foreach (var datagram in Datagrams(microseconds: 0))
            {
                received.Add(datagram);
                var message = Enum.Parse<IngameProtocol>(NameOf(datagram));
                if (Echoed.Contains(message))
                    Answer(message, FieldsOf(datagram));
            }

            network?.Deliver();
            Loopback.GoRound();
        }

        return received;
    }

    /// <summary>The number of an answer is that of its request plus 100.</summary>
    void Answer(IngameProtocol request, byte[] fields)
    {
        byte[] header = [.. BitConverter.GetBytes((short)(8 + fields.Length)),
            .. BitConverter.GetBytes((ushort)(request + 100)), 0, 0, 0, 0];
        server.SendTo([.. header, .. fields], sender);
    }

    public override void Dispose()
    {
        lobby.Dispose();
        network?.Dispose();
        server.Dispose();
        GameNet.Instance.OrNull()?.Destroy();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
