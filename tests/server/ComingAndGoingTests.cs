using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Friends enter a room, change sides and leave at random, before and during its match. Bots have to make room for them
/// and keep the teams even, without coming and going all the time. For more runs:
/// <c>KX_WildSeeds="2 3 4" ./test --filter ComingAndGoing</c>.
/// </summary>
public class ComingAndGoingTests : ServerFixture
{
    const int FriendCount = 7, BotsInChannel = 16;

    /// <summary>The time in seconds after which bots look at the rooms again.</summary>
    const double BotInterval = 0.5;

    /// <summary>What has happened in the room, for the message of a failure.</summary>
    readonly List<string> trail = [];
    readonly List<Player> friends = [];
    Room room = null!;

    public ComingAndGoingTests() => BotCount = BotsInChannel;

    public static TheoryData<EGameModeType, int> Runs
    {
        get
        {
            var runs = new TheoryData<EGameModeType, int>();
            foreach (var seed in (Environment.GetEnvironmentVariable("KX_WildSeeds") ?? "1").Split(' '))
            {
                foreach (var mode in GameModes.ForRooms.Append(EGameModeType.MODETYPE_CLAN))
                    runs.Add(mode, int.Parse(seed));
            }

            return runs;
        }
    }

    [Theory]
    [MemberData(nameof(Runs))]
    public async Task Teams_stay_even_and_rooms_come_to_rest_while_friends_come_and_go(EGameModeType mode, int seed)
    {
        var chance = new Random(seed);
        var guests = new List<Guest>();
        for (var i = 0; i < FriendCount; i++)
            guests.Add(await Enter($"friend{i}"));

        await StopTime();
        var channel = mode == EGameModeType.MODETYPE_CLAN ? await EnterClanChannel(guests) : Channel;
        await OnLoop(() => friends.AddRange(guests.Select(guest => Server.FindPlayer(guest.Account)!)));
        byte[] sizes = mode == EGameModeType.MODETYPE_CLAN ? [4, 8, 16] : [2, 4, 8, 10, 12, 16];
        foreach (var size in sizes)
        {
            trail.Clear();
            await OnLoop(() =>
            {
                var settings = new RoomSettings
                {
                    Mode = mode,
                    Size = size,
                    HasSpectators = size == GameModes.MaxRoomSize,
                    AllowsLateJoining = size < GameModes.MaxRoomSize,
                    Condition = mode.Info().WinConditions[^1],
                };
                room = Server.Lobbies[0].Channels[channel - 1].OpenRoom(settings)!;
                room.Enter(friends[0]);
            });
            await PrepareMatches(chance);
            // Clan matches are not evened out, and nobody joins a match with spectators.
            if (mode != EGameModeType.MODETYPE_CLAN && !room.Settings.HasSpectators)
                await PlayMatch(chance);

            await OnLoop(() =>
            {
                room.EndMatch();
                friends.ForEach(GoToLobby);
            });
            // Empties their connections.
            foreach (var guest in guests)
                await guest.ReceiveAll();
        }

        Assert.Empty(Errors);
    }

    /// <summary>Most of the friends are in one clan, the others in a second one.</summary>
    async Task<byte> EnterClanChannel(List<Guest> guests)
    {
        const byte clanChannel = 13;
        await OnLoop(() =>
        {
            var clans = Server.Community.Clans;
            var own = clans.Find("Northwind")!;
            var other = clans.All.First(c => c != own);
            foreach (var (i, guest) in guests.Index())
                clans.Admit(i < 5 ? own : other, guest.Account);
        });
        foreach (var guest in guests)
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, clanChannel);

