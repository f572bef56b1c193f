using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// A room of a channel: its settings, its members and its match. Everybody whom a change concerns hears of it from here.
/// </summary>
public sealed partial class Room(Channel channel, ushort id, RoomSettings settings)
{
    /// <summary>The last slots of a room that has spectators.</summary>
    public const byte SpectatorSlots = 4;

    readonly List<Seat> seats = [];

    /// <summary>The member to sit beside, by invited player.</summary>
    readonly Dictionary<Player, Player> reserved = [];

    public Channel Channel => channel;

    /// <summary>Unlike that of any other room of the channel.</summary>
    public ushort Id => id;

    public RoomSettings Settings => settings;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<Seat> Seats => seats;

    public Seat? Host { get; private set; }

    /// <summary>Made by the search for a quick match; it can't be found in the list.</summary>
    public bool IsQuick { get; init; }

    public bool IsListed => !IsQuick && !settings.Mode.IsPractice();

    public bool HasPeople => seats.Exists(s => !s.Player.IsComputer);

    public bool IsFull => FreeSlot() is null;

    /// <summary>Computer players whom the host sent away.</summary>
    public HashSet<Player> Unwelcome { get; } = [];

    /// <summary>Tells all members but one.</summary>
    public void Tell(Message message, Action<Packet>? write = null, Seat? except = null)
    {
        var frame = Link.Pack(message, write);
        foreach (var seat in seats)
        {
            if (seat != except)
                seat.Player.Tell(frame);
        }
    }

    /// <summary>Tells those who look at the list of rooms.</summary>
    public void TellChannel(Message message, Action<Packet> write)
    {
        if (IsListed)
            channel.Tell(message, write);
    }

    /// <summary>An invited player will get a place in the inviter's team.</summary>
    public void ReservePlace(Player guest, Player inviter) => reserved[guest] = inviter;

    /// <summary>Lets somebody in. There must be a free slot.</summary>
    public void Enter(Player player)
    {
        // The slot decides where a survival match begins: who searches again and again sees more of the map.
        var slot = IsQuick && !player.IsComputer ? AnySlot() : SlotBesideInviter(player) ?? FreeSlot(SideOfClan(player))!.Value;
        var seat = new Seat(player, this) { Slot = slot };
        Tell(KX_ENTERROOM_NOTICE, p => p.WriteNewMember(seat));
        // The first leaves out the country, the second keeps it, and the third shows it.
        Tell(KX_USERDBINFO_NOTICE, p => p.WriteFighter(seat, channel.Catalogue));
        Tell(KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, p =>
        {
            p.Write(player.Id);
            p.Write(player.Account.Country);
        });

        seats.Add(seat);
        player.Seat = seat;
        if (Host is null)
        {
            (Host, seat.Status) = (seat, StatusType.Ready);
            TellChannel(KX_CREATEROOM_NOTICE, p => p.WriteRoom(this));
        }
        else
        {
            TellCount();
        }

        TellPlace(player, id);
    }

    /// <summary>Somebody goes, whatever he was doing here.</summary>
    public void Leave(Player player)
    {
        if (player.Seat is not { } seat || seat.Room != this)
            return;

        seats.Remove(seat);
        player.Seat = null;
        Match?.Remove(seat);
        Tell(KX_LEAVEROOM_NOTICE, p => p.Write(player.Id));
        TellPlace(player, 0);
        if (!HasPeople && !LivesOn)
        {
            Close();
            return;
        }

        TellCount();
        if (Host == seat)
            MakeHost(seats.Find(s => !s.Player.IsComputer) ?? seats[0]);
    }

    /// <summary>Computer players keep a room up where people can come in.</summary>
    bool LivesOn => seats.Count > 0 && IsListed && !settings.IsPrivate;

    void Close()
    {
        foreach (var seat in seats)
        {
            seat.Player.Seat = null;
            TellPlace(seat.Player, 0);
        }

        seats.Clear();
        Match?.End();
        Match = null;
        channel.Close(this);
        TellChannel(KX_DELETEROOM_NOTICE, p => p.Write(id));
    }

    void MakeHost(Seat seat)
    {
        Host = seat;
        if (seat.Fighter is null)
            seat.Status = StatusType.Ready;

        Tell(KX_CHANGEORDER_NOTICE, p =>
        {
            p.Write(seat.Player.Id);
            p.Write(false);
        });
        TellChannel(KX_CHANGEROOMORDER_NOTICE, p =>
        {
            p.Write(id);
            p.Write(seat.Player.Account.Nick);
            p.Write("");
            p.WriteNoRainbow();
        });
    }

    void TellCount() => TellChannel(KX_CHANGEROOMCOUNT_NOTICE, p =>
    {
        p.Write((byte)seats.Count);
        p.Write(id);
    });

