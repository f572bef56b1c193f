using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The bots of a channel. They open rooms, play matches among themselves and join players' rooms, so that nobody is
/// alone. They are idle while the channel has no players, and leave when another channel needs them.
/// </summary>
public sealed class ChannelBots(LobbyServer lobby, Channel channel)
{
    /// <summary>The number of rooms that bots host.</summary>
    const int MaxBotRooms = 8;

    /// <summary>The number of bot rooms that are kept waiting for players.</summary>
    const int MinOpenRooms = 3;

    static readonly TimeSpan TickInterval = TimeSpan.FromSeconds(0.5);

    /// <summary>The modes of rooms that bots open. One is listed twice, because it is opened most often.</summary>
    static readonly EGameModeType[] OrdinaryModes =
    [
        EGameModeType.MODETYPE_TEAMSLAYER, EGameModeType.MODETYPE_SINGLE, EGameModeType.MODETYPE_TEAMSLAYER,
        EGameModeType.MODETYPE_TEAM,
    ];

    static readonly EGameModeType[] ClanModes = [EGameModeType.MODETYPE_CLAN];

    readonly List<LobbyBot> bots = [];

    /// <summary>When the next bot may join each player's room.</summary>
    readonly Dictionary<Room, double> nextArrivals = [];
    bool isRunning;
    double nextChat;

    double Now => lobby.Server.Loop.Time;

    bool HasPeople => channel.Players.Any(p => !p.IsBot);

    /// <summary>
    /// The number of players that somebody who enters would find here. Bots are only created when the first player
    /// enters.
    /// </summary>
    public int Population => channel.Players.Count + (bots.Count == 0 ? lobby.Server.Options.ComputerPlayers : 0);

    /// <summary>Call this when a player enters the channel.</summary>
    public void Start()
    {
        if (lobby.Server.Options.ComputerPlayers == 0)
            return;

        if (bots.Count == 0)
        {
            foreach (var other in lobby.Server.Lobbies.SelectMany(l => l.ChannelBots).Where(c => !c.HasPeople))
                other.RemoveAll();

            PlaceBots();
        }

        if (isRunning)
            return;

        isRunning = true;
        nextChat = RandomTime(5, 15);
        Tick();
    }

    void RemoveAll()
    {
        foreach (var bot in bots)
            lobby.RemovePlayer(bot.Player);

        bots.Clear();
    }

    /// <summary>Places the bots so that the channel looks as if they had been playing for a while.</summary>
    void PlaceBots()
    {
        while (bots.Count < lobby.Server.Options.ComputerPlayers)
            AddBot();

        // The bots that the players know were added first. They stay available for the players.
        bots.Reverse();
        // Two thirds get a room. One room less than the maximum is opened, so that another can open soon.
        var hosts = Math.Clamp(bots.Count / 5, 1, MaxBotRooms - 1);
        foreach (var bot in bots.Take(hosts))
            OpenRoom(bot);

        foreach (var bot in bots.Skip(hosts).Take(bots.Count * 2 / 3 - hosts))
        {
            if (FindRoom(bot) is { } room)
                room.Enter(bot.Player);
        }

        // The fuller half of the rooms is already playing.
        foreach (var room in channel.Rooms.OrderByDescending(r => r.Seats.Count).Take(hosts / 2).ToArray())
        {
            foreach (var seat in room.Seats)
                seat.Status = StatusType.Ready;

            if (room.CheckStart() is null)
                room.Start(lobby.Matches);
        }
    }

    /// <summary>Brings in a bot that is in no channel. Without an account, any suitable one is taken.</summary>
    public LobbyBot AddBot(Account? account = null)
    {
        var player = new Player(link: null) { Account = account ?? lobby.Server.BotPool.FindOrCreate(channel) };
        lobby.AddPlayer(player);
        channel.Enter(player);
        var bot = new LobbyBot(player) { NextAction = RandomTime(2, 12) };
        bots.Add(bot);
        return bot;
    }

    /// <summary>A random time that is between two numbers of seconds from now.</summary>
    double RandomTime(double minimum, double maximum) =>
        Now + minimum + (maximum - minimum) * channel.Random.NextDouble();

