using Ironveil.Client;

namespace Ironveil.Server;

// Starting and ending the room's match, and what the members who wait in the room are told about it.
public sealed partial class Room
{
    public Match? Match { get; private set; }

    /// <summary>The map of the room's last match. Null before the first one.</summary>
    public byte? LastMap { get; private set; }

    /// <summary>True once the room has started a match.</summary>
    public bool HasPlayed => LastMap is not null;

    public GameRoom_Status Status => Match?.Status ?? GameRoom_Status.WAITROOM_STATUS;

    public bool IsBalanced => !settings.Mode.HasTeams()
        || TeamSizes.Of(seats.Select(s => s.Slot), settings.HasSpectators).IncompleteTeam is null;

    /// <summary>The reason why the host can't start a match, or null.</summary>
    public StartFault? CheckStart()
    {
        if (Match is not null)
            return StartFault.Other;

        if (seats.Exists(s => s != Host && s.Status != StatusType.Ready))
            return StartFault.NotReady;

        if (settings.Mode.IsPractice())
            return null;

        var hasOpponents = seats.Count(s => !s.IsSpectator) >= 2;
        return hasOpponents && IsBalanced ? null : StartFault.Uneven;
    }

    /// <summary>Sends all members into a match.</summary>
    public void Start(MatchServer server)
    {
        Match = new Match(this, server);
        LastMap = settings.Map;
        foreach (var seat in seats)
            Match.Add(seat);

        foreach (var seat in seats)
            Match.SendIntoMatch(seat);

        SendStatus();
        Match.StartIfOnlyBots();
    }

    /// <summary>Called when the match has ended for everybody, or nobody is left in it.</summary>
    public void EndMatch()
    {
        if (Match is null)
            return;

        Match.End();
        Match = null;
        SendStatus();
        foreach (var seat in seats)
        {
            seat.Fighter = null;
            seat.Status = seat.IsHost ? StatusType.Ready : StatusType.None;
        }

        Notify(KX_GAMEEND_ACK);
        SendStates();
    }

    /// <summary>
    /// Tells the room list and the waiting members whether a match is loading or running. This can also decide whether
    /// the room is listed as full.
    /// </summary>
    public void SendStatus()
    {
        var status = (byte)Status;
        NotifyChannel(KX_CHANGEROOMSTATUS_NOTICE, p =>
        {
            p.Write(id);
            p.Write(status);
        });
        SendCount();
        foreach (var seat in seats)
        {
            if (seat.Fighter is null)
                seat.Player.Notify(KX_GAMEROOMSTATUS_NOTICE, p => p.Write(status));
        }
    }

    /// <summary>Tells the members what each of them is doing.</summary>
    public void SendStates() => Notify(KX_ALLUSERSTATE_NOTICE, p =>
    {
        p.Write((byte)seats.Count);
        foreach (var seat in seats)
        {
            p.Write(seat.Player.Id);
            p.Write((byte)seat.Status);
        }
    });
}
