using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The bots of a channel. They open rooms, play matches among themselves and join players' rooms, so that nobody is
/// alone. They are idle while the channel has no players, and leave when another channel needs them.
/// </summary>
public sealed partial class ChannelBots(LobbyServer lobby, Channel channel)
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
            EvenOutTeams(room);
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

    /// <summary>True if bots may take the free slots of this room.</summary>
    public bool CanFill(Room room) =>
        lobby.Server.Options.ComputerPlayers > 0 && room is { IsListed: true, Settings.IsPrivate: false };

    static bool WantsPlayers(Room room) => room is { IsListed: true, Match: null, Settings.IsPrivate: false }
        && HasSpaceForBot(room);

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
    /// Against more people than the clan has members, bots of other clans help out. Null if the other team could not
    /// grow as well, because one clan has no more members.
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
            var newcomer = accounts
                .Where(account => Fits(account, room, team))
                .GroupBy(account => account.ClanName)
                .MaxBy(clan => Math.Min(clan.Count(), room.Settings.Size / 2))?.First();
            if (newcomer is null && room.CountPlayers(team) + 1 < CountPeople(room, otherTeam))
                return accounts.Find(account => account.ClanName != room.ClanOf(otherTeam));

            var isEven = room.CountPlayers(team) == room.CountPlayers(otherTeam);
            return isEven && !accounts.Exists(account => account != newcomer && Fits(account, room, otherTeam))
                ? null
                : newcomer;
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
        var otherClan = room.ClanOf(team.OtherTeam());
        if (room.ClanOf(team) is not { } clan)
            return account.ClanName.Length > 0 && account.ClanName != otherClan;

        // If people of one clan are in both teams, bots of every clan may play.
        return clan == otherClan || account.ClanName == clan;
    }

    static int CountPeople(Room room, eTEAMFLAG team) =>
        room.Seats.Count(s => !s.IsSpectator && s.Team == team && !s.Player.IsBot);

    void Enter(LobbyBot bot, Room room)
    {
        bot.Player.Seat?.Room.Leave(bot.Player);
        room.Enter(bot.Player);
        bot.NextAction = RandomTime(1, 3.5);
    }

    /// <summary>The bots that could enter this channel.</summary>
    IEnumerable<Account> OfflineBots() => channel.IsFull
        ? []
        : lobby.Server.BotPool.Offline.Where(a => !channel.NeedsClan || a.ClanName.Length > 0);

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
            case { CanBeSpared: true } seat when channel.Random.Next(seat.Room.HasPeople ? 60 : 15) == 0:
                seat.Room.Leave(bot.Player);
                bot.NextAction = RandomTime(3, 10);
                break;
        }
    }

    void FindOrOpenRoom(LobbyBot bot)
    {
        if (!channel.AllowsRooms(bot.Player.Account))
            return;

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
        if (bot is null || room is not { Match: null, HasPlace: true } || !HasPlaceFor(guest.Account, room))
            return;

        // Until then, it doesn't go anywhere else.
        bot.NextAction = RandomTime(2, 5);
        lobby.Server.Loop.After(TimeSpan.FromSeconds(1), () =>
        {
            if (guest.Seat is null && room is { Match: null, HasPlace: true, HasPeople: true })
                Enter(bot, room);

            // It may also have been sent there in the meantime.
            if (guest.Seat?.Room == room)
                guest.Seat.IsInvited = true;
        });
    }

    /// <summary>
    /// Fills all free player slots of a room with bots, and brings in new ones if the channel has too few.
    /// </summary>
    public void Fill(Room room)
    {
        if (lobby.Server.Options.ComputerPlayers == 0)
            return;

        while (room.HasFreePlayerSlot)
            Enter(FindIdle(room) ?? AddBot(), room);
    }
}