    void Tick()
    {
        if (!HasPeople)
        {
            isRunning = false;
            return;
        }

        SendBotsToPlayers();
        Chat();
        // A host may bring in further bots.
        foreach (var bot in bots.ToArray())
        {
            if (bot.NextAction > Now)
                continue;

            bot.NextAction = RandomTime(2, 5);
            Act(bot);
        }

        lobby.Server.Loop.After(TickInterval, Tick);
    }

    void Chat()
    {
        var socialBots = lobby.Server.Community.SocialBots;
        socialBots.InviteIdle(channel);
        if (nextChat > Now)
            return;

        nextChat = RandomTime(45, 150);
        if (bots.FindAll(b => b.Player.Seat?.Fighter is null) is { Count: > 0 } waiting)
            socialBots.Chat(waiting[channel.Random.Next(waiting.Count)].Player);
    }

    /// <summary>Sends bots to players' rooms, one at a time.</summary>
    void SendBotsToPlayers()
    {
        foreach (var room in channel.Rooms.Where(r => r.HasPeople).ToArray())
        {
            Balance(room);
            ReplaceLeaver(room);
            DismissSurplusBot(room);
            if (!WantsPlayers(room) || nextArrivals.GetValueOrDefault(room) > Now)
                continue;

            // Give the host a moment to look around before the first bot joins.
            if (nextArrivals.TryAdd(room, RandomTime(1, 2)))
                continue;

            nextArrivals[room] = room.Settings.Mode == EGameModeType.MODETYPE_SURVIVOR ? Now : RandomTime(0.8, 2.5);
            if (FindOrAdd(room) is { } bot)
                Enter(bot, room);
        }

        foreach (var emptyRoom in nextArrivals.Keys.Where(r => r.Seats.Count == 0).ToArray())
            nextArrivals.Remove(emptyRoom);
    }

    /// <summary>
    /// Whether bots may enter and leave a room's running match to keep its teams even. In a private room, for example,
    /// no bot could take the place of one that has left.
    /// </summary>
    bool CanEvenOutMatch(Room room) =>
        room is { Match: { IsRunning: true, IsAlmostOver: false }, Settings.AllowsLateJoining: true }
        && room.Settings.Mode.HasTeams() && !IsClanMatch(room) && CanFill(room);

    /// <summary>
    /// Sends a bot into a running match for somebody who has left, if that team is smaller than the other one now.
    /// </summary>
    void ReplaceLeaver(Room room)
    {
        if (!CanEvenOutMatch(room))
            return;

        // If possible, one slot of the team stays free, so that the player can come back.
        var match = room.Match!;
        var maxMembers = MaxPlayersIn(room) / 2;
        var leaver = match.Leavers.FirstOrDefault(f => !f.IsReplaced && room.CountPlayers(f.Team) < maxMembers
            && room.CountPlayers(f.Team) < room.CountPlayers(f.Team.OtherTeam()));
        if (leaver is null)
            return;

        var level = Skill.Of(leaver.Player.Account).Level;
        var bot = Available(room).MinBy(b => MathF.Abs(Skill.Of(b.Player.Account).Level - level)) ?? FindOrAdd(room);
        if (bot is null)
            return;

        leaver.IsReplaced = true;
        room.StandIns.Add(bot.Player);
        Enter(bot, room);
        match.AddLateJoiner(bot.Player.Seat!);
    }

    /// <summary>
    /// A player who joins a running match, or comes back to it, can make a team the larger one. One of its bots then
    /// leaves right after a respawn. If it left after a death, a client could hear of that before the death, and would
    /// not count the kill.
    /// </summary>
    void DismissSurplusBot(Room room)
    {
        if (!CanEvenOutMatch(room))
            return;

        // In modes with rounds, late joiners play from the next round on. Until then, their team needs all its bots.
        var match = room.Match!;
        var newcomer = match.Players.FirstOrDefault(f => f is { IsLateJoiner: true, IsReady: true, IsAlive: true }
            && !f.Player.IsBot && IsLarger(f.Team, room));
        if (newcomer is null)
            return;

        var level = LevelOf(newcomer.Seat);
        var surplus = match.Players
            .Where(f => f.Team == newcomer.Team && f.IsAlive && match.IsProtected(f) && CanBeSpared(f.Seat))
            .MinBy(f => MathF.Abs(LevelOf(f.Seat) - level));
        if (surplus is null)
            return;

        surplus.IsReplaced = true;
        room.Leave(surplus.Player);
    }

