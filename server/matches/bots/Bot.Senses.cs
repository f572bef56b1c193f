using System.Numerics;

namespace Ironveil.Server;

// What a bot sees and hears.
public sealed partial class Bot
{
    /// <summary>How far a bot sees without a scope, in metres.</summary>
    const float SightRange = 50;

    /// <summary>How far a bot sees with a scope, in metres.</summary>
    const float ScopeRange = 110;

    /// <summary>How far a bot hears footsteps, in metres.</summary>
    const float FootstepRange = 6;

    /// <summary>How far a bot hears shots, in metres.</summary>
    const float ShotRange = 35;

    /// <summary>Metres within which an enemy counts as a threat.</summary>
    const float ThreatRange = 15;

    /// <summary>The field of view in degrees.</summary>
    const float FieldOfView = 120;

    /// <summary>Seconds between two looks.</summary>
    const float LookInterval = 0.25f;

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

        /// <summary>Whether the enemy has moved since the look before.</summary>
        public bool IsEnemyMoving;

        /// <summary>When the bot looks for enemies again.</summary>
        public float NextLook;

        /// <summary>When the bot can react to a noise again.</summary>
        public float NextListen;
    }

    Senses senses = new();

    /// <summary>Called when somebody has hit the bot, so that it turns round.</summary>
    public void NoticeAttacker(Fighter attacker)
    {
        if (senses.Enemy is not null || attacker is not { IsAlive: true, Position: { } position })
            return;

        if (!fighter.IsEnemy(attacker) || !match.Rules.MayFight(fighter, attacker))
            return;

        senses.Clue = position;
        senses.LookTarget = position;
        senses.NextLook = now;
        senses.Attacker = attacker;
    }

    void LookAround()
    {
        // The seat of a player who has left is empty, or somebody else has it.
        var hasLeft = senses.Enemy?.Seat.Fighter != senses.Enemy;
        if (hasLeft || senses.Enemy is { IsAlive: false })
            senses.Enemy = null;

        if (now < senses.NextLook)
            return;

        senses.NextLook = now + LookInterval;
        var seen = FindEnemy();
        senses.Attacker = null;
        if (seen is null && senses.Enemy is not null)
            LoseSight();
        else if (seen is null)
            Listen();
        else if (seen != senses.Enemy)
            StartFight(seen);

        senses.Enemy = seen;
        senses.Threat = seen is null ? FindThreat() : null;
        if (seen?.Position is not { } position)
            return;

        senses.IsEnemyMoving = Vector3.Distance(position, senses.EnemyPosition) > 0.4f;
        senses.EnemyPosition = position;
        senses.LookTarget = position;
    }

    /// <summary>The nearest visible enemy. The bot keeps its current enemy unless another one is much nearer.</summary>
    Fighter? FindEnemy()
    {
        Fighter? best = null;
        var bestDistance = float.MaxValue;
        foreach (var other in match.Fighters)
        {
            if (other is not { IsAlive: true, Position: { } position } || !fighter.IsEnemy(other)
                || match.IsProtected(other))
                continue;

            var distance = Vector3.Distance(Position, position);
            var weightedDistance = other == senses.Enemy ? distance / 2 : distance;
            if (weightedDistance >= bestDistance || !Notices(other, position, distance))
                continue;

            if (match.Rules.MayFight(fighter, other) && Sees(other))
            {
                best = other;
                bestDistance = weightedDistance;
            }
        }

        return best;
    }

    /// <summary>Returns whether an enemy is in the field of view, close enough to hear, or known already.</summary>
    bool Notices(Fighter enemy, Vector3 position, float distance)
    {
        if (enemy == senses.Enemy || enemy == senses.Attacker || distance < FootstepRange)
            return true;

        return distance < (HasSniperRifle ? ScopeRange : SightRange) && AngleTo(position) < FieldOfView / 2;
    }

    Fighter? FindThreat()
    {
        foreach (var other in match.Fighters)
        {
            var isNear = other is { IsAlive: true, Position: { } position }
                && Vector3.Distance(Position, position) < ThreatRange;
            if (isNear && match.Rules.IsThreat(fighter, other) && Sees(other))
                return other;
        }

        return null;
    }

    bool Sees(Fighter other)
    {
        var eyes = fighter.Eyes;
        var head = other.Eyes;
        var chin = head - new Vector3(0, 0.2f, 0);
        if (fighter.Life.BlindUntil > match.Loop.Time || !arena.Solids!.IsClear(eyes, chin))
            return false;

        return !match.Grenades.HasSmokeBetween(eyes, head) && !match.Rules.IsCovered(other, eyes, chin);
    }

    void Listen()
    {
        if (now < senses.NextListen)
            return;

        var recently = match.Loop.Time - 1;
        foreach (var other in match.Fighters)
        {
            if (other is not { IsAlive: true, Position: { } position } || !fighter.IsEnemy(other))
                continue;

            var isLoud = other.LastShot > recently || IsAtBomb(other);
            if (!isLoud || Vector3.Distance(Position, position) >= ShotRange)
                continue;

            senses.Clue = position;
            senses.LookTarget = position;
            senses.NextListen = now + RandomBetween(3, 6);
        }
    }
}
