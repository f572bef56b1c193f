using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The red team plants a bomb at one of two sites. From then on the round's clock shows the bomb's timer, and the
/// blue team has to defuse it.
/// </summary>
public sealed class BombObjective(Match match, RoundRules rules, IReadOnlyList<Vector3> sites) : Objective(match, rules)
{
    /// <summary>How long planting and defusing take a player, in seconds.</summary>
    public const float WorkTime = 5;

    /// <summary>The host's client lets the bomb explode one second after the bomb's timer has reached 0.</summary>
    const float Fuse = MapMissions.BombFuse + 1;

    /// <summary>How far the host's timer may differ from the server's clock, in seconds.</summary>
    const float ClockTolerance = 0.8f;

    Fighter? planter;

    /// <summary>The clients call them 1 and 2.</summary>
    public IReadOnlyList<Vector3> Sites => sites;

    /// <summary>The index of the site where the bomb was planted.</summary>
    public int? PlantedSite { get; private set; }

    public override bool NeedsRed => PlantedSite is null;

    /// <summary>
    /// Whether the host's client may report the explosion now. The clock runs one tolerance longer than the fuse, and
    /// the report may come one tolerance early.
    /// </summary>
    bool IsAboutToExplode => PlantedSite is not null && IsOpen && Match.SecondsLeft <= 2 * ClockTolerance;

    /// <summary>Planting: uint16 player, int32 site. Defusing: uint16 player. Explosion: nothing.</summary>
    public override void Handle(Fighter sender, Packet packet)
    {
        switch ((IngameProtocol)packet.CommandID)
        {
            case NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ when Match.TryReadSender(sender, packet):
                packet.Read(out int site);
                // A player who asks although there is a bomb has missed the message about it.
                if (!Plant(sender, site - 1) && PlantedSite is not null && IsOpen)
                    SendPlanted([sender]);

                break;
            case NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ when Match.TryReadSender(sender, packet):
                Defuse(sender);
                break;
            case NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ when sender.Seat.IsHost && IsAboutToExplode:
                TimeUp();
                break;
        }
    }

    /// <param name="site">The index in <see cref="Sites"/>.</param>
    public bool Plant(Fighter fighter, int site)
    {
        if (PlantedSite is not null || site < 0 || site >= sites.Count)
            return false;

        if (!fighter.IsAlive || !IsAt(fighter, eTEAMFLAG.REDTEAM, sites[site]))
            return false;

        PlantedSite = site;
        planter = fighter;
        Match.StartClock(Fuse + ClockTolerance);
        SendPlanted(Match.Fighters);
        Match.SayAgain(this, () =>
        {
            if (IsOpen)
                SendPlanted(Match.Fighters);
        });
        return true;
    }

    public bool Defuse(Fighter fighter)
    {
        if (PlantedSite is not { } site || !fighter.IsAlive || !IsAt(fighter, eTEAMFLAG.BLUETEAM, sites[site]))
            return false;

        Match.Relay(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, p => p.Write(fighter.Id));
        Win(eTEAMFLAG.BLUETEAM, fighter);
        return true;
    }

    /// <summary>The bomb also explodes without a message from the host, who may be a bot or have left.</summary>
    public override void TimeUp()
    {
        if (PlantedSite is null)
        {
            base.TimeUp();
            return;
        }

        Match.Relay(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK, _ => { });
        Win(eTEAMFLAG.REDTEAM, planter);
    }

    public override void SendState(Fighter fighter)
    {
        if (PlantedSite is not null)
            SendPlanted([fighter]);
    }

    void SendPlanted(IEnumerable<Fighter> to) => Match.Server.Send(to, NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, p =>
    {
        p.Write(planter!.Id);
        p.Write(PlantedSite!.Value + 1);
    });
}
