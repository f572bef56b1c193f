using System.Numerics;

namespace Ironveil.Server;

// What he sees and hears.
public sealed partial class Soldier
{
    /// <summary>Metres: how far he sees, without and with a scope, and how far he hears steps and shots.</summary>
    const float Sight = 50, ScopeSight = 110, Steps = 6, Shots = 35;

    /// <summary>Metres within which an enemy counts as a threat.</summary>
    const float ThreatRange = 15;

    /// <summary>Degrees from one edge of his view to the other.</summary>
    const float View = 120;

    /// <summary>Seconds between two looks.</summary>
    const float LookPause = 0.25f;

    /// <summary>Whom he fights, and whom he looks at next even if that one stands behind him.</summary>
    Fighter? enemy, hitBy;

    /// <summary>An enemy close by who is left alone for now, but watched at gunpoint.</summary>
    Fighter? threat;

    /// <summary>Where an enemy was last seen or heard, until he has acted on it; and where he looks while he stands.</summary>
    Vector3? clue, watched;
    Vector3 enemyWasAt;
    bool isEnemyMoving;
    float nextLook, nextListen;

    /// <summary>Somebody has hit him: he turns round.</summary>
    public void Notice(Fighter attacker)
    {
        if (enemy is null && attacker is { IsAlive: true, Position: { } there } && body.IsEnemy(attacker) && match.Rules.MayFight(body, attacker))
            (clue, watched, nextLook, hitBy) = (there, there, now, attacker);
    }

    static Vector3 EyesOf(Fighter fighter) => fighter.Position!.Value + new Vector3(0, fighter.IsCrouched ? 1.1f : 1.6f, 0);

    void LookAround()
    {
        if (enemy is { IsAlive: false } || enemy?.Seat.Fighter != enemy)
            enemy = null;

        if (now < nextLook)
            return;

        nextLook = now + LookPause;
        var seen = FindEnemy();
        hitBy = null;
        if (seen is null && enemy is not null)
            LoseSight();
        else if (seen is null)
            Listen();
        else if (seen != enemy)
            Face(seen);

        enemy = seen;
        threat = seen is null ? FindThreat() : null;
        if (seen?.Position is { } there)
            (isEnemyMoving, enemyWasAt, watched) = (Vector3.Distance(there, enemyWasAt) > 0.4f, there, there);
    }

    /// <summary>The nearest whom he sees; he stays with the one whom he fights unless another is much nearer.</summary>
    Fighter? FindEnemy()
    {
        Fighter? nearest = null;
        var sight = IsSniper ? ScopeSight : Sight;
        var least = float.MaxValue;
        foreach (var other in match.Fighters)
        {
            if (other is not { IsAlive: true, Position: { } there } || !body.IsEnemy(other) || match.IsProtected(other))
                continue;

            var (away, isKnown) = (Vector3.Distance(Place, there), other == enemy || other == hitBy);
            var weight = other == enemy ? away / 2 : away;
            if (weight < least && (isKnown || away < Steps || away < sight && AngleTo(there) < View / 2) && match.Rules.MayFight(body, other) && Sees(other))
                (nearest, least) = (other, weight);
        }

        return nearest;
    }

    Fighter? FindThreat()
    {
        foreach (var other in match.Fighters)
        {
            var isNear = other is { IsAlive: true, Position: { } there } && Vector3.Distance(Place, there) < ThreatRange;
            if (isNear && match.Rules.IsThreat(body, other) && Sees(other))
                return other;
        }

        return null;
    }

    bool Sees(Fighter other)
    {
        var (eyes, head) = (EyesOf(body), EyesOf(other));
        var chin = head - new Vector3(0, 0.2f, 0);
        return body.BlindUntil <= match.Loop.Time && arena.Solids!.IsClear(eyes, chin) && !match.Grenades.Hides(eyes, head) && !match.Rules.Covers(other, eyes, chin);
    }

    void Listen()
    {
        if (now < nextListen)
            return;

        var lately = match.Loop.Time - 1;
        foreach (var other in match.Fighters)
        {
            if (other is { IsAlive: true, Position: { } there } && (other.LastShot > lately || IsAtBomb(other)) && body.IsEnemy(other) && Vector3.Distance(Place, there) < Shots)
                (clue, watched, nextListen) = (there, there, now + Between(3, 6));
        }
    }
}
