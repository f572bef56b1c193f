using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Who is hit, dies and comes back.
public sealed partial class Match
{
    /// <summary>What goes out for a ray or a blast that harms nobody.</summary>
    const int NoHarm = -1;

    /// <summary>
    /// Seconds for which a player who still loads the map can't be hit. There is a limit, or a client that never arrives
    /// could outlive everybody.
    /// </summary>
    const double LoadingShelter = 120;

    readonly List<(Fighter? Killer, Fighter Dead, string Weapon, bool IsHead)> deaths = [];

    /// <summary>Takes the damage from a fighter; gives what he has left, or <see cref="NoHarm"/>.</summary>
    public int Hit(Fighter attacker, ushort targetId, int damage, string weapon, bool isHead)
    {
        if (damage < 0 || fighters.Find(f => f.Id == targetId) is not { IsSpectator: false } target)
            return damage < 0 ? NoHarm : Rules.HitThing(attacker, targetId, damage) ?? NoHarm;

        if (!IsRunning || Rules.IsPause || !target.IsAlive || IsSheltered(target))
            return target.HitPoints;

        target.HitPoints = Math.Max(0, target.HitPoints - Rules.Weigh(attacker, target, damage, weapon));
        if (attacker.IsEnemy(target))
            target.HitBy.Add(attacker);

        soldiers.Find(s => s.Body == target)?.Notice(attacker);
        if (target.HitPoints == 0)
            deaths.Add((attacker, target, weapon, isHead));

        return target.HitPoints;
    }

    bool IsSheltered(Fighter fighter) => !fighter.IsReady && Loop.Time < fighter.Since + LoadingShelter;

    /// <summary>The news of a death goes behind that of the hit.</summary>
    public void TellDeaths()
    {
        if (deaths.Count == 0)
            return;

        foreach (var (killer, dead, weapon, isHead) in deaths)
        {
            if (Rules.Spares(killer ?? dead, dead, weapon))
                continue;

            Count(killer, dead, weapon, isHead);
            TellAll(KX_USER_DEAD_NOTICE, p =>
            {
                p.Write(killer?.Id ?? (ushort)0);
                p.Write(dead.Id);
                p.Write(weapon);
                p.Write(isHead);
                p.Write(killer?.Kills ?? 0);
            });
            Rules.Killed(killer ?? dead, dead);
        }

        deaths.Clear();
        Rules.Check();
    }

    static void Count(Fighter? killer, Fighter dead, string weapon, bool isHead)
    {
        dead.Deaths++;
        foreach (var helper in dead.HitBy.Where(f => f != killer))
            helper.Assists++;

        if (killer is null)
            return;

        if (killer == dead)
        {
            dead.Suicides++;
        }
        else if (!killer.IsEnemy(dead))
        {
            killer.TeamKills++;
        }
        else
        {
            // A blast names the model before the thrower's eye.
            var name = WeaponNames.Plain(weapon);
            killer.KillsWith[name] = killer.KillsWith.GetValueOrDefault(name) + 1;
            killer.Kills++;
            killer.HeadKills += isHead ? 1 : 0;
        }
    }

    /// <summary>Harm without a shot or a blast to be seen.</summary>
    public void Hurt(Fighter attacker, ushort target, int damage, string weapon)
    {
        Relay(NG_GAME_PROTOCOL_DAMAGE_ACK, p =>
        {
            p.Write(attacker.Id);
            p.Write(target);
            p.Write(Hit(attacker, target, damage, weapon, isHead: false));
            p.Write(weapon);
        });
        TellDeaths();
    }

    /// <summary>Harm that nothing protects from; nobody does it unless he is named.</summary>
    public void Wither(Fighter target, int damage, string cause, Fighter? culprit = null)
    {
        target.HitPoints = Math.Max(0, target.HitPoints - damage);
        Relay(NG_GAME_PROTOCOL_DAMAGE_ACK, p =>
        {
            p.Write(culprit?.Id ?? (ushort)0);
            p.Write(target.Id);
            p.Write(target.HitPoints);
            p.Write(cause);
        });
        if (target.HitPoints == 0)
            deaths.Add((culprit, target, cause, false));

        TellDeaths();
    }

    public void Revive(IReadOnlyCollection<Fighter> back)
    {
        var places = back.ToDictionary(f => f, ChoosePlace);
        foreach (var (fighter, place) in places)
        {
            (fighter.HitPoints, fighter.LifeStart) = (Fighter.FullHealth, server.Loop.Time);
            fighter.HitBy.Clear();
            if (fighter is { IsCrouched: true, Player.IsComputer: true })
                Crouch(fighter, false);

            fighter.IsCrouched = false;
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
            others.Count == 0 ? Chance.NextSingle() : others.Min(f => Vector3.DistanceSquared(f.Position!.Value, places[i].Position)));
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
