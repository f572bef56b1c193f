using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A player of the red team has to reach the exit.</summary>
public sealed class EscapeObjective(Match match, RoundRules rules, Vector3 exit) : Objective(match, rules)
{
    public Vector3 Exit => exit;

    /// <summary>uint8 kind, bool success.</summary>
    public override void Handle(Fighter sender, Packet packet)
    {
        if (ReadKind(packet) != ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT)
            return;

        packet.Read(out bool hasEscaped);
        if (hasEscaped)
            Escape(sender);
    }

    /// <summary>
    /// Returns whether the player has escaped. Players who have just died at the exit have too, so this doesn't check
    /// whether they are alive.
    /// </summary>
    public bool Escape(Fighter fighter)
    {
        if (!IsAt(fighter, eTEAMFLAG.REDTEAM, exit))
            return false;

        SendResult(ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT, result: true);
        Win(eTEAMFLAG.REDTEAM, fighter);
        return true;
    }

    public override void TimeUp()
    {
        SendResult(ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT, result: false);
        base.TimeUp();
    }
}
