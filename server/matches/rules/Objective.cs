using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The mission of one round. Requests from clients and actions of bots use the same public methods. These refuse
/// players who aren't allowed to do it or aren't close enough.
/// </summary>
public abstract class Objective(Match match, RoundRules rules)
{
    /// <summary>
    /// How close a player must be to act at a place, in metres. It includes the reach, the size of the place, and the
    /// distance covered since the last position report.
    /// </summary>
    public const float Reach = 4.5f;

    protected Match Match => match;

    /// <summary>False while the mission can still succeed without a living player on the red team.</summary>
    public virtual bool NeedsRed => true;

    protected bool IsOpen => match.IsRunning && !rules.IsPaused && rules.Objective == this;

    /// <summary>
    /// Returns null if there is no mission, because of the mode or because the map has no points for it.
    /// </summary>
    public static Objective? For(Match match, RoundRules rules)
    {
        var mission = match.Mode.HasMissions() ? MapMissions.Of(match.Map) : eMISSIONMODE.NONE;
        if (match.Arena?.PlacesOf(mission) is not { } places)
            return null;

        return mission switch
        {
            eMISSIONMODE.BLASTING => new BombObjective(match, rules, places),
            eMISSIONMODE.ESCAPE => new EscapeObjective(match, rules, places[0]),
            _ => new CaseObjective(match, rules, places[0], places[1]),
        };
    }

    /// <summary>Handles an unread datagram that may be about the mission.</summary>
    public abstract void Handle(Fighter sender, Packet packet);

    /// <summary>When the time is over, the blue team wins, because it defends.</summary>
    public virtual void TimeUp() => Win(eTEAMFLAG.BLUETEAM, null);

    /// <summary>Called when a player has died or left.</summary>
    public virtual void PlayerGone(Fighter fighter)
    {
    }

    /// <summary>Tells a late joiner the state of the mission.</summary>
    public virtual void SendState(Fighter fighter)
    {
    }

    protected bool IsAt(Fighter fighter, eTEAMFLAG team, Vector3 place) =>
        IsOpen && fighter is { IsSpectator: false, Position: { } feet } && fighter.Team == team
            && Vector3.Distance(feet, place) <= Reach;

    /// <param name="fighter">The player who completed the mission.</param>
    protected void Win(eTEAMFLAG team, Fighter? fighter)
    {
        fighter?.Missions += 1;
        rules.EndRound(team);
    }

    /// <summary>Reads the kind of a message from a player to everybody. Returns null for other messages.</summary>
    protected static ALLAROUND_PACKET_ID? ReadKind(Packet packet)
    {
        if ((IngameProtocol)packet.CommandID != NG_GAME_PROTOCOL_ALL_AROUND_REQ)
            return null;

        packet.Read(out byte kind);
        return (ALLAROUND_PACKET_ID)kind;
    }

    protected void SendResult(ALLAROUND_PACKET_ID kind, bool result) =>
        match.Relay(NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
    {
        p.Write((byte)kind);
        p.Write(result);
    });
}