    /// <summary>
    /// Whether a team of the running match has more members than the other one. Those who wait in the room may join
    /// either this match or only the next one, so this has to be true with and without them.
    /// </summary>
    static bool IsLarger(eTEAMFLAG team, Room room)
    {
        var lead = room.Match!.Players.Sum(f => f.Team == team ? 1 : -1);
        return lead > 0 && room.CountPlayers(team) > room.CountPlayers(team.OtherTeam());
    }

    /// <summary>True if bots may take the free slots of this room.</summary>
    public bool CanFill(Room room) =>
        lobby.Server.Options.ComputerPlayers > 0 && room is { IsListed: true, Settings.IsPrivate: false };

    /// <summary>The slots that bots leave free for players: one in each team.</summary>
    static int FreeSlotsIn(Room room) => room.Settings.Mode.HasTeams() ? 2 : 1;

    /// <summary>The number of players up to which bots join a room.</summary>
    static int MaxPlayersIn(Room room)
    {
        var slots = room.Settings.HasSpectators ? GameModes.FirstSpectatorSlot : room.Settings.Size;
        // With free slots, too few would play in a small room.
        return slots > 4 ? slots - FreeSlotsIn(room) : slots;
    }

    static bool WantsPlayers(Room room) => room is { IsListed: true, Match: null, Settings.IsPrivate: false }
        && room.Seats.Count(s => !s.IsSpectator) < MaxPlayersIn(room);

    /// <summary>
    /// Fills a player's solo room that is about to start, up to the slot that stays free. With only a few members, they
    /// would hardly ever meet.
    /// </summary>
    public void CompleteSolo(Room room)
    {
        if (room.Settings.Mode != EGameModeType.MODETYPE_SINGLE || !room.HasPeople)
            return;

        while (WantsPlayers(room) && FindOrAdd(room) is { } bot)
        {
            Enter(bot, room);
            room.SetStatus(bot.Player.Seat!, StatusType.Ready);
        }
    }

    /// <summary>
    /// Finds a bot for a room with players. All of this channel's bots may be in matches, and survival needs more than
    /// it can spare, so this can also bring in another one.
    /// </summary>
    LobbyBot? FindOrAdd(Room room)
    {
        if (IsClanMatch(room))
            return FindClanMember(room) is { } account ? BotOf(account) : null;

        return FindIdle(room) ?? (bots.Count > 0 && !channel.IsFull ? AddBot() : null);
    }

    LobbyBot? FindIdle(Room room) => Available(room).MinBy(b => b.Player.Seat is not null);

    /// <summary>
    /// A bot for the next slot of a clan match. The first one of a team is from a clan that can fill it, if possible.
    /// Null if the other team could not grow as well, because one clan has no more members.
    /// </summary>
    Account? FindClanMember(Room room)
    {
        if (room.FreeSlot() is not { } slot)
            return null;

        var team = GameModes.TeamOfSlot(slot);
        var otherTeam = team.OtherTeam();
        return lobby.Server.Store.OnlyRead(() =>
        {
            var accounts = Available(room)
                .OrderBy(b => b.Player.Seat is not null)
                .Select(b => b.Player.Account)
                .Concat(OfflineBots())
                .ToList();
            var isEven = room.CountPlayers(team) == room.CountPlayers(otherTeam);
            if (isEven && !accounts.Exists(account => Fits(account, room, otherTeam)))
                return null;

            return accounts
                .Where(account => Fits(account, room, team))
                .GroupBy(account => account.ClanName)
                .MaxBy(clan => Math.Min(clan.Count(), room.Settings.Size / 2))?.First();
        });
    }

    /// <summary>The bot with this account. Brings it in if it is in no channel.</summary>
    LobbyBot BotOf(Account account) => bots.Find(b => b.Player.Account == account) ?? AddBot(account);

    /// <summary>Whether bots will still join a room with players.</summary>
    bool CanGrow(Room room) => WantsPlayers(room) && (!IsClanMatch(room) || FindClanMember(room) is not null);

    /// <summary>
    /// The bots that can join a room. None of them leaves a match, or a room with players, for it. Hosts only leave
    /// their room for a clan match, because a clan may have few members.
    /// </summary>
    IEnumerable<LobbyBot> Available(Room room) => bots.Where(b =>
        !room.KickedPlayers.Contains(b.Player)
        && b.Player.Seat?.Room != room
        && (b.Player.Seat is null or { Fighter: null, Room.HasPeople: false })
        && (b.Player.Seat is not { IsHost: true } || IsClanMatch(room)));

