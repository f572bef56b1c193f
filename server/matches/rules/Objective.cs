using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The mission of one round. What a client asks for and what a computer player does go through the same public methods,
/// which refuse whoever may not do it or is not there.
/// </summary>
public abstract class Objective(Match match, RoundRules rules)
{
    /// <summary>Metres from a place within which somebody is at it: his look, its size, and the steps since his last report.</summary>
    public const float Reach = 4.5f;

    protected Match Match => match;

    /// <summary>False while it can succeed without anybody of red alive.</summary>
    public virtual bool NeedsRed => true;

    protected bool IsOpen => match.IsRunning && !rules.IsPause && rules.Objective == this;

    /// <summary>Null where there is none: in rooms of other modes, and on maps without its places.</summary>
    public static Objective? For(Match match, RoundRules rules)
    {
        var mission = match.Mode.HasMissions() ? MapMissions.Of(match.Map) : eMISSIONMODE.NONE;
        return match.Arena?.PlacesOf(mission) is not { } places ? null : mission switch
        {
            eMISSIONMODE.BLASTING => new BombObjective(match, rules, places),
            eMISSIONMODE.ESCAPE => new EscapeObjective(match, rules, places[0]),
            _ => new CaseObjective(match, rules, places[0], places[1]),
        };
    }

    /// <summary>A datagram that may be about it, unread.</summary>
    public abstract void Take(Fighter sender, Packet packet);

    public virtual void TimeUp() => Win(eTEAMFLAG.BLUETEAM, null);

    /// <summary>Somebody has died or left.</summary>
    public virtual void Lost(Fighter fighter)
    {
    }

    /// <summary>For somebody who comes into the running round.</summary>
    public virtual void TellSoFar(Fighter fighter)
    {
    }

    protected bool IsAt(Fighter fighter, eTEAMFLAG team, Vector3 place) =>
        IsOpen && fighter is { IsSpectator: false, Position: { } feet } && fighter.Team == team && Vector3.Distance(feet, place) <= Reach;

    /// <param name="by">Who has done it.</param>
    protected void Win(eTEAMFLAG team, Fighter? by)
    {
        by?.Missions += 1;
        rules.EndRound(team);
    }

    /// <summary>The kind of a message from everybody to everybody; null for other messages.</summary>
    protected static ALLAROUND_PACKET_ID? ReadKind(Packet packet)
    {
        if ((IngameProtocol)packet.CommandID != NG_GAME_PROTOCOL_ALL_AROUND_REQ)
            return null;

        packet.Read(out byte kind);
        return (ALLAROUND_PACKET_ID)kind;
    }

    protected void TellResult(ALLAROUND_PACKET_ID kind, bool result) => match.Relay(NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
    {
        p.Write((byte)kind);
        p.Write(result);
    });
}
