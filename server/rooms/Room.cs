using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// A room of a channel: its settings, its members and its match. It tells everybody concerned about each change.
/// </summary>
public sealed partial class Room(Channel channel, ushort id, RoomSettings settings)
{
    /// <summary>The number of slots at the end that are for spectators, if the room has them.</summary>
    public const byte SpectatorSlots = 4;

    readonly List<Seat> seats = [];

    /// <summary>Invited players, and the member who invited them.</summary>
    readonly Dictionary<Player, Player> inviters = [];

    public Channel Channel => channel;

    /// <summary>Unique within the channel.</summary>
    public ushort Id => id;

    public RoomSettings Settings => settings;

    /// <summary>The members in the order in which they joined.</summary>
    public IReadOnlyList<Seat> Seats => seats;

    public Seat? Host { get; private set; }

    /// <summary>True if the room was made by quick match. Such a room is not in the room list.</summary>
    public bool IsQuick { get; init; }

    public bool IsListed => !IsQuick && !settings.Mode.IsPractice();

    public bool HasPeople => seats.Exists(s => !s.Player.IsBot);

    public bool IsFull => FreeSlot() is null;

    /// <summary>Whether a slot is free that is not for spectators.</summary>
    public bool HasFreePlayerSlot => FreeSlot() is { } slot && !settings.IsForSpectators(slot);

    /// <summary>Whether a player can enter, if necessary in place of a bot.</summary>
    public bool HasPlace => !IsFull || seats.Exists(CanBeReplaced);

    /// <summary>The number of members in the room list. Clients don't let anybody join a room that is full there.</summary>
    public int ListedCount => IsFull && HasPlace ? seats.Count - 1 : seats.Count;

    /// <summary>Members that the host has kicked. The bots among them don't come back.</summary>
    public HashSet<Player> KickedPlayers { get; } = [];

    /// <summary>Sends a message to all members, except one if given.</summary>
    public void Notify(Message message, Action<Packet>? write = null, Seat? except = null)
    {
        var frame = Link.Pack(message, write);
        foreach (var seat in seats)
        {
            if (seat != except)
                seat.Player.Notify(frame);
        }
    }

    /// <summary>Sends a message to everybody who is looking at the room list.</summary>
    public void NotifyChannel(Message message, Action<Packet> write)
    {
        if (IsListed)
            channel.Notify(message, write);
    }

    /// <summary>Remembers that an invited player should join the inviter's team.</summary>
    public void RememberInviter(Player guest, Player inviter) => inviters[guest] = inviter;

    /// <summary>Adds a player. There must be a free slot, or a bot that gives its slot to the player.</summary>
    public void Enter(Player player)
    {
        if (FindBotToReplace(player) is { } bot)
            Leave(bot.Player);

        // In survival, the slot decides where the player starts. Quick match takes a random slot, so that players see
        // different parts of the map.
        var slot = IsQuick && !player.IsBot
            ? RandomFreeSlot()
            : SlotBesideInviter(player) ?? FreeSlot(TeamOfClan(player) ?? TeamOfLeaver(player))!.Value;
        var seat = new Seat(player, this) { Slot = slot };
        Notify(KX_ENTERROOM_NOTICE, p => p.WriteNewMember(seat));
        // The first message leaves out the country, the second stores it, and the third displays it.
        Notify(KX_USERDBINFO_NOTICE, p => p.WriteFighter(seat, channel.Catalogue));
        Notify(KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, p =>
        {
            p.Write(player.Id);
            p.Write(player.Account.Country);
        });

        seats.Add(seat);
        player.Seat = seat;
        if (Host is null)
        {
            Host = seat;
            seat.Status = StatusType.Ready;
            NotifyChannel(KX_CREATEROOM_NOTICE, p => p.WriteRoom(this));
        }
        else
        {
            SendCount();
        }

        NotifyLocation(player, id);
    }