    void TellPlace(Player player, ushort room) => channel.Tell(KX_CHANGEUSERLOCATION_NOTICE, p =>
    {
        p.Write(player.Id);
        p.Write(room);
    });

    /// <summary>Puts a member elsewhere. False when that slot is closed or taken.</summary>
    public bool Move(Seat seat, byte slot)
    {
        if (slot >= settings.Size || seats.Exists(s => s.Slot == slot))
            return false;

        seat.Slot = slot;
        Tell(KX_USERLOCATION_ACK, p => WriteMove(p, seat));
        return true;
    }

    public void Trade(Seat one, Seat other)
    {
        (one.Slot, other.Slot) = (other.Slot, one.Slot);
        Tell(KX_USERLOCATION_ACK, p => WriteMove(p, one));
        Tell(KX_USERLOCATION_ACK, p => WriteMove(p, other));
    }

    static void WriteMove(Packet packet, Seat seat)
    {
        packet.Write((byte)0);
        packet.Write(seat.Player.Id);
        packet.Write(seat.Slot);
    }

    /// <summary>Red becomes blue, and blue red. Who still looks at the result of a match asks for the room anew when he is back.</summary>
    public void SwapTeams()
    {
        foreach (var seat in seats.Where(s => !s.IsSpectator))
        {
            seat.Slot ^= 1;
            foreach (var waiting in seats.Where(s => s.Player.Scene == ClientScene.Lobby))
                waiting.Player.Tell(KX_USERLOCATION_ACK, p => WriteMove(p, seat));
        }
    }

    /// <summary>Mixes the teams; both stay as large as they can be.</summary>
    public void Shuffle()
    {
        var players = seats.FindAll(s => !s.IsSpectator).ToArray();
        channel.Chance.Shuffle(players);
        for (var i = 0; i < players.Length; i++)
            players[i].Slot = (byte)i;

        Tell(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, p =>
        {
            p.Write((uint)players.Length);
            foreach (var seat in players)
            {
                p.Write(seat.Player.Id);
                p.Write(seat.Slot);
            }
        });
    }

    /// <summary>What a member does in the lobby, told to the others.</summary>
    public void SetStatus(Seat seat, StatusType status)
    {
        seat.Status = status;
        Tell(KX_GAMEREADY_NOTICE, p =>
        {
            p.Write(seat.Player.Id);
            p.Write((byte)status);
        }, seat);
    }

    /// <summary>On the weaker side where there are teams; among spectators only when nothing else is free.</summary>
    /// <param name="wanted">The side to take if it has a place.</param>
    public byte? FreeSlot(eTEAMFLAG? wanted = null)
    {
        var hasTeams = settings.Mode.HasTeams();
        byte? best = null;
        var bestRank = int.MaxValue;
        for (byte slot = 0; slot < settings.Size; slot++)
        {
            if (seats.Exists(s => s.Slot == slot))
                continue;

            var side = GameModes.TeamOfSlot(slot);
            var rank = settings.IsForSpectators(slot) ? 100 : side == wanted ? -1 : hasTeams ? Strength(side) : 0;
            if (rank < bestRank)
                (best, bestRank) = (slot, rank);
        }

        return best;
    }

    byte AnySlot()
    {
        byte[] free = [.. Enumerable.Range(0, settings.Size).Select(slot => (byte)slot).Where(slot => !seats.Exists(s => s.Slot == slot))];
        return free[channel.Chance.Next(free.Length)];
    }

    /// <summary>Where a person's clan plays in a clan match. Computer players come to whichever side needs them.</summary>
    eTEAMFLAG? SideOfClan(Player player) => settings.Mode == EGameModeType.MODETYPE_CLAN && !player.IsComputer
        ? seats.Find(s => !s.IsSpectator && s.Player.Account.ClanName == player.Account.ClanName)?.Team
        : null;

    /// <summary>
    /// A slot in the inviter's team; null when nobody invited the player, or there are no such teams. When the team is
    /// full, one of its computer players goes over to the other.
    /// </summary>
    byte? SlotBesideInviter(Player guest)
    {
        var isInvited = reserved.Remove(guest, out var inviter);
        var canChooseTeam = Match is null && settings.Mode.HasTeams() && settings.Mode != EGameModeType.MODETYPE_CLAN;
        if (!isInvited || !canChooseTeam || seats.Find(s => s.Player == inviter && !s.IsSpectator) is not { Team: var team })
            return null;

        if (FreeSlot(team) is not { } free || settings.IsForSpectators(free) || GameModes.TeamOfSlot(free) == team)
            return FreeSlot(team);

        if (seats.Find(s => s.Player.IsComputer && !s.IsSpectator && s.Team == team) is not { Slot: var slot } computer)
            return free;

        Move(computer, free);
        return slot;
    }

    /// <summary>Members who play for a team.</summary>
    public int Strength(eTEAMFLAG team) => seats.Count(s => !s.IsSpectator && s.Team == team);
}
