/*
 * These tests let a few people, who act through client messages, share a channel with bots, and
 * check how the bots fill rooms, make way, balance teams and replace players who leave. A typical
 * test enters its guests, creates or joins a room and stops the time. Pass then lets game time go
 * on until a condition holds or an expected message arrives. The tests look at rooms through
 * InRoom and FromLoop, which run on the server's loop. Helpers such as FillWithTeamsOfThree and
 * StartSmallMatch first bring a room to a known state, so the numbers that follow depend on the
 * slots and teams they leave behind.
 */
using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>A channel whose only players are the bots and one or a few people.</summary>
public class ChannelBotsTests : ServerFixture
{
    /// <summary>The number of players in a quick match, and also the number of bots in the channel.</summary>
    const int QuickMatchSize = 16;

    /// <summary>The game seconds that the bots have to fill a room.</summary>
    const int FillTime = 120;

    /// <summary>The largest room in which bots leave no slots free.</summary>
    const byte SmallSize = 4;

    /// <summary>
    /// xUnit creates a new instance for each test case, so the number is set before a test body
    /// lets anybody enter. With one person in a quick match, 15 of the 16 bots are needed.
    /// </summary>
    public ChannelBotsTests() => BotCount = QuickMatchSize;

    [Fact]
    public async Task The_channel_has_rooms_that_can_be_joined()
    {
        var player = await Enter("neo");
        // While time stands still, bots can't take the last free slot between the answer with the
        // list and the attempt to join.
        await StopTime();
        var list = await player.Ask(KX_ROOMLIST_REQ, KX_ROOMLIST_ACK);
        // The answer starts with the number of rooms, and the rooms follow one after the other.
        // The check for remaining bytes fails if ReadRoom takes fewer bytes per room than the
        // server has written.
        list.Read(out ushort count);
        var rooms = new List<Room_Info>();
        for (; count > 0; count--)
            rooms.Add(list.ReadRoom());

        Assert.Equal(0, list.BytesLeft);
        // Find returns the default value if no room matches. Its id is 0, so the assertion on the
        // id reports that case together with the number of rooms.
        var open = rooms.Find(r => r.room_status == (byte)GameRoom_Status.WAITROOM_STATUS
            && r.currentuser_count < r.maxuser_count);
        Assert.True(open.room_id > 0, $"{rooms.Count} rooms, none open");
        Assert.Equal(0, await JoinRoom(player, open.room_id));

        // A bot that hosts a room starts the match once the player is ready and there are enough members.
        await player.GetReady();
        // The bot needs game time before it starts the match. Pass therefore gets the unfinished
        // loading task and lets time go on until it completes; awaiting the task directly would
        // wait for a start that can't come.
        await Pass(FillTime, player.LoadMatch(open.room_id));
        // A seat has a fighter if its player takes part in the match. Six is three against three,
        // and both limits are allowed values.
        Assert.InRange(InRoom(open.room_id, r => r.Seats.Count(s => s.Fighter is not null)), 6, 16);
        await player.Receive(KX_GAMESTART_NOTICE);
    }

    [Fact]
    public async Task A_bot_that_hosts_a_room_selects_another_map_after_the_match()
    {
        var player = await Enter("neo");
        await StopTime();
        ushort room = 0;
        // Channel numbers start at 1, but the list starts at 0. Nobody but bots has opened rooms
        // yet, so the first room without a match has a bot as its host. The id leaves the loop
        // through the captured variable.
        await OnLoop(() => room = Server.Lobbies[0].Channels[Channel - 1].Rooms.First(r => r.Match is null).Id);
        Assert.Equal(0, await JoinRoom(player, room));
        await player.GetReady();
        await Pass(FillTime, player.LoadMatch(room));
        await player.Receive(KX_GAMESTART_NOTICE);
        // Finishing the match and reading the mode and map happen in one call on the loop, so the
        // host can't have selected the next map before the old one is noted.
        var (mode, firstMap) = InRoom(room, r =>
        {
            r.Match!.Finish();
            return (r.Settings.Mode, r.Settings.Map);
        });
        await Pass(30, player.Receive(KX_CHANGEMAP_NOTICE));
        var nextMap = InRoom(room, r => r.Settings.Map);
        Assert.NotEqual(firstMap, nextMap);
        // A different map is not enough. It also has to be one that suits the mode, which stays
        // the same.
        Assert.Contains((MAP_INDEX)nextMap, RoomRules.MapsFor(mode));
    }

