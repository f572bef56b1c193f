using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A player of the red team has to pick up the case and carry it to the goal.</summary>
public sealed class CaseObjective(Match match, RoundRules rules, Vector3 start, Vector3 goal) : Objective(match, rules)
{
    public Vector3 Goal => goal;

    /// <summary>Where the case is while nobody carries it.</summary>
    public Vector3 Position { get; private set; } = start;

    public Fighter? Carrier { get; private set; }

    /// <summary>True if the case is no longer where the round began.</summary>
    bool wasDropped;

    /// <summary>
    /// uint8 kind, bool. PLUNDER_DATA_RESULT with true: the sender has delivered the case. PLUNDER_DATA_RUN with true:
    /// the sender picks it up; uint16 carrier and vector position follow. The client of a carrier who has died sends
    /// PLUNDER_DATA_RUN with false. It is ignored, because the server already knows about the death.
    /// </summary>
    public override void Handle(Fighter sender, Packet packet)
    {
        var kind = ReadKind(packet);
        packet.Read(out bool value);
        if (!value)
            return;

        if (kind == ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT)
            Deliver(sender);
        else if (kind == ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN && Match.TryReadSender(sender, packet))
            AnswerPickUp(sender);
    }

    void AnswerPickUp(Fighter sender)
    {
        // The sender's client already shows the case as carried, so it has to hear of a refusal.
        if (!PickUp(sender) && IsOpen)
            SendState([sender]);
    }

    public bool PickUp(Fighter fighter)
    {
        if (Carrier is not null || !fighter.IsAlive || !IsAt(fighter, eTEAMFLAG.REDTEAM, Position))
            return false;

        Carrier = fighter;
        SendStateRepeatedly();
        return true;
    }

    public bool Deliver(Fighter fighter)
    {
        if (fighter != Carrier || !IsAt(fighter, eTEAMFLAG.REDTEAM, goal))
            return false;

        SendResult(ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT, result: true);
        Win(eTEAMFLAG.REDTEAM, fighter);
        return true;
    }

    public override void PlayerGone(Fighter fighter)
    {
        if (fighter != Carrier || !IsOpen)
            return;

        Carrier = null;
        Position = Match.Arena!.FloorBelow(fighter.Position!.Value) ?? Position;
        wasDropped = true;
        SendStateRepeatedly();
    }

    public override void SendState(Fighter fighter)
    {
        if (Carrier is not null || wasDropped)
            SendState([fighter]);
    }

    void SendStateRepeatedly()
    {
        SendState(Match.Fighters);
        Match.SayAgain(this, () =>
        {
            if (IsOpen)
                SendState(Match.Fighters);
        });
    }

    void SendState(IEnumerable<Fighter> to) => Match.Server.Send(to, NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
    {
        p.Write((byte)ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN);
        p.Write(Carrier is not null);
        p.Write(Carrier?.Id ?? (ushort)0);
        p.Write(Carrier is null ? Position : Vector3.Zero);
    });
}
