using System.Numerics;

namespace Ironveil.Server;

// What a bot sees and hears.
public sealed partial class Bot
{
    /// <summary>
    /// Distances in metres: how far a bot sees, without and with a scope, and how far it hears footsteps and shots.
    /// </summary>
    const float Sight = 50, ScopeSight = 110, Steps = 6, Shots = 35;

    /// <summary>Metres within which an enemy counts as a threat.</summary>
    const float ThreatRange = 15;

    /// <summary>The field of view in degrees.</summary>
    const float View = 120;

    /// <summary>Seconds between two looks.</summary>
    const float LookPause = 0.25f;

    /// <summary>What the bot knows about its enemies.</summary>
    sealed class Senses
    {
        /// <summary>The enemy that the bot is fighting.</summary>
        public Fighter? Enemy;

        /// <summary>
        /// The player who has hit the bot since its last look. It notices this player even behind its back.
        /// </summary>
        public Fighter? Attacker;

        /// <summary>An enemy nearby that the bot doesn't shoot at for now, but keeps aiming at.</summary>
        public Fighter? Threat;

        /// <summary>Where an enemy was last seen or heard, until the bot has reacted to it.</summary>
        public Vector3? Clue;

        /// <summary>Where the bot looks while it stands still.</summary>
        public Vector3? LookTarget;

        /// <summary>Where the enemy was at the last look.</summary>
        public Vector3 EnemyPosition;
        public bool IsEnemyMoving;
        public float NextLook, NextListen;
    }

    Senses senses = new();

    /// <summary>Called when somebody has hit the bot, so that it turns round.</summary>
    public void Notice(Fighter attacker)
    {
        if (senses.Enemy is null && attacker is { IsAlive: true, Position: { } there } && body.IsEnemy(attacker)
            && match.Rules.MayFight(body, attacker))
        {
            senses.Clue = there;
            senses.LookTarget = there;
            senses.NextLook = now;
            senses.Attacker = attacker;
        }
    }

    static Vector3 EyesOf(Fighter fighter) =>
        fighter.Position!.Value + new Vector3(0, fighter.IsCrouched ? 1.1f : 1.6f, 0);

    void LookAround()
    {
        if (senses.Enemy is { IsAlive: false } || senses.Enemy?.Seat.Fighter != senses.Enemy)
            senses.Enemy = null;

        if (now < senses.NextLook)
            return;

        senses.NextLook = now + LookPause;
        var seen = FindEnemy();
        senses.Attacker = null;
        if (seen is null && senses.Enemy is not null)
            LoseSight();
        else if (seen is null)
            Listen();
        else if (seen != senses.Enemy)
            Face(seen);

        senses.Enemy = seen;
        senses.Threat = seen is null ? FindThreat() : null;
        if (seen?.Position is { } there)
        {
            senses.IsEnemyMoving = Vector3.Distance(there, senses.EnemyPosition) > 0.4f;
            senses.EnemyPosition = there;
            senses.LookTarget = there;
        }
    }

    /// <summary>The nearest visible enemy. The bot keeps its current enemy unless another one is much nearer.</summary>
    Fighter? FindEnemy()
    {
        Fighter? nearest = null;
        var sight = IsSniper ? ScopeSight : Sight;
        var least = float.MaxValue;
        foreach (var other in match.Fighters)
        {
            if (other is not { IsAlive: true, Position: { } there } || !body.IsEnemy(other) || match.IsProtected(other))
                continue;

            var away = Vector3.Distance(Place, there);
            var isKnown = other == senses.Enemy || other == senses.Attacker;
            var weight = other == senses.Enemy ? away / 2 : away;
            if (weight < least && (isKnown || away < Steps || away < sight && AngleTo(there) < View / 2)
                && match.Rules.MayFight(body, other) && Sees(other))
            {
                nearest = other;
                least = weight;
            }
        }

        return nearest;
    }

    Fighter? FindThreat()
    {
        foreach (var other in match.Fighters)
        {
            var isNear = other is { IsAlive: true, Position: { } there }
                && Vector3.Distance(Place, there) < ThreatRange;
            if (isNear && match.Rules.IsThreat(body, other) && Sees(other))
                return other;
        }

        return null;
    }

    bool Sees(Fighter other)
    {
        var (eyes, head) = (EyesOf(body), EyesOf(other));
        var chin = head - new Vector3(0, 0.2f, 0);
        return body.BlindUntil <= match.Loop.Time && arena.Solids!.IsClear(eyes, chin)
            && !match.Grenades.Hides(eyes, head) && !match.Rules.Covers(other, eyes, chin);
    }

    void Listen()
    {
        if (now < senses.NextListen)
            return;

        var lately = match.Loop.Time - 1;
        foreach (var other in match.Fighters)
        {
            if (other is { IsAlive: true, Position: { } there } && (other.LastShot > lately || IsAtBomb(other))
                && body.IsEnemy(other) && Vector3.Distance(Place, there) < Shots)
                (senses.Clue, senses.LookTarget, senses.NextListen) = (there, there, now + Between(3, 6));
        }
    }
}
