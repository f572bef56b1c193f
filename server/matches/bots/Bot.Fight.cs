using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// How a bot fights: while moving, from cover, and not for ever.
public sealed partial class Bot
{
    const int KnifeGroup = 111, ShotgunGroup = 113, SniperGroup = 117;

    /// <summary>The number of shotgun pellets that hit at close range.</summary>
    const int Pellets = 8;

    /// <summary>Distances in metres.</summary>
    const float KnifeReach = 2, ShotgunReach = 18;

    /// <summary>In seconds.</summary>
    const float ReloadTime = 2.6f;

    /// <summary>How long a bot with a scope needs to find an enemy in it, in seconds.</summary>
    const float ScopeTime = 0.6f;

    /// <summary>At this many hit points or fewer, a bot looks for cover.</summary>
    const int Wounded = 45;

    /// <summary>The state of the bot's current fight.</summary>
    sealed class Fighting
    {
        public WeaponKind? Weapon;

        /// <summary>Rounds left in the magazine, and in the burst that the bot is firing.</summary>
        public int Rounds, Burst;
        public float NextShot, NextStep;

        /// <summary>When the bot breaks off even if nothing forces it to.</summary>
        public float EndsAt;

        /// <summary>
        /// The bot stays in cover until the first time, has been crouching there since the second, and doesn't look
        /// for cover again before the third.
        /// </summary>
        public float HidesUntil, CrouchedAt, NextHiding;
    }

    Fighting fight = new();

    bool IsKnife => fight.Weapon?.Group == KnifeGroup && !IsEvent;

    bool IsSniper => fight.Weapon?.Group == SniperGroup;

    /// <summary>The distance in metres to which a bot tries to approach an enemy.</summary>
    float BestRange => IsEvent ? FarthestThrow - 6 : fight.Weapon?.Group switch
    {
        KnifeGroup => KnifeReach / 2,
        ShotgunGroup => 7,
        SniperGroup => ScopeSight,
        _ => 28,
    };

    void TakeWeapon(WeaponKind? held)
    {
        if (held != fight.Weapon)
            (fight.Weapon, fight.Rounds, fight.Burst) = (held, held?.Magazine ?? 0, 0);
    }

    void Face(Fighter other)
    {
        fight.NextShot = Math.Max(fight.NextShot, now
            + skill.Reaction / match.Rules.SharpnessAgainst(other) * Between(0.8f, 1.3f) + (IsSniper ? ScopeTime : 0));
        senses.EnemyPosition = other.Position!.Value;
        fight.NextStep = now;
        senses.Clue = null;
        if (senses.Enemy is null)
            fight.EndsAt = now + Between(4, 8);
    }

    /// <summary>The enemy has gone behind cover, which is a good moment for a grenade.</summary>
    void LoseSight()
    {
        senses.Clue = senses.EnemyPosition;
        if (Chance.Next(2) == 0)
            TryThrow(senses.EnemyPosition);
    }

    void Fight()
    {
        var target = senses.Enemy!.Position!.Value;
        var isLoading = fight.Rounds == 0 && !IsKnife && !IsEvent;
        if (!IsKnife && now >= fight.NextHiding && (isLoading || body.HitPoints < Wounded || now >= fight.EndsAt))
        {
            BreakOff(target);
            return;
        }

        if (now < fight.NextStep && (WantsToWalk || body.IsCrouched))
            return;

        fight.NextStep = now + Between(0.7f, 1.6f);
        var distance = Vector3.Distance(Place, target);
        var kneels = distance > 14 && distance < BestRange && !body.IsCrouched && !IsEvent
            && Chance.Next(IsSniper ? 2 : 4) == 0
            && arena.Solids!.IsClear(Place + Vector3.UnitY, target + Vector3.UnitY);
        Crouch(kneels);
        if (kneels)
            walker.Stop();
        else if (distance > BestRange)
            walker.GoTo(target);
        else
            SideStep(target);

        if (IsKnife)
            fight.NextStep = now + 0.4f;
    }

    void SideStep(Vector3 target)
    {
        var (sin, cos) = MathF.SinCos(YawTo(target - Place) * MathF.PI / 180);
        var side = new Vector3(cos, 0, -sin) * (Chance.Next(2) * 2 - 1) * Between(2, 4);
        var ahead = new Vector3(sin, 0, cos) * Between(-1, 1.5f);
        if (!walker.GoStraight(Place + side + ahead) && !walker.GoStraight(Place - side + ahead))
            walker.GoTo(Ground.Near(Place, 4, Chance));
    }