    static bool IsClanMatch(Room room) => room.Settings.Mode == EGameModeType.MODETYPE_CLAN;

    /// <summary>
    /// Whether a bot may take the next free slot. In a clan match, each team is one clan. If it has no more members,
    /// the teams stay small.
    /// </summary>
    static bool FitsNextSlot(Account account, Room room) =>
        !IsClanMatch(room) || room.FreeSlot() is not { } slot || Fits(account, room, GameModes.TeamOfSlot(slot));

    /// <summary>Whether a bot may join at least one of the teams.</summary>
    static bool HasPlaceFor(Account account, Room room) => !IsClanMatch(room)
        || Fits(account, room, eTEAMFLAG.REDTEAM) || Fits(account, room, eTEAMFLAG.BLUETEAM);

    static bool Fits(Account account, Room room, eTEAMFLAG team)
    {
        if (ClanOf(room, team) is { } clan)
            return account.ClanName == clan;

        return account.ClanName.Length > 0 && account.ClanName != ClanOf(room, team.OtherTeam());
    }

    /// <summary>The clan that plays for a team, or null if the team has no members. People decide.</summary>
    static string? ClanOf(Room room, eTEAMFLAG team) => room.Seats
        .Where(s => !s.IsSpectator && s.Team == team)
        .MinBy(s => s.Player.IsBot)?.Player.Account.ClanName;

    void Enter(LobbyBot bot, Room room)
    {
        bot.Player.Seat?.Room.Leave(bot.Player);
        room.Enter(bot.Player);
        bot.NextAction = RandomTime(1, 3.5);
    }

    /// <summary>
    /// Evens out the teams of a room before its match. If one has at least two members more, one of its bots changes
    /// sides. Otherwise bots are exchanged until both teams are about equally good.
    /// </summary>
    void Balance(Room room)
    {
        if (room.Match is not null || !room.Settings.Mode.HasTeams())
            return;

        if (IsClanMatch(room))
        {
            BalanceClans(room);
            return;
        }

        var difference = room.CountPlayers(eTEAMFLAG.REDTEAM) - room.CountPlayers(eTEAMFLAG.BLUETEAM);
        if (Math.Abs(difference) < 2)
        {
            EvenOutSkill(room);
            return;
        }

        var largerTeam = difference > 0 ? eTEAMFLAG.REDTEAM : eTEAMFLAG.BLUETEAM;
        var seat = room.Seats.FirstOrDefault(s => s.Player.IsBot && !s.IsSpectator && s.Team == largerTeam);
        if (seat is null)
            return;

        for (byte slot = 0; slot < room.Settings.Size; slot++)
        {
            var isInOtherTeam = GameModes.TeamOfSlot(slot) != largerTeam && !room.Settings.IsForSpectators(slot);
            if (isInOtherTeam && room.Move(seat, slot))
                return;
        }
    }

    /// <summary>
    /// Bots of other clans leave a team. If the smaller team gets no more members, the larger one has to shrink. The
    /// host, who was there first, stays as long as possible: otherwise a player would have to start the match.
    /// </summary>
    void BalanceClans(Room room)
    {
        var bots = room.Seats.Where(s => s.Player.IsBot && !s.IsSpectator).ToList();
        var difference = room.CountPlayers(eTEAMFLAG.REDTEAM) - room.CountPlayers(eTEAMFLAG.BLUETEAM);
        var largerTeam = difference > 0 ? eTEAMFLAG.REDTEAM : eTEAMFLAG.BLUETEAM;
        var leaving = bots.FindLast(s => s.Player.Account.ClanName != ClanOf(room, s.Team));
        // Once no more bots are wanted, one team may have one member more.
        var allowedDifference = WantsPlayers(room) ? 0 : 1;
        if (leaving is null && Math.Abs(difference) > allowedDifference && !CanGrow(room))
            leaving = bots.FindLast(s => s.Team == largerTeam);

        if (leaving is not null)
            room.Leave(leaving.Player);
    }

