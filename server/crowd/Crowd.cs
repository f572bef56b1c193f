using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The computer players of a channel. They open rooms, play among themselves, and come to the rooms of people, so that
/// nobody is alone. As long as no people are there they stand still, and they go when another channel needs them.
/// </summary>
public sealed class Crowd(LobbyServer lobby, Channel channel)
{
    /// <summary>Rooms that they keep up themselves.</summary>
    const int OwnRooms = 8;

    /// <summary>So many of them wait at any time, for people who look for one.</summary>
    const int OpenRooms = 3;

    /// <summary>Places that they leave to people.</summary>
    const int FreePlaces = 2;

    static readonly TimeSpan Pulse = TimeSpan.FromSeconds(0.5);

    readonly List<Recruit> recruits = [];
    readonly Dictionary<Room, double> arrivals = [];
    bool isAwake;
    double nextLine;

    double Now => lobby.Server.Loop.Time;

    bool HasPeople => channel.Players.Any(p => !p.IsComputer);

    /// <summary>Players whom somebody would find here: the computer players are made only when he comes.</summary>
    public int Population => channel.Players.Count + (recruits.Count == 0 ? lobby.Server.Options.ComputerPlayers : 0);

    /// <summary>To be called when somebody enters the channel.</summary>
    public void Wake()
    {
        if (lobby.Server.Options.ComputerPlayers == 0)
            return;

        if (recruits.Count == 0)
        {
            foreach (var forsaken in lobby.Server.Lobbies.SelectMany(l => l.Crowds).Where(c => !c.HasPeople))
                forsaken.Disband();

            Settle();
        }

        if (isAwake)
            return;

        (isAwake, nextLine) = (true, In(5, 15));
        Live();
    }

    void Disband()
    {
        foreach (var recruit in recruits)
            lobby.LetOut(recruit.Player);

        recruits.Clear();
    }

    /// <summary>The channel looks as if they had been there for long.</summary>
    void Settle()
    {
        while (recruits.Count < lobby.Server.Options.ComputerPlayers)
            Hire();

        // Those whom the people know were hired first, and stay free for them.
        recruits.Reverse();
        // Two thirds have a room, and some of those play already.
        var hosts = Math.Clamp(recruits.Count / 5, 1, OwnRooms - 1);
        foreach (var recruit in recruits.Take(hosts))
            OpenRoom(recruit);

        foreach (var recruit in recruits.Skip(hosts).Take(recruits.Count * 2 / 3 - hosts))
        {
            if (FindRoom(recruit) is { } room)
                room.Enter(recruit.Player);
        }

        foreach (var room in channel.Rooms.OrderByDescending(r => r.Seats.Count).Take(hosts / 2).ToArray())
        {
            foreach (var seat in room.Seats)
                seat.Status = StatusType.Ready;

            if (room.WhyNotStart() is null)
                room.Start(lobby.Matches);
        }
    }

    /// <summary>Somebody who plays nowhere comes here; without a name, whoever fits.</summary>
    public Recruit Hire(Account? account = null)
    {
        var player = new Player(null) { Account = account ?? lobby.Server.Recruiter.Find(channel) };
        lobby.LetIn(player);
        channel.Enter(player);
        var recruit = new Recruit(player) { Next = In(2, 12) };
        recruits.Add(recruit);
        return recruit;
    }

    double In(double least, double most) => Now + least + (most - least) * channel.Chance.NextDouble();

    void Live()
    {
        if (!HasPeople)
        {
            isAwake = false;
            return;
        }

        SendToPeople();
        Talk();
        foreach (var recruit in recruits)
        {
            if (recruit.Next > Now)
                continue;

            recruit.Next = In(2, 5);
            Act(recruit);
        }

        lobby.Server.Loop.After(Pulse, Live);
    }

    void Talk()
    {
        var companions = lobby.Server.Community.Companions;
        companions.InviteIdle(channel);
        if (nextLine > Now)
            return;

        nextLine = In(45, 150);
        if (recruits.FindAll(r => r.Player.Seat?.Fighter is null) is { Count: > 0 } waiting)
            companions.Chat(waiting[channel.Chance.Next(waiting.Count)].Player);
    }