    /// <summary>The host's client would replace other maps, or has no mission there.</summary>
    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE, 12)]
    [InlineData(EGameModeType.MODETYPE_TEAM, 7)]
    [InlineData(EGameModeType.MODETYPE_TEAMSLAYER, 12)]
    [InlineData(EGameModeType.MODETYPE_CLAN, 8)]
    [InlineData(EGameModeType.MODETYPE_SNIPER, 12)]
    [InlineData(EGameModeType.MODETYPE_EVENT, 1)]
    [InlineData(EGameModeType.MODETYPE_SURVIVOR, 4)]
    public void Bots_choose_among_all_maps_that_suit_the_mode(EGameModeType mode, int count)
    {
        // The expected counts are fixed numbers, so adding a map to a mode or removing one also
        // means changing the data above.
        var maps = RoomRules.MapsFor(mode);
        Assert.Equal(count, maps.Length);
        Assert.All(maps, map =>
        {
            // The list of maps and the check of a single map have to agree. In modes with
            // missions, the map's scene file must also contain the places of its mission, which
            // are looked up by the scene's name.
            Assert.True(RoomRules.IsPlayable(mode, (byte)map));
            if (mode.HasMissions())
                Assert.NotNull(MapMissions.PlacesOf(MapMissions.Of((byte)map),
                    MapFile.OfScene($"{MapScenes.Of((byte)map).Scene}")));
        });
    }

    [Fact]
    public async Task A_new_room_fills_up_until_its_match_can_start()
    {
        var host = await Enter("neo");
        var room = await CreateRoom(host);
        await StopTime();
        // CheckStart returns null if nothing prevents the start. The number of seats is checked as
        // well, so that a start with fewer than three against three doesn't count as filled.
        await Pass(FillTime, () => InRoom(room, r => r.Seats.Count >= 6 && r.CheckStart() is null));
        (await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK)).Read(out bool isStarted);
        Assert.True(isStarted);
        await host.LoadMatch(room);
        await host.Receive(KX_GAMESTART_NOTICE);
    }

    /// <summary>
    /// One opponent is enough to start a solo match, so the bots that are still missing have to
    /// come in when the host starts.
    /// </summary>
    [Fact]
    public async Task A_solo_match_is_never_almost_empty()
    {
        var host = await Enter("neo");
        var room = await CreateRoom(host, (byte)EGameModeType.MODETYPE_SINGLE, size: 10);
        // Otherwise another bot, which is not ready yet, could enter before the host starts.
        await StopTime();
        // The host starts as soon as there is one opponent.
        await Pass(FillTime, () => InRoom(room, r => r.CheckStart() is null));
        (await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK)).Read(out bool isStarted);
        // No game time passes between this answer and the count. Of the ten slots, nine have
        // fighters: the host and eight bots.
        Assert.True(isStarted);
        // One slot stays free for a late player.
        Assert.Equal(9, InRoom(room, r => r.Seats.Count(s => s.Fighter is not null)));
    }

    [Fact]
    public async Task A_bot_leaves_when_somebody_joins_a_room_that_bots_have_filled()
    {
        var host = await Enter("neo");
        var room = await CreateRoom(host);
        await FillWithTeamsOfThree(room);
        // Six of the eight slots are taken, three in each team. The new player makes it four
        // against three, and a bot of the larger team has to leave to restore three against three.
        Assert.Equal(0, await JoinRoom(await Enter("trinity"), room));
        await Pass(5, () => TeamSizes(room) == (3, 3));

        // An invited bot stays, and another one leaves.
        Player? guest = null;
        // The condition also stores its result: a bot that is in the channel but has no seat. If
        // all of them are in rooms, time goes on until one is free.
        await Pass(FillTime, () => InRoom(room, r =>
            (guest = r.Channel.Players.FirstOrDefault(p => p is { IsBot: true, Seat: null })) is not null));
        await host.Send(KX_INVITATION_REQ, guest!.Id, "Come along");
        await Pass(5, () => InRoom(room, r => r.Seats.Any(s => s.Player == guest)));
        // With the invited bot there are seven players again, so one has to go. The next assertion
        // makes sure that it isn't the one that was invited.
        await Pass(5, () => TeamSizes(room) == (3, 3));
        Assert.True(InRoom(room, r => r.Seats.Any(s => s.Player == guest)));
    }

    [Fact]
    public async Task The_best_players_are_split_between_the_teams()
    {
        var host = await Enter("neo");
        var room = await CreateRoom(host);
        await FillWithTeamsOfThree(room);
        const int lowRank = 0, highRank = 44;
        // The host of a new room is red, so the blue team consists of three bots. They all get the
        // high rank, and the two bots beside the host get the low one. The list holds seats and
        // not teams, so the condition below reads their current team each time.
        var strong = InRoom(room, r =>
        {
            foreach (var seat in r.Seats.Where(s => s.Player.IsBot))
            {
                seat.Player.Account.Rank = seat.Team == eTEAMFLAG.BLUETEAM ? highRank : lowRank;
                // Friends don't leave the room for this, but also change sides.
                host.Account.Friends.Add(seat.Player.Account.Number);
            }

            return r.Seats.Where(s => s.Team == eTEAMFLAG.BLUETEAM).ToList();
        });
        // All strong bots start in the blue team, so finding one of them in the red team proves an
        // exchange.
        await Pass(10, () => InRoom(room, _ => strong.Exists(s => s.Team == eTEAMFLAG.REDTEAM)));
    }

    /// <summary>
    /// The level of the person is set directly, below or above that of ordinary bots, and the bots
    /// get ranks that are spread out. Time then passes until the teams have been rearranged in the
    /// expected direction.
    /// </summary>
    [Theory]
    [InlineData(-0.6f, true)]
    [InlineData(1.6f, false)]
    public async Task A_weak_player_gets_better_bots_in_the_team_and_a_strong_one_weaker_bots(float level,
        bool getsBetterBots)
    {
        var person = await Enter("neo");
        var room = await CreateRoom(person);
        await FillWithTeamsOfThree(room);
        const int rankStep = 9;
        InRoom(room, r =>
        {
            person.Account.Level = level;
            // Every bot is better than the one before.
            foreach (var (i, seat) in r.Seats.Where(s => s.Player.IsBot).Index())
                seat.Player.Account.Rank = i * rankStep;

            return true;
        });
        await Pass(10, () => InRoom(room, r =>
        {
            // Averages are compared because the person's own team has two bots and the other one
            // three. Sums would favour the larger group. The person is left out of both.
            var levels = r.Seats
                .Where(s => s.Player.IsBot)
                .ToLookup(s => s.Team, s => Skill.Of(s.Player.Account).Level);
            // The host of a new room is in the red team.
            var ownTeam = levels[eTEAMFLAG.REDTEAM].Average();
            var otherTeam = levels[eTEAMFLAG.BLUETEAM].Average();
            return getsBetterBots ? ownTeam > otherTeam : ownTeam < otherTeam;
        }));
    }

    [Fact]
    public async Task Better_opponents_come_online_if_a_player_is_too_good_for_the_channel()
    {
        var person = await Enter("neo");
        var room = await CreateRoom(person);
        await FillWithTeamsOfThree(room);
        const int lowRank = 0, highRank = 44;
        // Bots that are online get the lowest rank, and those that are offline the highest. No
        // exchange within the channel can then make up for the strong player; bots from outside
        // have to come in.
        InRoom(room, r =>
        {
            person.Account.Level = 2;
            foreach (var bot in Server.Accounts.All.Where(a => a.IsBot))
                bot.Rank = Server.FindPlayer(bot) is null ? highRank : lowRank;

            return true;
        });
        await Pass(20, () => InRoom(room, r =>
        {
            // This time the person counts too, since both teams have three members and their sums
            // can be compared. Six seats are required so that a moment in which a bot has left and
            // its successor is still missing doesn't pass as balanced.
            var strengths = r.Seats.ToLookup(s => s.Team, s => Skill.Of(s.Player.Account).Level);
            var lead = strengths[eTEAMFLAG.REDTEAM].Sum() - strengths[eTEAMFLAG.BLUETEAM].Sum();
            return r.Seats.Count == 6 && MathF.Abs(lead) < 0.4f;
        }));
    }

    /// <summary>Waits until six of the eight slots are taken, three in each team.</summary>
    async Task FillWithTeamsOfThree(ushort room)
    {
        // Time stays stopped afterwards, so the teams keep their sizes until the test calls Pass
        // or somebody acts. People who are already in the room count among the six, and three blue
        // players of six leave three red ones.
        await StopTime();
        await Pass(FillTime, () => InRoom(room, r => r.Seats.Count == 6 && r.CountPlayers(eTEAMFLAG.BLUETEAM) == 3));
    }

    /// <summary>Reads or changes something in a room, on the server's loop.</summary>
    T InRoom<T>(ushort room, Func<Room, T> action) =>
        FromLoop(() => action(Server.Lobbies[0].Channels[Channel - 1].FindRoom(room)!));

    /// <summary>
    /// Blocks until the loop has run the function, and hands its result over through a captured
    /// variable. Conditions for Pass can thus be plain functions. Unlike InRoom, this isn't tied to
    /// the default channel, so tests in the clan channel use it with their own lookup.
    /// </summary>
    T FromLoop<T>(Func<T> read)
    {
        var result = default(T);
        OnLoop(() => result = read()).Wait();
        return result!;
    }

    [Fact]
    public async Task Invited_friends_join_the_inviter_s_team()
    {
        Guest[] friends = [await Enter("neo"), await Enter("trinity"), await Enter("morpheus")];
        var room = await CreateRoom(friends[0]);
        await FillWithTeamsOfThree(room);
        foreach (var guest in friends.Skip(1))
        {
            await friends[0].Send(KX_INVITATION_REQ, guest.Id, "Come along");
            // The guest waits for the invitation before joining, because it is what should lead to
            // the inviter's team.
            await guest.Receive(KX_INVITATION_ACK);
            Assert.Equal(0, await JoinRoom(guest, room));
        }

        // The team had one free slot. A bot has changed teams to make room for the second friend.
        var teams = InRoom(room, r => r.Seats.Where(s => !s.Player.IsBot).Select(s => s.Team).Distinct().ToList());
        // The red team has neo and two bots, so trinity gets its fourth slot. For morpheus, a red
        // bot moves to the blue team, which grows from three to four. No game time passes here, so
        // no bot has had time to leave.
        Assert.Single(teams);
        Assert.Equal(4, InRoom(room, r => r.CountPlayers(eTEAMFLAG.REDTEAM)));
        Assert.Equal(4, InRoom(room, r => r.CountPlayers(eTEAMFLAG.BLUETEAM)));
    }

    [Fact]
    public async Task Each_team_of_a_clan_match_is_one_clan()
    {
        const byte clanChannel = 13;
        var neo = await Enter("neo");
        var eve = await Enter("eve");
        await OnLoop(() =>
        {
            // Northwind exists already and has bots among its members, so neo finds clan mates in
            // the channel. Zion is new and has no member but eve.
            var clans = Server.Community.Clans;
            clans.Admit(clans.Find("Northwind")!, neo.Account);
            clans.Create(eve.Account, "Zion", Server.Loop.Now);
        });
        await StopTime();
        foreach (var guest in new[] { neo, eve })
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, clanChannel);

        // A new room fills with clan mates of its host, and with another clan.
        const string noClan = "";
        await CreateRoom(neo, (byte)EGameModeType.MODETYPE_CLAN);
        // The pattern wants exactly one clan on each side. A blue team that is empty or mixed
        // gives noClan and is refused, as is a second Northwind team.
        await Pass(FillTime, () => ClansOf(neo) is { Red: "Northwind", Blue: not ("Northwind" or noClan), Size: >= 6 });

        // In a room of bots, one team makes room for a player whose clan has no other members. It isn't the host's, and
        // no second opponent joins.
        ushort room = 0;
        // Eve needs a room that a bot hosts, whose match hasn't begun and which has a free slot.
        // First throws if there is none.
        await OnLoop(() => room = Server.Lobbies[0].Channels[clanChannel - 1].Rooms
            .First(r => r is { Host.Player.IsBot: true, Match: null, IsFull: false }).Id);
        Assert.Equal(0, await JoinRoom(eve, room));
        // Two players in all, one of them eve on either side, and a clan on the other side. This
        // is the result of one team leaving and the other shrinking to a single opponent.
        bool IsDuel() => ClansOf(eve) is { Size: 2 }
            and ({ Red: "Zion", Blue: not noClan } or { Red: not noClan, Blue: "Zion" });

        await Pass(FillTime, IsDuel);
        await eve.GetReady();
        await Pass(FillTime, eve.Receive(KX_USERREADY_NOTICE));
        // The check is repeated after the ready notice, because another bot could have joined
        // while time went on.
        Assert.True(IsDuel());

        // The only clan in each team, or nothing if there are several or none.
        (string Red, string Blue, int Size) ClansOf(Guest member)
        {
            // The room is found through the member's seat and not by an id, so this works in any
            // channel, but the member must be in a room. Teams and clans are copied in one call on
            // the loop and belong to the same moment.
            var players = FromLoop(() => Server.FindPlayer(member.Account)!.Seat!.Room.Seats
                .Select(s => (s.Team, Clan: s.Player.Account.ClanName)).ToList());
            string ClanOf(eTEAMFLAG team)
            {
                // Two members of Northwind give one distinct name and thus "Northwind". A member
                // of Northwind beside one of Zion gives two, and an empty team gives none; both
                // cases end in noClan.
                var clans = players.Where(p => p.Team == team).Select(p => p.Clan).Distinct().ToList();
                return clans.Count == 1 ? clans[0] : noClan;
            }

            return (ClanOf(eTEAMFLAG.REDTEAM), ClanOf(eTEAMFLAG.BLUETEAM), players.Count);
        }
    }

    /// <summary>The fifth one has to play against the others, together with the bots that are there already.</summary>
    [Fact]
    public async Task Five_clan_mates_can_start_a_match()
    {
        const byte clanChannel = 13;
        var mates = new List<Guest>();
        for (var i = 0; i < 5; i++)
            mates.Add(await Enter($"mate{i}"));

        await OnLoop(() => mates.ForEach(mate =>
            Server.Community.Clans.Admit(Server.Community.Clans.Find("Northwind")!, mate.Account)));
        await StopTime();
        foreach (var mate in mates)
            await mate.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, clanChannel);

        var id = await CreateRoom(mates[0], (byte)EGameModeType.MODETYPE_CLAN);
        // InRoom searches the default channel and wouldn't find this room, so the room itself is
        // kept and read through FromLoop.
        var room = FromLoop(() => Server.Lobbies[0].Channels[clanChannel - 1].FindRoom(id)!);
        // The first mate and five bots. The other four mates then enter a room in which bots have
        // slots on both sides.
        await Pass(FillTime, () => FromLoop(() => room.Seats.Count == 6));
        foreach (var mate in mates.Skip(1))
        {
            Assert.Equal(0, await JoinRoom(mate, id));
            await mate.GetReady();
        }

        // Four of them are on one side, although bots had taken two of those slots.
        Assert.Equal([4, 1], FromLoop(() => room.Seats
            .Where(s => !s.Player.IsBot)
            .CountBy(s => s.Team)
            .Select(team => team.Value)
            .OrderDescending()
            .ToList()));
        // Mates on both sides must not prevent the start of the clan match.
        await Pass(10, () => FromLoop(() => room.CheckStart() is null));
    }

    [Fact]
    public async Task A_bot_takes_the_place_of_a_player_who_has_left_the_match_and_the_player_can_come_back()
    {
        var host = await Enter("neo");
        var friend = await Enter("trinity");
        var room = await CreateRoom(host);
        Assert.Equal(0, await JoinRoom(friend, room));
        await friend.GetReady();
        await FillWithTeamsOfThree(room);
        await Pass(FillTime, () => InRoom(room, r => r.CheckStart() is null));
        await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK);
        await host.LoadMatch(room);
        await friend.LoadMatch(room);
        await host.Receive(KX_GAMESTART_NOTICE);
        // The team is noted before the friend leaves, as it is compared with the one after the
        // return.
        var team = TeamOfFriend();

        await friend.Send(KX_EXITGAME_REQ);
        // Without this message, the bot would be invisible.
        var introduction = host.Receive(KX_INTRUSIONUSERSERIAL_NOTICE);
        // The task is kept because its packet is read afterwards. Calling Receive again would wait
        // for another notice.
        await Pass(5, introduction);
        (await introduction).Read(out ushort newcomer);
        Assert.True(InRoom(room, r => r.Seats.Single(s => s.Player.Id == newcomer).Player.IsBot));
        // Three against three right after the notice shows that the bot has entered the team that
        // lost a player.
        Assert.Equal((3, 3), TeamSizes(room));

        // The player gets a slot in the same team, which then has one bot too many.
        const bool withRooms = true;
        // By asking for the channel's list, the player goes back to the lobby as a client does,
        // before entering the room again.
        await friend.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, withRooms);
        await JoinMatch(friend, room);
        Assert.Equal(team, TeamOfFriend());
        await Pass(FillTime, () => TeamSizes(room) == (3, 3));
        // If it had just died, its killer's client might not have counted the kill.
        Assert.True(InRoom(room, r => r.Match!.Leavers[^1].IsAlive));

        // If the player leaves again, the team gets another bot.
        await host.ReceiveAll();
        // The host's earlier messages have been taken out before, so the notice that LeaveToBot
        // waits for belongs to the second replacement and not to the first.
        await LeaveToBot(friend, host);
        Assert.Equal((3, 3), TeamSizes(room));

        eTEAMFLAG TeamOfFriend() => InRoom(room, r => r.Seats.Single(s => s.Player.Id == friend.Id).Team);
    }

    (int Red, int Blue) TeamSizes(ushort room) =>
        InRoom(room, r => (r.CountPlayers(eTEAMFLAG.REDTEAM), r.CountPlayers(eTEAMFLAG.BLUETEAM)));

    /// <summary>A player enters a room and joins its running match.</summary>
    static async Task JoinMatch(Guest guest, ushort room)
    {
        // The order matters: enter the room, ask to join the match, load, and wait until the
        // server confirms the end of loading. Tests that need somebody who is still loading stop
        // after the second step.
        Assert.Equal(0, await JoinRoom(guest, room));
        await guest.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        await guest.LoadMatch(room);
        await guest.Receive(KX_ENDDATALOADING_ACK);
    }

    /// <summary>If a bot left instead, a small match would become even smaller.</summary>
    [Fact]
    public async Task A_bot_joins_the_other_team_when_a_player_joins_a_small_match()
    {
        await StopTime();
        var room = await StartMatch(Team, await Enter("neo"), await Enter("smith"));
        await JoinMatch(await Enter("trinity"), room);
        // One against one becomes two against one when trinity joins, and a bot on the other side
        // makes it two against two.
        await Pass(5, () => TeamSizes(room) == (2, 2));
    }

    /// <summary>In modes with rounds, a late joiner only plays from the next round on.</summary>
    [Fact]
    public async Task A_late_joiner_does_not_weaken_the_team_in_the_current_round()
    {
        var host = await Enter("neo");
        var friend = await Enter("trinity");
        var room = await CreateRoom(host, (byte)EGameModeType.MODETYPE_TEAM);
        await FillWithTeamsOfThree(room);
        await Pass(FillTime, () => InRoom(room, r => r.CheckStart() is null));
        await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK);
        await host.LoadMatch(room);
        await host.Receive(KX_GAMESTART_NOTICE);

        // All bots have just spawned.
        await JoinMatch(friend, room);
        await AssertAllStay();
        EndRound();
        // The friend plays from the new round on, so the bot that was kept as a substitute can go,
        // and seven players become six.
        await Pass(FillTime, () => TeamSizes(room) == (3, 3));
        Assert.True(InRoom(room, r => friend.Seat(r.Seats).Fighter!.IsAlive));

        // Another one in the same team is still loading when the next round begins.
        var other = await Enter("morpheus");
        Assert.Equal(0, await JoinRoom(other, room));
        // The loading step is left out on purpose: this player has joined the match but can't take
        // part in the round that begins next.
        await other.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        EndRound();
        await Pass(FillTime, () => InRoom(room, r => !r.Match!.Rules.IsPaused));
        await AssertAllStay();

        async Task AssertAllStay()
        {
            // The count is taken after the respawn protection has run out. Before that, the bots
            // staying would say little, as they have just spawned.
            var end = Server.Loop.Time + StatusSystem.RespawnProtection;
            await Pass(FillTime, () => Server.Loop.Time > end);
            // Three against three and the late joiner, who doesn't fight yet.
            Assert.Equal(7, InRoom(room, r => r.Seats.Count));
        }

        void EndRound() => InRoom(room, r =>
        {
            ((RoundRules)r.Match!.Rules).EndRound(eTEAMFLAG.REDTEAM);
            return true;
        });
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_TEAMSLAYER)]
    [InlineData(EGameModeType.MODETYPE_TEAM)]
    public async Task A_bot_takes_the_place_of_the_only_opponent_who_leaves_while_the_match_is_loading(
        EGameModeType mode)
    {
        await StopTime();
        var host = await Enter("neo");
        var enemy = await Enter("smith");
        var room = await BeginLoading((byte)mode, map: null, [host, enemy]);
        // The enemy leaves before anybody has loaded, so the match begins without its only
        // opponent unless a bot steps in.
        await enemy.Send(KX_EXITGAME_REQ);
        await host.LoadMatch(room);
        await host.Receive(KX_GAMESTART_NOTICE);
        // With rounds, the bot only plays from the second one on, which begins soon.
        var end = Server.Loop.Time + 10;
        // The condition merely lets ten game seconds pass. FillTime is the upper limit for the
        // wait and isn't used up.
        await Pass(FillTime, () => Server.Loop.Time > end);
        Assert.True(InRoom(room, r => r.Match is { IsRunning: true }));
        Assert.Equal((1, 1), TeamSizes(room));
        await Pass(5, () => InRoom(room, r => r.Match!.Players.Any(f => f is { Player.IsBot: true, IsAlive: true })));
    }

    /// <summary>Bots leave no free slots in the smallest rooms.</summary>
    [Fact]
    public async Task A_player_can_come_back_to_a_small_room_although_a_bot_has_taken_the_last_slot()
    {
        var host = await Enter("neo");
        var friend = await Enter("trinity");
        var room = await StartSmallMatch(host, friend);
        await LeaveToBot(friend, host);
        // All four slots are taken, but the room is listed with three players. The bot's slot thus
        // still counts as free for somebody who wants to join.
        Assert.Equal((true, SmallSize - 1), InRoom(room, r => (r.IsFull, r.ListedCount)));
        Assert.Equal(0, await JoinRoom(friend, room));
        Assert.Equal((true, true), InRoom(room, r => (r.IsFull, r.IsBalanced)));
    }

    [Fact]
    public async Task Players_come_back_to_their_own_teams_in_a_small_room()
    {
        var host = await Enter("neo");
        var enemy = await Enter("smith");
        var friend = await Enter("trinity");
        var room = await StartSmallMatch(host, enemy, friend);
        await LeaveToBot(enemy, host);
        await LeaveToBot(friend, host);
        // The two come back in the opposite order of leaving, so getting the slots in turn
        // wouldn't bring both to their old teams. The friend had slot 2 and was red, and the enemy
        // had slot 1 and was blue.
        Assert.Equal(0, await JoinRoom(friend, room));
        Assert.Equal(0, await JoinRoom(enemy, room));
        Assert.Equal((eTEAMFLAG.REDTEAM, eTEAMFLAG.BLUETEAM),
            InRoom(room, r => (friend.Seat(r.Seats).Team, enemy.Seat(r.Seats).Team)));
    }

    /// <summary>Without anybody in one of the teams, the match would end.</summary>
    [Fact]
    public async Task The_last_bot_of_a_team_only_makes_room_once_a_player_has_joined_the_match()
    {
        const byte isFull = 6;
        var host = await Enter("neo");
        var enemy = await Enter("smith");
        var friend = await Enter("trinity");
        var room = await StartSmallMatch(host, enemy, friend, await Enter("morpheus"));
        // Neo and trinity are the whole red team, with slots 0 and 2. After both have left, it
        // consists of two bots.
        await LeaveToBot(host, enemy);
        await LeaveToBot(friend, enemy);
        Assert.Equal(0, await JoinRoom(host, room));
        // The first bot has made room for the host, who is in the room but not yet in the match.
        // The second bot is the last red player in the match, so the friend is refused and the
        // room is listed with all four.
        Assert.Equal((isFull, SmallSize), (await JoinRoom(friend, room), InRoom(room, r => r.ListedCount)));
        await host.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        // The request to join the match is enough to free the last bot's slot; the host hasn't
        // loaded yet. The list goes down to three and the friend can enter.
        Assert.Equal(SmallSize - 1, InRoom(room, r => r.ListedCount));
        Assert.Equal(0, await JoinRoom(friend, room));
        Assert.True(InRoom(room, r => r.Match is { IsRunning: true }));
    }

    [Fact]
    public async Task No_team_loses_the_round_because_somebody_enters_a_full_room()
    {
        var room = await StartSmallMatch((byte)EGameModeType.MODETYPE_TEAM, await Enter("neo"), await Enter("smith"));
        InRoom(room, r =>
        {
            // If nobody was dead, this bot would leave. Now it is the last one alive in its team.
            var bot = r.Seats.First(s => s.Player.IsBot);
            // Each team has one person and one bot, so the bot's only mate is a person. Damage
            // equal to the mate's hit points kills, which leaves the bot as the last one alive
            // there.
            var mate = r.Seats.Single(s => s != bot && s.Team == bot.Team).Fighter!;
            r.Match!.HurtDirectly(mate, mate.HitPoints, "");
            return true;
        });
        Assert.Equal(0, await JoinRoom(await Enter("trinity"), room));
        // A pause would mean that the round has ended. The full room had to give up the other bot
        // instead.
        Assert.False(InRoom(room, r => r.Match!.Rules.IsPaused));
    }

    /// <summary>
    /// Otherwise everybody would wait until the time is up. The other team has only earned the round if it has planted
    /// the bomb.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public async Task The_next_round_starts_when_friends_take_the_places_of_a_whole_team(bool areBothLoading,
        bool isBombPlanted)
    {
        var host = await Enter("neo");
        var friend = await Enter("smith");
        var other = await Enter("morpheus");
        var room = await StartSmallMatch((byte)EGameModeType.MODETYPE_TEAM, host, friend, await Enter("trinity"));
        await LeaveToBot(friend, host);
        // The score is read in the same call that ends the round, so a later difference comes from
        // the round after it.
        var score = InRoom(room, r =>
        {
            ((RoundRules)r.Match!.Rules).EndRound(eTEAMFLAG.BLUETEAM);
            return Score(r);
        });
        await Pass(10, host.Receive(KX_ROUNDSTART_NOTICE));
        if (isBombPlanted)
            await Pass(FillTime, () => InRoom(room, PlantBomb));

        Assert.Equal(0, await JoinRoom(friend, room));
        await friend.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        // In both orders the two people replace the blue bots, and nobody blue can fight in this
        // round. Either the friend has loaded but has to wait for the next round, or is still
        // loading when the other one enters.
        if (!areBothLoading)
            await friend.LoadMatch(room);

        Assert.Equal(0, await JoinRoom(other, room));
        if (areBothLoading)
            await friend.LoadMatch(room);

        await Pass(10, host.Receive(KX_ROUNDSTART_NOTICE));
        // With the bomb planted, the red score rises by one, for instance from 0 to 1. Without it,
        // both scores stay the same although the round is over.
        Assert.Equal((score.Red + (isBombPlanted ? 1 : 0), score.Blue), InRoom(room, Score));

        static (int Red, int Blue) Score(Room room)
        {
            var rules = (RoundRules)room.Match!.Rules;
            return (rules.ScoreOf(eTEAMFLAG.REDTEAM), rules.ScoreOf(eTEAMFLAG.BLUETEAM));
        }

        static bool PlantBomb(Room room)
        {
            // The map may still be loading.
            if (room.Match!.Rules.Objective is not BombObjective bomb)
                return false;

            // A red player is moved to the first site and plants there. The result of Plant goes
            // back to Pass, which tries again with more game time until it succeeds.
            var planter = room.Match.Players.First(f => f.Team == eTEAMFLAG.REDTEAM);
            planter.Position = bomb.Sites[0];
            return bomb.Plant(planter, site: 0);
        }
    }

    /// <summary>Also in the smallest rooms, where bots take every slot.</summary>
    [Theory]
    [InlineData(SmallSize)]
    [InlineData(8)]
    public async Task Bots_make_room_for_people(byte size)
    {
        var room = await CreateRoom(await Enter("neo"), size: size);
        // Bots take all four slots of the smallest room, but leave two free in a room of eight, so
        // the limit is 4 for size 4 and 6 for size 8.
        await Pass(FillTime, () => InRoom(room, r => r.Seats.Count >= Math.Max(SmallSize, size - 2)));
        for (var number = 1; number < size; number++)
        {
            // The host has the first slot, so size - 1 friends follow. Before each of them, the
            // list must show at least one free slot, even if bots have taken them all.
            Assert.InRange(InRoom(room, r => r.ListedCount), 1, size - 1);
            Assert.Equal(0, await JoinRoom(await Enter($"friend{number}"), room));
        }

        const byte isFull = 6;
        Assert.True(InRoom(room, r => r.Seats.All(s => !s.Player.IsBot)));
        Assert.Equal(isFull, await JoinRoom(await Enter("smith"), room));
    }

    [Fact]
    public async Task Friends_play_on_the_same_side_in_a_small_room()
    {
        await StopTime();
        var room = await CreateRoom(await Enter("neo"), size: SmallSize);
        await Pass(FillTime, () => InRoom(room, r => r.IsFull));
        var friend = await Enter("trinity");
        Assert.Equal(0, await JoinRoom(friend, room));
        // The room was full and the friend had no invitation, yet gets a slot beside the host, who
        // is red.
        Assert.Equal(eTEAMFLAG.REDTEAM, InRoom(room, r => friend.Seat(r.Seats).Team));
    }

    [Fact]
    public async Task Nobody_has_to_watch_because_of_bots()
    {
        await StopTime();
        const byte solo = (byte)EGameModeType.MODETYPE_SINGLE;
        var room = await CreateRoom(await Enter("neo"), solo, GameModes.MaxRoomSize, hasSpectators: true);
        // The bots leave one playing slot free. Trinity takes it, so morpheus would end up among
        // the spectators if no bot gave up its slot.
        await Pass(FillTime, () => InRoom(room, r => r.Seats.Count == GameModes.FirstSpectatorSlot - 1));
        Assert.Equal(0, await JoinRoom(await Enter("trinity"), room));
        Assert.Equal(0, await JoinRoom(await Enter("morpheus"), room));
        Assert.DoesNotContain(true, InRoom(room, r => r.Seats.Select(s => s.IsSpectator).ToList()));
    }

    [Fact]
    public async Task Bots_fill_all_slots_except_those_for_spectators()
    {
        await StopTime();
        var host = await Enter("neo");
        var room = await CreateRoom(host, (byte)EGameModeType.MODETYPE_SURVIVOR, hasSpectators: true);
        InRoom(room, r =>
        {
            // Fill is called directly instead of waiting for the bots to come by themselves.
            Server.Lobbies[0].BotsOf(r.Channel).Fill(r);
            return true;
        });
        // Slots are numbered from 0, so the number of the first spectator slot is also the number
        // of slots before it.
        Assert.Equal(GameModes.FirstSpectatorSlot, InRoom(room, r => r.Seats.Count));
    }

    [Fact]
    public async Task People_who_fill_a_team_get_enough_opponents()
    {
        await StopTime();
        var room = await CreateRoom(await Enter("neo"), size: 8);
        // Even slots belong to the red team. With the host in slot 0, four people fill it
        // completely.
        foreach (var slot in (byte[])[2, 4, 6])
        {
            var friend = await Enter($"friend{slot}");
            Assert.Equal(0, await JoinRoom(friend, room));
            await friend.Send(KX_USERLOCATION_REQ, slot);
            await friend.GetReady();
        }

        // Bots usually stop at six players in a room of this size. Here they have to go on to
        // eight, as the blue team would otherwise be smaller.
        await Pass(FillTime, () => TeamSizes(room) == (4, 4));
    }

    Task<ushort> StartSmallMatch(params Guest[] players) => StartSmallMatch(Team, players);

    /// <summary>Starts a match in a small room. The players are in the red and the blue team by turns.</summary>
    async Task<ushort> StartSmallMatch(byte mode, params Guest[] players)
    {
        var room = await CreateRoom(players[0], mode, SmallSize);
        foreach (var guest in players.Skip(1))
        {
            Assert.Equal(0, await JoinRoom(guest, room));
            await guest.GetReady();
        }

        // The people enter first and the bots fill up the rest. The match is started once all four
        // slots are taken and nothing prevents it.
        await StopTime();
        await Pass(FillTime, () => InRoom(room, r => r.IsFull && r.CheckStart() is null));
        // A bot may have entered between the players.
        InRoom(room, r =>
        {
            // Moves each player to the slot with the same index. If a bot came in between and
            // smith has slot 2, he changes places with the bot in slot 1. Later swaps don't touch
            // the earlier slots, because those already have their players.
            for (var slot = 0; slot < players.Length; slot++)
                r.SwapSlots(players[slot].Seat(r.Seats), r.Seats.Single(s => s.Slot == slot));

            return true;
        });
        await players[0].Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK);
        foreach (var player in players)
            await player.LoadMatch(room);

        await players[0].Receive(KX_GAMESTART_NOTICE);
        return room;
    }

    /// <summary>A player leaves the match for the lobby, and a bot takes the place.</summary>
    /// <param name="witness">Another player in the match.</param>
    async Task LeaveToBot(Guest leaver, Guest witness)
    {
        await leaver.Send(KX_EXITGAME_REQ);
        // The notice tells the witness about the newcomer, so the bot has its slot when this
        // returns. The witness must have no older notice of this kind waiting, or the wait would
        // end too early.
        await Pass(5, witness.Receive(KX_INTRUSIONUSERSERIAL_NOTICE));
        const bool withRooms = true;
        await leaver.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, withRooms);
    }

    [Fact]
    public async Task Bots_do_not_enter_private_rooms()
    {
        var host = await Enter("neo");
        var room = await CreateRoom(host, password: "rabbit");
        var open = await CreateRoom(await Enter("trinity"));
        // The open room is the control: once it has four players, the bots have had the time to
        // enter rooms, and the private one must still have nobody but its host.
        await Pass(FillTime, () => InRoom(open, r => r.Seats.Count >= 4));
        Assert.Equal(1, InRoom(room, r => r.Seats.Count));
    }

    [Fact]
    public async Task Another_search_for_a_match_leads_to_another_slot()
    {
        var guest = await Enter("neo");
        const int searches = 12;
        var settings = new RoomSettings { Mode = EGameModeType.MODETYPE_SURVIVOR, Size = QuickMatchSize };
        var slots = new HashSet<byte>();
        await OnLoop(() =>
        {
            var channel = Server.Lobbies[0].Channels[Channel - 1];
            var player = Server.Lobbies[0].FindPlayer(guest.Id)!;
            // All searches run in one call on the loop, so nobody else can change the rooms in
            // between. The slot is noted while the player still has the seat.
            for (var i = 0; i < searches; i++)
            {
                var room = channel.OpenRoom(settings, isQuick: true)!;
                room.Enter(player);
                slots.Add(player.Seat!.Slot);
                room.Leave(player);
            }
        });
        // Twelve searches need to lead to just two different slots, since a slot may come up
        // repeatedly.
        Assert.InRange(slots.Count, 2, searches);
    }

    [Fact]
    public async Task A_quick_match_is_full_of_bots_that_walk_shoot_and_die()
    {
        var player = await Enter("neo");
        (await player.Ask(KX_PLATFORM_QUICKMATCH_CHECK_REQ, KX_PLATFORM_QUICKMATCH_CHECK_ACK)).Read(out bool isAllowed);
        Assert.True(isAllowed);
        await player.Send(KX_SEARCHINSERVER_REQ);
        (await player.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort room);
        await player.Receive(KX_QUICKJOIN_ACK);
        await player.Ask(KX_USERLISTINROOM_REQ, KX_USERLISTINROOM_ACK);
        await Pass(10, player.LoadMatch(room));
        await player.Receive(KX_GAMESTART_NOTICE);
        Assert.Equal(QuickMatchSize, InRoom(room, r => r.Seats.Count));
        Assert.Equal(EGameModeType.MODETYPE_SURVIVOR, InRoom(room, r => r.Settings.Mode));

        // Everybody except the player moves, and there are shots.
        const int shotsToSee = 20;
        const float distanceToSee = 3;
        // The first known position of each player, by id. Distances are measured from there and
        // not from the last packet, so many small steps add up.
        var starts = new Dictionary<ushort, Vector3>();
        var walkers = new HashSet<ushort>();
        var shots = 0;
        await Pass(300, () =>
        {
            foreach (var packet in player.Match.TakeAll())
            {
                // Both kinds of packet begin with the player's id. It has to be read before the
                // position, as reading moves on through the packet.
                packet.Read(out ushort id);
                if (packet.CommandID == (ushort)NG_GAME_PROTOCOL_FIRE_ACK)
                    shots++;

                if (packet.CommandID != (ushort)NG_GAME_PROTOCOL_MOVE_ACK)
                    continue;

                packet.Read(out Vector3 position);
                starts.TryAdd(id, position);
                if (Vector3.Distance(starts[id], position) > distanceToSee)
                    walkers.Add(id);
            }

            // The test's own player sends no movement, so 15 of the 16 players have to walk more
            // than the given distance.
            return shots > shotsToSee && walkers.Count == QuickMatchSize - 1;
        });

        await Pass(300, player.Receive(KX_USER_DEAD_NOTICE));
        // This comes last so that it covers the whole match, including the first death.
        Assert.Empty(Errors);
    }
}