    /// <summary>Makes the next match close, however well or badly its players play.</summary>
    void EvenOutSkill(Room room)
    {
        while (SwapBots(room))
        {
        }

        // While more bots are coming, they can make the difference. With teams of equal size, the new bot joins the
        // team that the old one leaves, because that is the smaller one then.
        if (!WantsPlayers(room) && room.CountPlayers(eTEAMFLAG.REDTEAM) == room.CountPlayers(eTEAMFLAG.BLUETEAM))
            ReplaceBot(room);
    }

    /// <summary>By how much red is stronger than blue.</summary>
    static float RedLead(Room room)
    {
        // One more team member counts for more than any level.
        const int memberWeight = 1;
        return room.Seats
            .Where(s => !s.IsSpectator)
            .Sum(s => (memberWeight + LevelOf(s)) * (s.Team == eTEAMFLAG.REDTEAM ? 1 : -1));
    }

    static float LevelOf(Seat seat) => Skill.Of(seat.Player.Account).Level;

    /// <summary>Swaps two bots. False if no swap makes the teams more even.</summary>
    static bool SwapBots(Room room)
    {
        const float minGain = 0.1f;
        var lead = RedLead(room);
        var botsByTeam = room.Seats.Where(s => !s.IsSpectator && s.Player.IsBot).ToLookup(s => s.Team);
        // One team loses what the other one gains, so the difference of the levels counts twice.
        var swaps =
            from red in botsByTeam[eTEAMFLAG.REDTEAM]
            from blue in botsByTeam[eTEAMFLAG.BLUETEAM]
            let newLead = MathF.Abs(lead - 2 * (LevelOf(red) - LevelOf(blue)))
            where newLead < MathF.Abs(lead) - minGain
            orderby newLead
            select (red, blue);
        // The pair is empty if no swap helps.
        if (swaps.FirstOrDefault() is not ({ } redBot, { } blueBot))
            return false;

        room.SwapSlots(redBot, blueBot);
        return true;
    }

    /// <summary>
    /// Replaces a bot where swapping is not enough to make the teams even. If nobody in the channel is good or bad
    /// enough, another bot comes online.
    /// </summary>
    void ReplaceBot(Room room)
    {
        var present = Available(room).Select(b => b.Player.Account);
        var replacement = FindReplacement(room, present) ?? FindReplacement(room, OfflineBots());
        if (replacement is not var (oldSeat, account))
            return;

        var newBot = BotOf(account);
        room.Leave(oldSeat.Player);
        Enter(newBot, room);
    }

    /// <summary>The bots that could enter this channel.</summary>
    IEnumerable<Account> OfflineBots() => channel.IsFull
        ? []
        : lobby.Server.BotPool.Offline.Where(a => !channel.NeedsClan || a.ClanName.Length > 0);

    /// <summary>
    /// Finds the member of a room to replace, and the candidate who then makes the teams most even. Null if nobody
    /// helps.
    /// </summary>
    static (Seat OldSeat, Account Bot)? FindReplacement(Room room, IEnumerable<Account> candidates)
    {
        const float minGain = 0.2f;
        var lead = RedLead(room);
        var changes =
            from seat in room.Seats
            where !seat.IsSpectator && CanBeSpared(seat)
            from bot in candidates
            let gain = Skill.Of(bot).Level - LevelOf(seat)
            let newLead = MathF.Abs(lead + (seat.Team == eTEAMFLAG.REDTEAM ? gain : -gain))
            where newLead < MathF.Abs(lead) - minGain
            orderby newLead
            select ((Seat, Account)?)(seat, bot);
        return changes.FirstOrDefault();
    }

    /// <summary>
    /// Whether a bot may leave its room to make the teams more even. The host stays, and so do the friends and clan
    /// mates of the players.
    /// </summary>
    static bool CanBeSpared(Seat seat)
    {
        var people = seat.Room.Seats.Where(s => !s.Player.IsBot).Select(s => s.Player.Account);
        return seat is { Player.IsBot: true, IsHost: false }
            && !people.Any(p => SocialBots.KnowEachOther(p, seat.Player.Account));
    }