    /// <summary>
    /// The bot that gives its slot to a newcomer. Null if there is a suitable free slot: because of bots, nobody has to
    /// watch or to play against their own clan.
    /// </summary>
    Seat? FindBotToReplace(Player newcomer)
    {
        var clanTeam = TeamOfClan(newcomer);
        var free = FreeSlot(clanTeam);
        if (free is { } slot && IsSuitable(slot))
            return null;

        // Friends play on the same side, and players come back to their own team.
        var team = clanTeam ?? (Match is null
            ? Host?.Team
            : TeamOfLeaver(newcomer) ?? LargerTeam(seats.Where(s => s.Fighter is not null)));
        // Those who should stay come last.
        return seats
            .Where(s => CanBeReplaced(s) && (free is null || IsSuitable(s.Slot)))
            .OrderBy(s => !IsSuitable(s.Slot))
            .ThenBy(DecidesRound)
            .ThenBy(s => s.IsHost)
            .ThenBy(s => s.IsInvited)
            .ThenBy(s => s.Team != team)
            .ThenBy(s => !s.CanBeSpared)
            // In modes with rounds, a dead bot is missed least. In others, clients may not count the kill if one has
            // just died.
            .ThenBy(s => s.Fighter?.IsAlive == settings.Mode.HasRounds())
            .FirstOrDefault();

        bool IsSuitable(byte slot) =>
            !settings.IsForSpectators(slot) && (clanTeam is null || GameModes.TeamOfSlot(slot) == clanTeam);
    }

    /// <summary>Whether this is a bot that can leave. The match would end without the last opponent.</summary>
    bool CanBeReplaced(Seat seat) => seat.Player.IsBot && (Match is null || Match.HasOpponents(except: seat.Fighter));

    /// <summary>Whether the team would lose the round without this member, because all others are dead.</summary>
    bool DecidesRound(Seat seat) => settings.Mode.HasRounds() && seat.Fighter is { IsAlive: true }
        && !seats.Exists(s => s != seat && s.Team == seat.Team && s.Fighter is { IsAlive: true });

    /// <summary>Removes a player.</summary>
    public void Leave(Player player)
    {
        if (player.Seat is not { } seat || seat.Room != this)
            return;

        seats.Remove(seat);
        player.Seat = null;
        Match?.Remove(seat);
        Notify(KX_LEAVEROOM_NOTICE, p => p.Write(player.Id));
        NotifyLocation(player, 0);
        if (!HasPeople && !StaysOpen)
        {
            Close();
            return;
        }

        SendCount();
        if (Host == seat)
            MakeHost(seats.Find(s => !s.Player.IsBot) ?? seats[0]);
    }

    /// <summary>
    /// Removes a member of a clan room who has lost their clan. During a match they stay until they return from it.
    /// Returns whether they were removed.
    /// </summary>
    public bool RemoveWithoutClan(Player player)
    {
        var isInMatch = player.Seat?.Fighter is not null || player.Scene == ClientScene.Match;
        if (isInMatch || settings.Mode.IsPractice() || channel.AllowsRooms(player.Account))
            return false;

        Leave(player);
        return true;
    }

    /// <summary>True if bots keep the room open so that players can join it.</summary>
    bool StaysOpen => seats.Count > 0 && IsListed && !settings.IsPrivate;

    void Close()
    {
        foreach (var seat in seats)
        {
            seat.Player.Seat = null;
            NotifyLocation(seat.Player, 0);
        }

        seats.Clear();
        Match?.End();
        Match = null;
        channel.RemoveRoom(this);
        NotifyChannel(KX_DELETEROOM_NOTICE, p => p.Write(id));
    }

    void MakeHost(Seat seat)
    {
        // The member keeps their status. The clients aren't told about another one, and a host needs none to start.
        Host = seat;
        Notify(KX_CHANGEORDER_NOTICE, p =>
        {
            p.Write(seat.Player.Id);
            p.Write(false); // team_viproom
        });
        NotifyChannel(KX_CHANGEROOMORDER_NOTICE, p =>
        {
            p.Write(id);
            p.Write(seat.Player.Account.Nick);
            p.Write(""); // unused
            p.WriteNoLetterColours();
        });
    }

