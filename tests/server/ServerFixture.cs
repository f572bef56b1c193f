using System.Diagnostics;
using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>A local server whose clock can be moved forward, and simple clients in its lobby.</summary>
public abstract class ServerFixture : EngineFixture
{
    /// <summary>The step in seconds in which time is moved forward.</summary>
    const double Step = 0.1;

    protected const byte Channel = 1;

    /// <summary>The mode in which two teams collect points.</summary>
    protected const byte Team = (byte)EGameModeType.MODETYPE_TEAMSLAYER;

    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(30);

    readonly List<Guest> guests = [];
    readonly Stopwatch realTime = Stopwatch.StartNew();
    readonly ManualClock clock;
    LocalServer? server;

    protected ServerFixture() => clock = new ManualClock(() => realTime.Elapsed);

    /// <summary>The number of bots in each channel. Set it before the first player enters.</summary>
    protected int BotCount { get; init; }

    /// <summary>The simple clients don't answer the checks. Set it before the first player enters.</summary>
    protected int MaxSilentChecks { get; set; } = int.MaxValue;

    protected Random Chance { get; init; } = Random.Shared;

    protected LocalServer Server => server ??= new LocalServer(new ServerOptions
    {
        Address = IPAddress.Parse(OwnAddress.First),
        GameServers = [IPAddress.Parse(OwnAddress.First), IPAddress.Parse(OwnAddress.Second)],
        AddressKey = "41928246",
        Folder = Data,
        ComputerPlayers = BotCount,
        MaxSilentChecks = MaxSilentChecks,
        Clock = clock,
        Random = Chance,
    });

    /// <summary>Stops the server. The next use starts another one with the same folder.</summary>
    protected void Restart()
    {
        server?.Dispose();
        server = null;
    }

    /// <summary>Runs an action in a turn of the server.</summary>
    protected Task OnLoop(Action action) => Server.Loop.Do(action);

    /// <summary>
    /// From now on, only the test moves time forward. Otherwise a busy machine could use up a time limit of the server
    /// while the test sends its messages.
    /// </summary>
    protected Task StopTime() => OnLoop(realTime.Stop);

    protected void SkipTime(double seconds)
    {
        // The server's times are rounded. Without a moment more, what is due exactly then might not be.
        const double moment = 0.001;
        clock.Added += TimeSpan.FromSeconds(seconds + moment);
    }

    /// <summary>Changes the date of the machine. No time passes.</summary>
    protected void SetDate(TimeSpan forward) => clock.DateError += forward;

    /// <summary>Moves time forward until a task is done, by this many seconds at most.</summary>
    protected async Task Pass(double seconds, Task until)
    {
        // Messages that are on their way when the time is up have their own timeout.
        for (var left = seconds; left > 0 && !until.IsCompleted; left -= Step)
            await TakeStep();

        await until;
    }

    protected async Task Pass(double seconds, Func<bool> until)
    {
        for (var left = seconds; !until(); left -= Step)
        {
            Assert.True(left > 0, "the condition was not met in time");
            await TakeStep();
        }
    }

    async Task TakeStep()
    {
        // On a busy machine, the time could otherwise be over before the server hears what the clients have sent.
        Loopback.GoRound();
        SkipTime(Step);
        // After a turn, even an empty one, the loop runs all timers that are due.
        await OnLoop(() => { });
        // Gives the sockets time to deliver messages.
        await Task.Delay(5);
    }