    /// <summary>Rooms of people fill up one by one.</summary>
    void SendToPeople()
    {
        foreach (var room in channel.Rooms.Where(r => r.Host is { Player.IsComputer: false }).ToArray())
        {
            Balance(room);
            if (!WantsPlayers(room) || arrivals.GetValueOrDefault(room) > Now)
                continue;

            // The first one lets the host look around.
            if (arrivals.TryAdd(room, In(1, 2)))
                continue;

            arrivals[room] = room.Settings.Mode == EGameModeType.MODETYPE_SURVIVOR ? Now : In(0.8, 2.5);
            // All of the channel's may be in matches, and survival takes more than it has to spare.
            if ((FindIdle(room) ?? (recruits.Count > 0 && !channel.IsFull ? Hire() : null)) is { } recruit)
                Enter(recruit, room);
        }

        foreach (var gone in arrivals.Keys.Where(r => r.Seats.Count == 0).ToArray())
            arrivals.Remove(gone);
    }

    /// <summary>Computer players take the places that people leave free there.</summary>
    public bool Fills(Room room) => lobby.Server.Options.ComputerPlayers > 0 && room is { IsListed: true, Settings.IsPrivate: false };

    static bool WantsPlayers(Room room)
    {
        var settings = room.Settings;
        var places = settings.HasSpectators ? GameModes.FirstSpectatorSlot : settings.Size;
        return room is { IsListed: true, Match: null } && !settings.IsPrivate
            && room.Seats.Count(s => !s.IsSpectator) < (places > 4 ? places - FreePlaces : places);
    }

    Recruit? FindIdle(Room room)
    {
        var willing = recruits.Where(r => !room.Unwelcome.Contains(r.Player) && r.Player.Seat?.Room != room
            && r.Player.Seat is null or { Fighter: null, IsHost: false, Room.HasPeople: false });
        return willing.MinBy(r => (Misfit(r.Player.Account, room), r.Player.Seat is not null));
    }

    /// <summary>0 for who suits the next place best. In a clan match a side is one clan where it can be, and never the other side's.</summary>
    static int Misfit(Account account, Room room)
    {
        if (room.Settings.Mode != EGameModeType.MODETYPE_CLAN || room.FreeSlot() is not { } slot)
            return 0;

        var mate = room.Seats.FirstOrDefault(s => s.Player.Account.ClanName == account.ClanName);
        return mate is null ? 1 : mate.Team == GameModes.TeamOfSlot(slot) ? 0 : 2;
    }

    void Enter(Recruit recruit, Room room)
    {
        recruit.Player.Seat?.Room.Leave(recruit.Player);
        room.Enter(recruit.Player);
        recruit.Next = In(1, 3.5);
    }

    /// <summary>When people change sides, a computer player makes up for it.</summary>
    static void Balance(Room room)
    {
        if (room.Match is not null || !room.Settings.Mode.HasTeams())
            return;

        var difference = room.Strength(eTEAMFLAG.REDTEAM) - room.Strength(eTEAMFLAG.BLUETEAM);
        if (Math.Abs(difference) < 2)
        {
            EvenOutSkill(room);
            return;
        }

        var strong = difference > 0 ? eTEAMFLAG.REDTEAM : eTEAMFLAG.BLUETEAM;
        if (room.Seats.Where(s => s.Player.IsComputer && !s.IsSpectator && s.Team == strong).MinBy(PlaysWithClan) is not { } seat)
            return;

        // A clan stays together as long as newcomers can even things out.
        if (PlaysWithClan(seat) && WantsPlayers(room))
            return;

        for (byte slot = 0; slot < room.Settings.Size; slot++)
        {
            if (GameModes.TeamOfSlot(slot) != strong && !room.Settings.IsForSpectators(slot) && room.Move(seat, slot))
                return;
        }
    }

    /// <summary>Two computer players trade places when that makes a closer match: else one side would win all evening.</summary>
    static void EvenOutSkill(Room room)
    {
        const float worthIt = 0.1f;
        if (room.Settings.Mode == EGameModeType.MODETYPE_CLAN)
            return;

        static float LevelOf(Seat seat) => (seat.Player.IsComputer ? Skill.Of(seat.Player.Account) : Skill.OfPeople).Level;
        var sides = room.Seats.Where(s => !s.IsSpectator).ToLookup(s => s.Team);
        // To be there at all counts for more than any skill.
        var lead = sides[eTEAMFLAG.REDTEAM].Sum(s => 1 + LevelOf(s)) - sides[eTEAMFLAG.BLUETEAM].Sum(s => 1 + LevelOf(s));
        var trades =
            from red in sides[eTEAMFLAG.REDTEAM]
            from blue in sides[eTEAMFLAG.BLUETEAM]
            let rest = MathF.Abs(lead - 2 * (LevelOf(red) - LevelOf(blue)))
            where red.Player.IsComputer && blue.Player.IsComputer && rest < MathF.Abs(lead) - worthIt
            orderby rest
            select (red, blue);
        if (trades.FirstOrDefault() is ({ } one, { } other))
            room.Trade(one, other);
    }