    /// <summary>Tells the room list how many members the room has.</summary>
    public void SendCount() => NotifyChannel(KX_CHANGEROOMCOUNT_NOTICE, p =>
    {
        p.Write((byte)ListedCount);
        p.Write(id);
    });

    /// <summary>Tells the channel in which room a player is; 0 for none.</summary>
    void NotifyLocation(Player player, ushort room) => channel.Notify(KX_CHANGEUSERLOCATION_NOTICE, p =>
    {
        p.Write(player.Id);
        p.Write(room);
    });

    /// <summary>Moves a member to another slot. Returns false if that slot is closed or taken.</summary>
    public bool Move(Seat seat, byte slot)
    {
        if (slot >= settings.Size || seats.Exists(s => s.Slot == slot))
            return false;

        seat.Slot = slot;
        Notify(KX_USERLOCATION_ACK, p => WriteMove(p, seat));
        return true;
    }

    public void SwapSlots(Seat first, Seat second)
    {
        (first.Slot, second.Slot) = (second.Slot, first.Slot);
        Notify(KX_USERLOCATION_ACK, p => WriteMove(p, first));
        Notify(KX_USERLOCATION_ACK, p => WriteMove(p, second));
    }

    static void WriteMove(Packet packet, Seat seat)
    {
        const byte accepted = 0;
        packet.Write(accepted);
        packet.Write(seat.Player.Id);
        packet.Write(seat.Slot);
    }

    /// <summary>
    /// Swaps the red and the blue team. Members who are still on the result screen request the room again when they
    /// return.
    /// </summary>
    public void SwapTeams()
    {
        foreach (var seat in seats.Where(s => !s.IsSpectator))
        {
            // Even slots are red, and each is followed by a blue one.
            seat.Slot ^= 1;
            foreach (var waiting in seats.Where(s => s.Player.Scene == ClientScene.Lobby))
                waiting.Player.Notify(KX_USERLOCATION_ACK, p => WriteMove(p, seat));
        }
    }

    /// <summary>Assigns the players to random teams of equal size.</summary>
    public void Shuffle()
    {
        var players = seats.FindAll(s => !s.IsSpectator).ToArray();
        channel.Random.Shuffle(players);
        for (var i = 0; i < players.Length; i++)
            players[i].Slot = (byte)i;

        Notify(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, p =>
        {
            p.Write((uint)players.Length);
            foreach (var seat in players)
            {
                p.Write(seat.Player.Id);
                p.Write(seat.Slot);
            }
        });
    }

    /// <summary>Selects the map of the next match.</summary>
    public void ChangeMap(byte map)
    {
        settings.Map = map;
        Notify(KX_CHANGEMAP_NOTICE, p => p.Write(map));
    }

    /// <summary>Tells the others what a member is doing in the lobby.</summary>
    public void SetStatus(Seat seat, StatusType status)
    {
        seat.Status = status;
        Notify(KX_GAMEREADY_NOTICE, p =>
        {
            p.Write(seat.Player.Id);
            p.Write((byte)status);
        }, seat);
    }

    /// <summary>A free slot on the weaker team. A spectator slot is only used when nothing else is free.</summary>
    /// <param name="preferred">The team to prefer if it has a free slot.</param>
    public byte? FreeSlot(eTEAMFLAG? preferred = null)
    {
        byte? best = null;
        var bestPriority = int.MaxValue;
        for (byte slot = 0; slot < settings.Size; slot++)
        {
            if (seats.Exists(s => s.Slot == slot))
                continue;

            var priority = PriorityOf(slot, preferred);
            if (priority < bestPriority)
            {
                best = slot;
                bestPriority = priority;
            }
        }

        return best;
    }

    /// <summary>New members take the free slot with the lowest value.</summary>
    int PriorityOf(byte slot, eTEAMFLAG? preferred)
    {
        const int preferredPriority = -1, spectatorPriority = 100;
        if (settings.IsForSpectators(slot))
            return spectatorPriority;

        var team = GameModes.TeamOfSlot(slot);
        if (team == preferred)
            return preferredPriority;

        return settings.Mode.HasTeams() ? CountPlayers(team) : 0;
    }

