using Ironveil.Server;
using Match = Ironveil.Server.Match;

namespace Ironveil.Tests;

/// <summary>
/// Two players press random keys in a match with bots, die, leave and join again. Afterwards everything must work
/// within moments, and both clients and the server must agree. For a longer run: <c>KX_WildSeeds="2 3 4"
/// KX_WildSeconds=300 ./test --filter WildMatch</c>.
/// </summary>
public class WildMatchTests() : TwoClientsFixture(computerPlayers: 8)
{
    const string RoomName = "Wild";

    /// <summary>How often clients and server are compared, and how long they may disagree, in seconds.</summary>
    const double Interval = 0.25, MaxDisagreement = 3;

    /// <summary>The seed selects the mode.</summary>
    static readonly EGameModeType[] Modes =
    [
        EGameModeType.MODETYPE_TEAMSLAYER, EGameModeType.MODETYPE_SINGLE, EGameModeType.MODETYPE_TEAM,
        EGameModeType.MODETYPE_EVENT,
    ];

    public static TheoryData<int> Seeds =>
        [.. (Environment.GetEnvironmentVariable("KX_WildSeeds") ?? "4").Split(' ').Select(int.Parse)];

    static int Seconds => int.Parse(Environment.GetEnvironmentVariable("KX_WildSeconds") ?? "40");

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_input_breaks_nothing_and_all_agree(int seed)
    {
        NorasNetwork.RoundTrip = OttosNetwork.RoundTrip = 0.08;
        NorasNetwork.Jitter = OttosNetwork.Jitter = 0.02;
        NorasNetwork.LostShare = OttosNetwork.LostShare = 0.01;
        Nora.Begin($"wild {RoomName} {seed}");
        Otto.Begin($"wild {RoomName} {-seed}");
        // How long each difference has existed.
        var ages = new Dictionary<string, double>();
        for (var time = 0.0; time < Seconds; time += Interval)
        {
            KeepRoomOpen(Modes[seed % Modes.Length]);
            Play(Interval);
            Assert.Empty(Nora.TakeErrors().Concat(Otto.TakeErrors()));
            // Each one begins with its name.
            var differences = FindDifferences().ToDictionary(d => d.Split(':')[0]);
            ages = differences.Keys.ToDictionary(name => name, name => ages.GetValueOrDefault(name) + Interval);
            Assert.DoesNotContain(differences, d => ages[d.Key] > MaxDisagreement);
        }
    }

    protected override Match? CurrentMatch =>
        Channel?.Rooms.FirstOrDefault(r => r.Settings.Name == RoomName)?.Match;

    Channel? Channel => Server.FindPlayer(Server.Accounts.FindNick("Nora"))?.Channel;

    void KeepRoomOpen(EGameModeType mode) => Server.Loop.Do(() => OpenRoom(mode)).GetAwaiter().GetResult();

    /// <summary>Opens a room in which bots are playing, unless there is one.</summary>
    void OpenRoom(EGameModeType mode)
    {
        if (Channel is not { } channel || channel.Rooms.Any(r => r.Settings.Name == RoomName))
            return;

        var room = channel.OpenRoom(new RoomSettings
        {
            Mode = mode,
            Name = RoomName,
            Size = 8,
            AllowsLateJoining = true,
            Condition = mode.Info().WinConditions[0],
            Map = (byte)(mode.HasRounds() ? MAP_INDEX.MAP_DESERTCAMP : MAP_INDEX.MAP_REPAIRCENTER),
        })!;
        const int bots = 4;
        var lobby = Server.Lobbies[0];
        for (var i = 0; i < bots; i++)
            room.Enter(lobby.BotsOf(channel).AddBot().Player);

        foreach (var seat in room.Seats)
            seat.Status = StatusType.Ready;

        room.Start(lobby.Matches);
    }
}
