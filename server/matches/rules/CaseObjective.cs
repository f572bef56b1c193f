using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A player of the red team has to pick up the case and carry it to the goal.</summary>
public sealed class CaseObjective(Match match, RoundRules rules, Vector3 home, Vector3 goal) : Objective(match, rules)
{
    public Vector3 Goal => goal;

    /// <summary>Where the case is while nobody carries it.</summary>
    public Vector3 Place { get; private set; } = home;

    public Fighter? Carrier { get; private set; }

    /// <summary>True if the case is no longer where the round began.</summary>
    bool wasDropped;

    /// <summary>
    /// uint8 kind, then bool: true if delivered, false if carried. In the second case, uint16 carrier and vector
    /// position follow. A carrier who dies also reports the drop, with no carrier; the server already knows about it.
    /// </summary>
    public override void Take(Fighter sender, Packet packet)
    {
        var kind = ReadKind(packet);
        packet.Read(out bool isSo);
        if (isSo && kind == ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT)
            Deliver(sender);
        else if (isSo && kind == ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN && Match.IsFrom(sender, packet)
            && !PickUp(sender) && IsOpen)
            TellState([sender]);
    }

    public bool PickUp(Fighter fighter)
    {
        if (Carrier is not null || !fighter.IsAlive || !IsAt(fighter, eTEAMFLAG.REDTEAM, Place))
            return false;

        Carrier = fighter;
        TellState(Match.Fighters);
        return true;
    }

    public bool Deliver(Fighter fighter)
    {
        if (fighter != Carrier || !IsAt(fighter, eTEAMFLAG.REDTEAM, goal))
            return false;

        TellResult(ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT, true);
        Win(eTEAMFLAG.REDTEAM, fighter);
        return true;
    }

    public override void Lost(Fighter fighter)
    {
        if (fighter != Carrier || !IsOpen)
            return;

        (Carrier, Place, wasDropped) = (null, Match.Arena!.FloorBelow(fighter.Position!.Value) ?? Place, true);
        TellState(Match.Fighters);
    }

    public override void TellState(Fighter fighter)
    {
        if (Carrier is not null || wasDropped)
            TellState([fighter]);
    }

    void TellState(IEnumerable<Fighter> to) => Match.Server.Tell(to, NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
    {
        p.Write((byte)ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN);
        p.Write(Carrier is not null);
        p.Write(Carrier?.Id ?? 0);
        p.Write(Carrier is null ? Place : Vector3.Zero);
    });
}
