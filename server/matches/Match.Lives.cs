using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Who is hit, dies and comes back.
public sealed partial class Match
{
    /// <summary>What goes out for a ray or a blast that harms nobody.</summary>
    const int NoHarm = -1;

    static readonly TimeSpan RespawnDelay = TimeSpan.FromSeconds(5);

    readonly List<(Fighter Killer, Fighter Dead, string Weapon, bool IsHead)> deaths = [];

    /// <summary>Takes the damage from a fighter; gives what he has left, or <see cref="NoHarm"/>.</summary>
    int Hit(Fighter attacker, ushort targetId, int damage, string weapon, bool isHead)
    {
        if (damage < 0 || fighters.Find(f => f.Id == targetId) is not { IsSpectator: false } target)
            return NoHarm;

        if (!IsRunning || isPause || !target.IsAlive)
            return target.HitPoints;

        target.HitPoints = Math.Max(0, target.HitPoints - damage);
        soldiers.Find(s => s.Body == target)?.Notice(attacker);
        if (target.HitPoints == 0)
            deaths.Add((attacker, target, weapon, isHead));

        return target.HitPoints;
    }

    /// <summary>The news of a death goes behind that of the hit.</summary>
    void TellDeaths()
    {
        foreach (var (killer, dead, weapon, isHead) in deaths)
        {
            dead.Deaths++;
            if (killer.IsEnemy(dead))
            {
                killer.Kills++;
                if (Mode.HasPoints())
                    scores[killer.Team] += PointsForKill;
            }

            TellAll(KX_USER_DEAD_NOTICE, p =>
            {
                p.Write(killer.Id);
                p.Write(dead.Id);
                p.Write(weapon);
                p.Write(isHead);
                p.Write(killer.Kills);
            });
            if (!Mode.HasRounds())
                server.Loop.After(RespawnDelay, () => Revive(dead));
        }

        if (deaths.Count == 0)
            return;

        deaths.Clear();
        CheckTeams();
    }

    void Revive(Fighter dead)
    {
        if (IsRunning && fighters.Contains(dead))
            Revive([dead]);
    }

    void Revive(IReadOnlyCollection<Fighter> back)
    {
        var places = back.ToDictionary(f => f, ChoosePlace);
        foreach (var (fighter, place) in places)
        {
            (fighter.HitPoints, fighter.LifeStart) = (Fighter.FullHealth, server.Loop.Now);
            PutDown(fighter, place);
        }

        TellAll(KX_USER_REVIVE_NOTICE, p =>
        {
            p.Write((byte)places.Count);
            foreach (var (fighter, place) in places)
            {
                p.Write(fighter.Id);
                p.Write(fighter.Loadout);
                p.Write((byte)place);
            }
        });
    }

    /// <summary>The place of the map's list where the enemies are farthest. Teams come back to their own ground.</summary>
    int ChoosePlace(Fighter fighter)
    {
        if (fighter.Team != eTEAMFLAG.INDIVIDUAL || Arena is not { Alone: { Count: > 0 } places })
            return 0;

        var others = fighters.FindAll(f => f != fighter && f is { IsAlive: true, Position: not null });
        return Enumerable.Range(0, places.Count).MaxBy(i =>
            others.Count == 0 ? Random.Shared.NextSingle() : others.Min(f => Vector3.DistanceSquared(f.Position!.Value, places[i].Position)));
    }

    /// <summary>Where the clients put a fighter who begins or comes back.</summary>
    void PutDown(Fighter fighter, int place)
    {
        var slot = fighter.Seat.Slot;
        if (Arena?.PlacesOf(fighter.Team) is not { Count: > 0 } places)
            return;

        var point = places[(fighter.Team == eTEAMFLAG.INDIVIDUAL ? place : slot / 2) % places.Count];
        fighter.Position = point.Position;
        fighter.Yaw = point.Yaw;
    }
}
