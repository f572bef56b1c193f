using Ironveil.Server;
using Match = Ironveil.Server.Match;

namespace Ironveil.Tests;

/// <summary>
/// Two players press random keys in a match with bots, die, leave and join again, over a bad network. Afterwards
/// everything must work within moments, and both clients and the server must agree. For a longer run:
/// <c>KX_WildSeeds="2 3 4" KX_WildSeconds=300 ./test --filter WildMatch</c>.
/// </summary>
public class WildMatchTests() : TwoClientsFixture(computerPlayers: 8)
{
    const string RoomName = "Wild";

    /// <summary>How often clients and server are compared, in seconds.</summary>
    const double Interval = 0.25;

    /// <summary>
    /// How long they may disagree, in seconds. Gas hurts a player all the time and kills in less than this.
    /// </summary>
    const double MaxDisagreement = 4;

    /// <summary>How long a stall of the network lasts at most, in seconds.</summary>
    const double MaxStall = 0.6;

    /// <summary>The average time between two stalls, in seconds.</summary>
    const double StallInterval = 6;

    /// <summary>The seed selects one of these.</summary>
    static readonly (EGameModeType Mode, MAP_INDEX Map)[] Matches =
    [
        (EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER),
        (EGameModeType.MODETYPE_SINGLE, MAP_INDEX.MAP_WAREHOUSE),
        (EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_DESERTCAMP), // bomb
        (EGameModeType.MODETYPE_EVENT, MAP_INDEX.MAP_TOY),
        (EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_NERVEGAS), // case
        (EGameModeType.MODETYPE_SNIPER, MAP_INDEX.MAP_SNIPER_VALLEY),
        (EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT),
        (EGameModeType.MODETYPE_CLAN, MAP_INDEX.MAP_MISSILE), // bomb
        (EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_VENEZIA), // escape
        (EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_ISLAND),
    ];

    public static TheoryData<int> Seeds =>
        [.. (Environment.GetEnvironmentVariable("KX_WildSeeds") ?? "4").Split(' ').Select(int.Parse)];

    /// <summary>How long both play together.</summary>
    static int Seconds => int.Parse(Environment.GetEnvironmentVariable("KX_WildSeconds") ?? "40");

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_input_breaks_nothing_and_all_agree(int seed)
    {
        var random = new Random(seed);
        EmulatedNetwork[] networks = [NorasNetwork, OttosNetwork];
        foreach (var network in networks)
        {
            network.RoundTrip = 0.08;
            // Some datagrams overtake others.
            network.Jitter = 0.06;
            network.LostShare = 0.01;
            network.CopiedShare = 0.02;
        }

        var (mode, map) = Matches[seed % Matches.Length];
        LetPickUpWeapons("Nora");
        LetPickUpWeapons("Otto");
        Play(Nora, $"prepare {(int)mode}");
        Play(Otto, $"prepare {(int)mode}");
        Nora.Begin($"wild {RoomName} {seed}");
        Otto.Begin($"wild {RoomName} {-seed}");
        // How long each difference has existed.
        var ages = new Dictionary<string, double>();
        for (var playedTime = 0.0; playedTime < Seconds; playedTime += ArePlaying ? Interval : 0)
        {
            KeepRoomOpen(mode, map);
            foreach (var network in networks.Where(_ => random.NextDouble() < Interval / StallInterval))
                network.Stall(random.NextDouble() * MaxStall);

            Play(Interval);
            Assert.Empty(Nora.TakeErrors().Concat(Otto.TakeErrors()));
            // Each one begins with its name.
            var differences = FindDifferences().ToDictionary(d => d.Split(':')[0]);
            ages = differences.Keys.ToDictionary(name => name, name => ages.GetValueOrDefault(name) + Interval);
            var lasting = differences.Where(d => ages[d.Key] > MaxDisagreement).Select(d => d.Value).ToList();
            Assert.True(lasting.Count == 0, string.Join('\n', lasting));
        }
    }

    void LetPickUpWeapons(string nick) => Server.Loop.Do(() => Server.Transactions.Give(
        Server.Accounts.FindNick(nick)!, Goods.Timed((int)Perk.WeaponPickUp, 7))).GetAwaiter().GetResult();

    /// <summary>Whether both are in the match now, and not on the way there.</summary>
    bool ArePlaying => Nora.DescribeMatch().Count > 0 && Otto.DescribeMatch().Count > 0;

    protected override Match? CurrentMatch => Room?.Match;

    Channel? Channel => Server.FindPlayer(Server.Accounts.FindNick("Nora"))?.Channel;

    Room? Room => Channel?.Rooms.FirstOrDefault(r => r.Settings.Name == RoomName);

    void KeepRoomOpen(EGameModeType mode, MAP_INDEX map) => Server.Loop.Do(() =>
    {
        if (Room is null)
            OpenRoom(mode, map);
        else if (Room.Match is { IsRunning: true } match && !Room.Settings.AllowsLateJoining)
            EndLonelyMatch(match);
    }).GetAwaiter().GetResult();

    /// <summary>Opens a room in which bots are playing, or waiting if nobody can join later.</summary>
    void OpenRoom(EGameModeType mode, MAP_INDEX map)
    {
        if (Channel is not { } channel)
            return;

        var room = channel.OpenRoom(new RoomSettings
        {
            Mode = mode,
            Name = RoomName,
            Size = 8,
            AllowsLateJoining = true,
            Condition = mode.Info().WinConditions.FirstOrDefault(),
            Map = (byte)map,
        })!;
        const int bots = 4;
        var lobby = Server.Lobbies[0];
        for (var i = 0; i < bots; i++)
            room.Enter(lobby.BotsOf(channel).AddBot().Player);

        foreach (var seat in room.Seats)
            seat.Status = StatusType.Ready;

        if (room.Settings.AllowsLateJoining)
            room.Start(lobby.Matches);
    }

    /// <summary>
    /// Ends a match that nobody can join any more once only one of the two is left, so that the next one starts soon.
    /// </summary>
    static void EndLonelyMatch(Match match)
    {
        if (match.Players.Count(fighter => !fighter.Player.IsBot) < 2)
            match.Finish();
    }
}