        return clanChannel;
    }

    async Task PrepareMatches(Random chance)
    {
        for (var i = 0; i < 4; i++)
        {
            for (var deeds = chance.Next(1, 8); deeds > 0; deeds--)
            {
                await OnLoop(() => ActInRoom(friends[chance.Next(FriendCount)], chance));
                await PassSeconds(chance.Next(10));
            }

            await PassSeconds(30);
            // Now and then, a bot leaves, and another one comes.
            for (var left = 60; !await Holds(() => room.IsBalanced); left--)
            {
                await Demand(() => left > 0, "the match can't start");
                await PassSeconds(1);
            }

            const int seconds = 60, maxChanges = 40;
            var changes = await CountChanges(seconds);
            await Demand(() => changes < maxChanges, $"{changes} members came or left in a minute");
        }
    }

    void ActInRoom(Player friend, Random chance)
    {
        if (friend.Seat is null)
            EnterRoom(friend);
        else if (chance.Next(3) == 0)
            room.Move(friend.Seat, (byte)chance.Next(room.Settings.Size));
        else
            LeaveRoom(friend);

        trail.Add(Describe());
    }

    void EnterRoom(Player friend)
    {
        bool IsPlayingBot(Seat seat) => seat.Player.IsBot && !seat.IsSpectator;

        if (!room.HasPlace)
        {
            Check(room.Match is not null || !room.Seats.Any(IsPlayingBot), "bots lock a friend out");
            return;
        }

        var match = room.Match;
        room.Enter(friend);
        Check(room.Match == match, "the match ends because a friend enters");
        Check(!friend.Seat!.IsSpectator || !room.Seats.Any(IsPlayingBot), "a friend has to watch because of bots");
    }

    /// <summary>The last person stays, so that the room remains one for people.</summary>
    void LeaveRoom(Player friend)
    {
        if (room.Seats.Count(s => !s.Player.IsBot) > 1)
            GoToLobby(friend);
    }

    void GoToLobby(Player friend)
    {
        room.Leave(friend);
        friend.StartLoading(ClientScene.Lobby);
        friend.FinishLoading(ClientScene.Lobby);
    }

    async Task PlayMatch(Random chance)
    {
        await OnLoop(() =>
        {
            room.Start(Server.Lobbies[0].Matches);
            room.Seats.Where(s => !s.Player.IsBot).ToList().ForEach(FinishLoading);
        });
        for (var i = 0; i < 4; i++)
        {
            for (var deeds = chance.Next(1, 8); deeds > 0; deeds--)
            {
                await OnLoop(() => ActInMatch(friends[chance.Next(FriendCount)]));
                await PassSeconds(chance.Next(3));
            }

            // Bots leave right after a respawn.
            for (var lives = 0; lives < 3; lives++)
            {
                await OnLoop(() => room.Match?.Revive(room.Match.Players.ToList()));
                await PassSeconds(1);
            }

            // It ends when the last opponent has left.
            if (await Holds(() => room.Match is null))
                return;

            await Demand(() => !room.Settings.Mode.HasTeams() || room.Seats.Any(s => s.Fighter is null)
                || room.Match!.Players.Count(f => f.Team == eTEAMFLAG.REDTEAM) * 2 == room.Match.Players.Count(),
                "the teams of the match are uneven");
            var changes = await CountChanges(10);
            await Demand(() => changes == 0 || room.Match is null, $"{changes} members came or left during the match");
        }
    }

    void ActInMatch(Player friend)
    {
        if (friend.Seat is null)
        {
            EnterRoom(friend);
        }
        else if (friend.Seat.Fighter is null && room.Match is { IsRunning: true } match)
        {
            match.AddLateJoiner(friend.Seat);
            FinishLoading(friend.Seat);
        }
        else
        {
            LeaveRoom(friend);
        }

        trail.Add(Describe());
    }

    static void FinishLoading(Seat seat)
    {
        seat.Player.FinishLoading(ClientScene.Match);
        seat.Fighter!.Join();
    }

    async Task PassSeconds(double seconds)
    {
        for (var left = seconds; left > 0; left -= BotInterval)
        {
            SkipTime(BotInterval);
            // After a turn, even an empty one, the loop runs all timers that are due.
            await OnLoop(() => { });
        }
    }

    /// <summary>The number of members who enter or leave within a time.</summary>
    async Task<int> CountChanges(double seconds)
    {
        var changes = 0;
        HashSet<Player> members = [];
        await OnLoop(() => members = [.. room.Seats.Select(s => s.Player)]);
        for (var left = seconds; left > 0; left -= BotInterval)
        {
            await PassSeconds(BotInterval);
            await OnLoop(() =>
            {
                var before = members;
                members = [.. room.Seats.Select(s => s.Player)];
                changes += before.Except(members).Count() + members.Except(before).Count();
            });
        }

        return changes;
    }

    async Task<bool> Holds(Func<bool> condition)
    {
        var holds = false;
        await OnLoop(() => holds = condition());
        return holds;
    }

    async Task Demand(Func<bool> condition, string fault)
    {
        var state = "";
        await OnLoop(() => state = condition() ? "" : Describe());
        Assert.True(state == "", $"{fault}: {state}\nbefore: {string.Join('\n', trail)}");
    }

    /// <summary>Like <see cref="Demand"/>, but on the server's loop, which logs the exception.</summary>
    void Check(bool holds, string fault)
    {
        if (!holds)
            throw new InvalidOperationException($"{fault}: {Describe()}");
    }

    /// <summary>For example "10: P1 b3, b2 P4": people and bots of both teams in a room for ten.</summary>
    string Describe()
    {
        var teams = room.Seats
            .OrderBy(s => s.Slot)
            .ToLookup(s => s.Team, s => $"{(s.Player.IsBot ? "b" : "P")}{s.Player.Id}{(s.Fighter is null ? "" : "!")}");
        return $"{room.Settings.Size}: {string.Join(' ', teams[eTEAMFLAG.REDTEAM])}, "
            + string.Join(' ', teams[eTEAMFLAG.BLUETEAM]);
    }
}