    byte RandomFreeSlot()
    {
        byte[] free = [.. Enumerable.Range(0, settings.Size)
            .Select(slot => (byte)slot)
            .Where(slot => !seats.Exists(s => s.Slot == slot))];
        return free[channel.Random.Next(free.Length)];
    }

    /// <summary>
    /// The team for a new player in a clan match: that of the player's clan, or of a clan mate. Without one, people join
    /// the team opposite another person or the host, and bots whichever team needs them.
    /// </summary>
    eTEAMFLAG? TeamOfClan(Player player)
    {
        if (settings.Mode != EGameModeType.MODETYPE_CLAN)
            return null;

        var clan = player.Account.ClanName;
        // If one clan plays against itself, both are its teams.
        eTEAMFLAG?[] teams = [eTEAMFLAG.REDTEAM, eTEAMFLAG.BLUETEAM];
        var ownTeam = teams.Where(t => ClanOf(t!.Value) == clan).MinBy(t => CountPlayers(t!.Value));
        if (ownTeam is not null || player.IsBot)
            return ownTeam;

        var members = seats.Where(s => !s.IsSpectator).ToList();
        return members.Find(s => s.Player.Account.ClanName == clan)?.Team
            ?? (members.Find(s => !s.Player.IsBot) ?? members.Find(s => s.IsHost))?.Team.OtherTeam();
    }

    /// <summary>The clan that plays for a team, or null if the team has no members. People decide.</summary>
    public string? ClanOf(eTEAMFLAG team) => seats
        .Where(s => !s.IsSpectator && s.Team == team)
        .MinBy(s => s.Player.IsBot)?.Player.Account.ClanName;

    /// <summary>
    /// The team that a player left during the match. Null if it has more members than the other one now: the player
    /// then joins the smaller team like everybody else.
    /// </summary>
    eTEAMFLAG? TeamOfLeaver(Player player)
    {
        var team = Match?.Leavers.FirstOrDefault(f => f.Player.Account == player.Account)?.Team;
        return team is { } own && CountPlayers(own) <= CountPlayers(own.OtherTeam()) ? own : null;
    }

    /// <summary>
    /// A slot in the inviter's team, or null if nobody invited the player or the mode has no teams. If the team is
    /// full, one of its bots moves to the other team.
    /// </summary>
    byte? SlotBesideInviter(Player guest)
    {
        var isInvited = inviters.Remove(guest, out var inviter);
        var canChooseTeam = Match is null && settings.Mode.HasTeams() && settings.Mode != EGameModeType.MODETYPE_CLAN;
        if (!isInvited || !canChooseTeam)
            return null;

        var inviterSeat = seats.Find(s => s.Player == inviter && !s.IsSpectator);
        if (inviterSeat is null)
            return null;

        var team = inviterSeat.Team;
        if (FreeSlot(team) is not { } free)
            return null;

        if (settings.IsForSpectators(free) || GameModes.TeamOfSlot(free) == team)
            return free;

        if (FindBotToMove(team) is not { } bot)
            return free;

        var slotOfBot = bot.Slot;
        Move(bot, free);
        return slotOfBot;
    }

    /// <summary>
    /// The bot of a team that changes sides when others need it. One that a player has invited stays if possible.
    /// </summary>
    public Seat? FindBotToMove(eTEAMFLAG team) => seats
        .Where(s => s.Player.IsBot && !s.IsSpectator && s.Team == team)
        .MinBy(s => s.IsInvited);

    /// <summary>The team that has more of these members. Null if both have the same number.</summary>
    public static eTEAMFLAG? LargerTeam(IEnumerable<Seat> members) =>
        members.Where(s => !s.IsSpectator).Sum(s => s.Team == eTEAMFLAG.REDTEAM ? 1 : -1) switch
        {
            0 => null,
            > 0 => eTEAMFLAG.REDTEAM,
            _ => eTEAMFLAG.BLUETEAM,
        };

    /// <summary>The number of members who play for a team.</summary>
    public int CountPlayers(eTEAMFLAG team) => seats.Count(s => !s.IsSpectator && s.Team == team);
}