    static bool PlaysWithClan(Seat seat) => seat.Room.Settings.Mode == EGameModeType.MODETYPE_CLAN
        && seat.Room.Seats.Any(s => s != seat && s.Team == seat.Team && s.Player.Account.ClanName == seat.Player.Account.ClanName);

    void Act(Recruit recruit)
    {
        switch (recruit.Player.Seat)
        {
            case null:
                LookForRoom(recruit);
                break;
            case { Fighter: not null }:
                break;
            case { IsHost: true } seat:
                LeadRoom(recruit, seat.Room);
                break;
            case { Status: not StatusType.Ready } seat:
                seat.Room.SetStatus(seat, StatusType.Ready);
                break;
            case var seat when channel.Chance.Next(seat.Room.HasPeople ? 60 : 15) == 0:
                seat.Room.Leave(recruit.Player);
                recruit.Next = In(3, 10);
                break;
        }
    }

    void LookForRoom(Recruit recruit)
    {
        if (channel.Rooms.Count(r => r.Host is { Player.IsComputer: true }) < OwnRooms && channel.Chance.Next(3) == 0)
            OpenRoom(recruit);
        else if (channel.Chance.Next(2) == 0 && FindRoom(recruit) is { } room)
            Enter(recruit, room);
    }

    Room? FindRoom(Recruit recruit)
    {
        var open = channel.Rooms.Where(r => r.Host is { Player.IsComputer: true } && WantsPlayers(r) && !r.Unwelcome.Contains(recruit.Player)).ToArray();
        return open.Length == 0 ? null : open[channel.Chance.Next(open.Length)];
    }

    void OpenRoom(Recruit recruit)
    {
        EGameModeType[] modes = channel.Type == Channel.ForClans ? [EGameModeType.MODETYPE_CLAN]
            : [EGameModeType.MODETYPE_TEAMSLAYER, EGameModeType.MODETYPE_SINGLE, EGameModeType.MODETYPE_TEAMSLAYER, EGameModeType.MODETYPE_TEAM];
        var mode = modes[channel.Chance.Next(modes.Length)];
        var conditions = WinConditions.Of(mode);
        var settings = new RoomSettings
        {
            Mode = mode,
            Name = lobby.Server.Recruiter.RoomName(channel),
            Size = channel.Chance.Next(3) switch { 0 => 8, 1 => 10, _ => 12 },
            TakesLate = channel.Type != Channel.ForClans && channel.Chance.Next(4) > 0,
            Condition = conditions[channel.Chance.Next(conditions.Length)],
            // Teams don't play on the maps for many against many.
            Map = (byte)(mode.HasRounds() ? MAP_INDEX.MAP_DESERTCAMP : MAP_INDEX.MAP_REPAIRCENTER),
        };
        channel.Open(settings)?.Enter(recruit.Player);
    }

    void LeadRoom(Recruit recruit, Room room)
    {
        // People don't have to wait; the others stay a while for whoever thinks about joining.
        var isTime = room.HasPeople
            ? channel.Chance.Next(2) == 0
            : room.Seats.Count >= 4 && channel.Chance.Next(8) == 0 && channel.Rooms.Count(r => r is { IsListed: true, Match: null }) > OpenRooms;
        if (isTime && room.WhyNotStart() is null)
            room.Start(lobby.Matches);
        else if (room.Seats.Count == 1 && channel.Chance.Next(30) == 0)
            room.Leave(recruit.Player);
    }

    /// <summary>Somebody asks a computer player into his room; those in the mood come.</summary>
    public void Invite(Player guest, Room room)
    {
        if (recruits.Find(r => r.Player == guest) is { } recruit && room is { Match: null, IsFull: false })
            lobby.Server.Loop.After(TimeSpan.FromSeconds(1), () =>
            {
                if (guest.Seat is null && room is { Match: null, IsFull: false, HasPeople: true })
                    Enter(recruit, room);
            });
    }

    /// <summary>Takes all places that are left in a room, with newcomers when there are too few here.</summary>
    public void Fill(Room room)
    {
        if (lobby.Server.Options.ComputerPlayers == 0)
            return;

        while (!room.IsFull)
            Enter(FindIdle(room) ?? Hire(), room);
    }
}