    /// <summary>Signs in and enters the lobby.</summary>
    protected async Task<Guest> Enter(string name, ushort gameServer = 0)
    {
        var wire = await RawClient.LogIn(OwnAddress.First, name, Server.Options.AddressKey, gameServer);
        Guest guest = null!;
        // Bots may enter at the same time.
        await OnLoop(() =>
        {
            var account = Server.Accounts.FindOrCreate(name);
            guest = new Guest(wire, account, Server.FindPlayer(account)!.Id);
        });
        guests.Add(guest);
        const bool withRooms = true;
        await guest.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, withRooms);
        return guest;
    }

    protected static async Task<ushort> CreateRoom(Guest host, byte mode = Team, byte size = 8, string password = "",
        bool hasSpectators = false)
    {
        const bool autoFire = true, thirdPerson = true, canJoinLate = true, swapsTeams = false;
        const byte titleColour = 0;
        const string spectatorPassword = "";
        var isPrivate = password != "";
        var answer = await host.Ask(KX_CREATEROOM_REQ, KX_CREATEROOM_ACK, mode, "Evening match", size, autoFire,
            thirdPerson, isPrivate, password, titleColour, hasSpectators, spectatorPassword, canJoinLate, swapsTeams);
        answer.Read(out byte result);
        answer.Read(out ushort room);
        Assert.Equal((0, true), (result, room > 0));
        return room;
    }

    /// <summary>The number that messages to a match server contain for a room.</summary>
    protected static int NumberForMatch(ushort room)
    {
        const int roomsPerChannel = 10000;
        return Channel * roomsPerChannel + room;
    }

    /// <returns>The result in the server's answer; 0 if the player has entered.</returns>
    protected static async Task<byte> JoinRoom(Guest guest, ushort room, string password = "")
    {
        const int unused = 0;
        var answer = await guest.Ask(KX_ENTERROOM_REQ, KX_ENTERROOM_ACK, unused, password, room);
        answer.Read(out int _);
        answer.Read(out byte result);
        return result;
    }

    /// <summary>
    /// The first player creates a room, the others join and get ready, and the match starts with all of them.
    /// </summary>
    protected static Task<ushort> StartMatch(byte mode, params Guest[] players) => StartMatch(mode, null, players);

    protected static async Task<ushort> StartMatch(byte mode, MAP_INDEX? map, Guest[] players)
    {
        var room = await BeginLoading(mode, map, players);
        foreach (var player in players)
            await player.LoadMatch(room);

        foreach (var player in players)
            await player.Receive(KX_GAMESTART_NOTICE);

        return room;
    }

    /// <summary>
    /// The first player creates a room with the lowest win condition, the others join, and the first player starts
    /// the match.
    /// </summary>
    protected static async Task<ushort> BeginLoading(byte mode, MAP_INDEX? map, Guest[] players)
    {
        var room = await CreateRoom(players[0], mode);
        if (map is not null)
            await players[0].Send(KX_CHANGEGAMEMAP_REQ, (byte)map);

        await players[0].Ask(KX_CHANGEVICTORYCONDITION_REQ, KX_CHANGEVICTORYCONDITION_ACK,
            ((EGameModeType)mode).Info().WinConditions[0]);
        foreach (var guest in players.Skip(1))
        {
            Assert.Equal(0, await JoinRoom(guest, room));
            await guest.GetReady();
        }

        (await players[0].Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK)).Read(out bool isStarted);
        Assert.True(isStarted);
        return room;
    }

    public override void Dispose()
    {
        foreach (var guest in guests)
            guest.Dispose();

        server?.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Writes fields in order. Each has the size of its type; a text ends with a zero byte.</summary>
    static void Write(Packet packet, params object[] fields)
    {
        foreach (var field in fields)
        {
            switch (field)
            {
                case bool value: packet.Write(value); break;
                case byte value: packet.Write(value); break;
                case ushort value: packet.Write(value); break;
                case int value: packet.Write(value); break;
                case long value: packet.Write(value); break;
                case float value: packet.Write(value); break;
                case string value: packet.Write(value); break;
                case System.Numerics.Vector3 value: packet.Write(value); break;
                case object[] value: Write(packet, value); break;
                default: throw new ArgumentException(field.GetType().Name);
            }
        }
    }

    /// <summary>A simple client that sends and receives single messages.</summary>
    protected sealed class Guest(RawClient lobby, Account account, ushort id) : IDisposable
    {
        public Account Account => account;

        public string Nick => account.Nick;

        public ushort Id => id;

        /// <summary>The connection to the match server during a match.</summary>
        public RawMatchClient Match { get; private set; } = null!;

        public Task Send(Enum message, params object[] fields) => lobby.Send(message, p => Write(p, fields));

        /// <summary>Waits for the next message with this name and skips all others.</summary>
        public Task<Packet> Receive(Enum message) => lobby.Receive(message).WaitAsync(Timeout);

        public async Task<Packet> Ask(Enum message, Enum answer, params object[] fields)
        {
            await Send(message, fields);
            return await Receive(answer);
        }

        /// <summary>Reports to be ready in a room. The other fields of the request are unused.</summary>
        public Task<Packet> GetReady() =>
            Ask(KX_GAMEREADY_REQ, KX_GAMEREADY_ACK, (byte)0, (byte)0, (byte)StatusType.Ready, (byte)0);

        /// <summary>All messages that the server has sent so far.</summary>
        public async Task<List<Enum>> ReceiveAll()
        {
            await Send(KX_CHECKBALANCE_REQ);
            return await lobby.ReceiveNames(KX_CHECKBALANCE_ACK).WaitAsync(Timeout);
        }

        /// <summary>This player's entry among the members of a room.</summary>
        public Seat Seat(IEnumerable<Seat> seats) => seats.First(s => s.Player.Id == id);

        public void SendToMatch(Enum message, params object[] fields) => Match.Send(message, p => Write(p, fields));

        /// <summary>
        /// Waits until the match loads, and enters it at once. The match starts when the last player has entered.
        /// </summary>
        public async Task LoadMatch(ushort room)
        {
            var settings = await Receive(KX_USERREADY_NOTICE);
            settings.Skip(RawMatchClient.SettingsSize);
            settings.Read(out string address);
            settings.Read(out ushort port);
            await Receive(KX_DATALOADINGSTART);
            await Ask(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
            Match?.Dispose();
            Match = new RawMatchClient(address, port);
            (await EnterMatch(room)).Read(out ushort enteredId);
            Assert.Equal(id, enteredId);
            await Send(KX_ENDDATALOADING_REQ);
        }

        /// <summary>Registers this client's address with the match server.</summary>
        public Task<Packet> EnterMatch(ushort room)
        {
            const int reconnectFlag = 0;
            const byte team = 0, position = 0;
            const string clan = "";
            SendToMatch(NG_ENTER_REQ, id, NumberForMatch(room), reconnectFlag, (long)account.Number, team, clan,
                position, account.Nick);
            return Match.Receive(NG_ENTER_ACK);
        }

        public void Dispose()
        {
            Match?.Dispose();
            lobby.Dispose();
        }
    }
}
