using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Handles entering and leaving a match, as far as it uses the connection to the lobby.</summary>
public sealed class MatchArea
{
    readonly LobbyServer lobby;

    public MatchArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_GAMESTART_REQ, Start);
        lobby.On(KX_INTRUSIONMODE_REQ, JoinLate);
        lobby.On(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, ShowMatch);
        lobby.On(KX_ENDDATALOADING_REQ, Join);
        lobby.On(KX_EXITGAME_REQ, Leave);
        // A request for the room's bonus. There is none, but the client shows the result only after this answer.
        lobby.On(KX_PLATFORM_GERILA_EVENT_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_GERILA_EVENT_INFO_ACK, p =>
        {
            p.Write(false); // guelilla_eventroom
            p.WriteInts(0, 0); // event_exp, event_sp
        }));
    }

    /// <summary>Why a running match can't be joined. The client knows these numbers.</summary>
    enum LateFault : byte
    {
        None = 0,
        Other = 1,
        IsAlmostOver = 8,
    }

    void Start(Player player, Packet packet)
    {
        if (player.Seat is not { IsHost: true, Room: var room })
            return;

        var fault = room.CheckStart();
        player.Send(KX_GAMESTART_ACK, p =>
        {
            p.Write(fault is null);
            p.Write((byte)(fault ?? 0));
        });
        if (fault is not null)
            return;

        lobby.BotsOf(room.Channel).CompleteSolo(room);
        room.Start(lobby.Matches);
    }

    /// <summary>Request: uint16, uint8, both unused. A member who waits in the room wants to join the match.</summary>
    static void JoinLate(Player player, Packet packet)
    {
        if (player.Seat is not { Fighter: null } seat)
            return;

        var fault = CheckJoin(seat.Room);
        player.Send(KX_INTRUSIONMODE_ACK, p => p.Write((byte)fault));
        if (fault == LateFault.None)
            seat.Room.Match!.AddLateJoiner(seat);
    }

    static LateFault CheckJoin(Room room)
    {
        if (room.Match is not { Status: GameRoom_Status.GAMINGROOM_STATUS } match || !room.Settings.AllowsLateJoining)
            return LateFault.Other;

        return match.IsAlmostOver ? LateFault.IsAlmostOver : LateFault.None;
    }

    /// <summary>
    /// The client shows the match and asks whether it may join. It asks again when the match server doesn't answer.
    /// The answer is always yes, because <see cref="MatchServer"/> ignores players whose match is over.
    /// </summary>
    static void ShowMatch(Player player, Packet packet)
    {
        player.Send(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        FinishLoading(player);
        if (player.Seat?.Fighter is { } fighter)
            fighter.Match.RepeatState(fighter);
    }

    /// <summary>The client has loaded the match. Load-test bots send this without having shown the match.</summary>
    static void Join(Player player, Packet packet)
    {
        FinishLoading(player);
        player.Seat?.Fighter?.Join();
    }

    /// <summary>
    /// A player who was removed from the room while loading only hears of it now, and returns to the lobby.
    /// </summary>
    static void FinishLoading(Player player)
    {
        player.FinishLoading(ClientScene.Match);
        if (player is { IsInMatch: true, Seat: null })
            player.StartLoading(ClientScene.Lobby);
    }

    /// <summary>The player leaves both the match and the room.</summary>
    static void Leave(Player player, Packet packet)
    {
        if (player.Scene != ClientScene.Match)
            return;

        RewardArea.SendRankAndKeys(player);
        player.Seat?.Room.Leave(player);
        player.StartLoading(ClientScene.Lobby);
    }
}