    /// <summary>
    /// Runs to the nearest cover and comes back later. Without any cover, the bot goes on fighting for a while.
    /// </summary>
    void BreakOff(Vector3 target)
    {
        (fight.NextHiding, fight.EndsAt) = (now + Between(4, 7), now + Between(6, 10));
        var eyes = target + new Vector3(0, 1.6f, 0);
        var cover = Enumerable.Range(0, 14).Select(_ => Ground.Near(Place, 9, Chance))
            .Where(p => !arena.Solids!.IsClear(eyes, p + Vector3.UnitY))
            .OrderBy(p => Vector3.DistanceSquared(p, Place)).Cast<Vector3?>().FirstOrDefault();
        if (cover is null)
        {
            TryThrow(target, GrenadeRules.Smoke);
            return;
        }

        Crouch(false);
        walker.GoTo(cover.Value);
        fight.HidesUntil = now + Vector3.Distance(Place, cover.Value) / RunPace + Between(1.2f, 2.6f);
    }

    bool StaysInCover()
    {
        if (now >= fight.HidesUntil)
            return false;

        if (WantsToWalk)
            return true;

        // Once an enemy has found the bot there, waiting doesn't help.
        if (body.IsCrouched && senses.Enemy is not null && now > fight.CrouchedAt + 2 * LookPause)
        {
            fight.HidesUntil = now;
            return false;
        }

        if (!body.IsCrouched)
        {
            fight.CrouchedAt = now;
            Crouch(true);
            if (fight.Rounds < fight.Weapon?.Magazine / 2)
                Reload();
        }

        return true;
    }

    void Reload()
    {
        match.Press(body, KeyEvent.Reload);
        (fight.Rounds, fight.Burst, fight.NextShot) = (fight.Weapon!.Magazine, 0, now + ReloadTime);
    }

    void UseWeapon()
    {
        if (GoesOnThrowing() || senses.Enemy?.Position is not { } target || route.Worked > 0 || now < fight.NextShot)
            return;

        if (IsEvent || Chance.Next(60) == 0)
            TryThrow(target);

        var distance = Vector3.Distance(Place, target);
        if (IsEvent || grenades.Target is not null || fight.Weapon is null || AngleTo(target) > 12
            || IsKnife && distance > KnifeReach)
            return;

        if (fight.Rounds == 0 && !IsKnife)
            Reload();
        else
            Shoot(fight.Weapon, distance);
    }

    void Shoot(WeaponKind gun, float distance)
    {
        if (fight.Burst == 0)
            fight.Burst = gun.Rate > 400 ? Chance.Next(3, 7) : 1;

        fight.Burst = fight.Burst - 1;
        fight.Rounds = Math.Max(0, fight.Rounds - 1);
        // Within a burst, each shot is fired in the tick that is closest to its time.
        const float halfBeat = 0.05f;
        fight.NextShot = now + 60f / Math.Max(gun.Rate, 1) * 0.9f + (fight.Burst > 0 ? -halfBeat : Between(0.3f, 0.7f));

        var range = IsKnife ? 3
            : IsSniper ? 1.8f
            : gun.Group == ShotgunGroup ? 2.2f
            : 1 / (1 + distance * distance / 900);
        var targetSpeedShare = !senses.IsEnemyMoving ? 1 : IsSniper ? 0.5f : 0.75f;
        var targetSizeShare = senses.Enemy!.IsCrouched ? 0.85f : 1;
        var stanceShare = body.IsCrouched ? 1.2f : WantsToWalk ? 0.9f : 1;
        var chance = skill.Aim * match.Rules.SharpnessAgainst(senses.Enemy) * range * targetSpeedShare
            * targetSizeShare * stanceShare;
        var isHit = Chance.NextSingle() < chance && Sees(senses.Enemy);
        var isHead = isHit && Chance.NextSingle() < skill.Heads;
        var pellets = gun.Group == ShotgunGroup ? Pellets * Math.Max(0.1f, 1 - distance / ShotgunReach) : 1;
        var share = isHead ? HitRules.Head : IsSniper || IsKnife || Chance.Next(5) < 2 ? HitRules.Body : HitRules.Arm;
        var damage = gun.Damage * pellets * share * (IsSniper && isHead ? 2 : 1);
        match.FireAt(body, senses.Enemy, gun, isHit ? Math.Max(1, (int)damage) : null, isHead);
    }
}