    void Act(LobbyBot bot)
    {
        switch (bot.Player.Seat)
        {
            case null:
                FindOrOpenRoom(bot);
                break;
            case { Fighter: not null }: // is in a match
                break;
            case { IsHost: true } seat:
                ActAsHost(bot, seat.Room);
                break;
            case { Status: not StatusType.Ready } seat:
                seat.Room.SetStatus(seat, StatusType.Ready);
                break;
            // Sometimes a bot that is ready leaves again; less often if there are players in the room.
            case var seat when channel.Random.Next(seat.Room.HasPeople ? 60 : 15) == 0:
                seat.Room.Leave(bot.Player);
                bot.NextAction = RandomTime(3, 10);
                break;
        }
    }

    void FindOrOpenRoom(LobbyBot bot)
    {
        if (channel.Rooms.Count(r => r.Host is { Player.IsBot: true }) < MaxBotRooms && channel.Random.Next(3) == 0)
            OpenRoom(bot);
        else if (channel.Random.Next(2) == 0 && FindRoom(bot) is { } room)
            Enter(bot, room);
    }

    Room? FindRoom(LobbyBot bot)
    {
        var open = channel.Rooms
            .Where(r => r.Host is { Player.IsBot: true } && WantsPlayers(r) && !r.KickedPlayers.Contains(bot.Player)
                && FitsNextSlot(bot.Player.Account, r))
            .ToArray();
        return open.Length == 0 ? null : open[channel.Random.Next(open.Length)];
    }

    void OpenRoom(LobbyBot bot)
    {
        var modes = channel.Type == Channel.ForClans ? ClanModes : OrdinaryModes;
        var mode = modes[channel.Random.Next(modes.Length)];
        var settings = new RoomSettings
        {
            Mode = mode,
            Name = lobby.Server.BotPool.ChooseRoomName(channel),
            Size = channel.Random.Next(3) switch { 0 => 8, 1 => 10, _ => 12 },
            AllowsLateJoining = channel.Type != Channel.ForClans && channel.Random.Next(4) > 0,
            Condition = mode.Info().DefaultCondition,
            Map = ChooseMap(mode, last: null),
        };
        channel.OpenRoom(settings)?.Enter(bot.Player);
    }

    /// <summary>A random map that the mode allows. If there is a choice, not that of the last match.</summary>
    byte ChooseMap(EGameModeType mode, byte? last)
    {
        var maps = RoomRules.MapsFor(mode);
        if (maps.Length > 1)
            maps = Array.FindAll(maps, map => (byte)map != last);

        return (byte)maps[channel.Random.Next(maps.Length)];
    }

    void ActAsHost(LobbyBot bot, Room room)
    {
        var settings = room.Settings;
        if (room.Match is null && settings.Map == room.LastMap
            && ChooseMap(settings.Mode, room.LastMap) is var map && map != settings.Map)
        {
            room.ChangeMap(map);
            return;
        }

        if (WantsToStart(room) && room.CheckStart() is null)
        {
            CompleteSolo(room);
            room.Start(lobby.Matches);
        }
        else if (room.Seats.Count == 1 && channel.Random.Next(30) == 0)
            room.Leave(bot.Player);
    }

    /// <summary>
    /// Players don't have to wait long, but aren't sent into an almost empty match. Rooms with only bots stay open for a
    /// while, so that players can join.
    /// </summary>
    bool WantsToStart(Room room)
    {
        const int enough = 6;
        if (room.HasPeople)
            return (room.Seats.Count >= enough || !CanGrow(room)) && channel.Random.Next(2) == 0;

        return room.Seats.Count >= 4 && channel.Random.Next(8) == 0
            && channel.Rooms.Count(r => r is { IsListed: true, Match: null }) > MinOpenRooms;
    }

    /// <summary>Called when a player has invited somebody to a room. A bot accepts after a moment.</summary>
    public void Invite(Player guest, Room room)
    {
        var bot = bots.Find(b => b.Player == guest);
        if (bot is null || room is not { Match: null, IsFull: false } || !HasPlaceFor(guest.Account, room))
            return;

        lobby.Server.Loop.After(TimeSpan.FromSeconds(1), () =>
        {
            if (guest.Seat is null && room is { Match: null, IsFull: false, HasPeople: true })
                Enter(bot, room);
        });
    }

    /// <summary>Fills all free slots of a room with bots, and brings in new ones if the channel has too few.</summary>
    public void Fill(Room room)
    {
        if (lobby.Server.Options.ComputerPlayers == 0)
            return;

        while (!room.IsFull)
            Enter(FindIdle(room) ?? AddBot(), room);
    }
}
