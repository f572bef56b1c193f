using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// How a bot fights: while moving, from cover, and not for ever.
public sealed partial class Bot
{
    /// <summary>The number of shotgun pellets that hit at close range.</summary>
    const int Pellets = 4;

    /// <summary>Distances in metres.</summary>
    const float KnifeReach = 2, ShotgunReach = 18;

    /// <summary>In seconds.</summary>
    const float ReloadTime = 2.6f;

    /// <summary>How long a bot with a scope needs to find an enemy in it, in seconds.</summary>
    const float ScopeTime = 0.6f;

    /// <summary>A bot doesn't shoot before it faces the enemy this closely, in degrees.</summary>
    const float MaxAimError = 12;

    /// <summary>Weapons with more rounds per minute than this fire bursts.</summary>
    const int AutomaticRate = 400;

    /// <summary>With fewer hit points than this, a bot looks for cover.</summary>
    const int CoverThreshold = 45;

    /// <summary>The state of the bot's current fight.</summary>
    sealed class FightState
    {
        public WeaponKind? Weapon;

        /// <summary>Rounds left in the magazine.</summary>
        public int Rounds;

        /// <summary>Rounds left in the burst that the bot is firing.</summary>
        public int Burst;

        /// <summary>When the bot can shoot again.</summary>
        public float NextShot;

        /// <summary>When the bot chooses again how to move.</summary>
        public float NextStep;

        /// <summary>When the bot breaks off even if nothing forces it to.</summary>
        public float EndsAt;

        /// <summary>The bot stays in cover until this time.</summary>
        public float HidingUntil;

        /// <summary>The time since which the bot has been crouching in cover.</summary>
        public float CrouchedSince;

        /// <summary>The bot doesn't look for cover again before this time.</summary>
        public float NextHiding;
    }

    FightState fight = new();

    bool HasKnife => fight.Weapon?.Group == WeaponGroups.Knife && !IsEventMode;

    bool HasSniperRifle => fight.Weapon?.Group == WeaponGroups.SniperRifle;

    bool HasShotgun => fight.Weapon?.Group == WeaponGroups.Shotgun;

    /// <summary>The distance in metres to which a bot tries to approach an enemy.</summary>
    float BestRange => IsEventMode ? MaxThrowDistance - 6 : fight.Weapon?.Group switch
    {
        WeaponGroups.Knife => KnifeReach / 2,
        WeaponGroups.Shotgun => 7,
        WeaponGroups.SniperRifle => ScopeRange,
        _ => 28,
    };

    void SetWeapon(WeaponKind? weapon)
    {
        if (weapon == fight.Weapon)
            return;

        fight.Weapon = weapon;
        fight.Rounds = weapon?.MagazineSize ?? 0;
        fight.Burst = 0;
    }

    /// <summary>Called when the bot starts to fight an enemy.</summary>
    void StartFight(Fighter enemy)
    {
        var reaction = skill.ReactionTime / match.Rules.EffortAgainst(enemy) * RandomBetween(0.8f, 1.3f);
        fight.NextShot = Math.Max(fight.NextShot, now + reaction + (HasSniperRifle ? ScopeTime : 0));
        senses.EnemyPosition = enemy.Position!.Value;
        fight.NextStep = now;
        senses.Clue = null;
        // Changing to another enemy continues the same fight.
        if (senses.Enemy is null)
            fight.EndsAt = now + RandomBetween(4, 8);
    }

    /// <summary>The enemy has gone behind cover, which is a good moment for a grenade.</summary>
    void LoseSight()
    {
        senses.Clue = senses.EnemyPosition;
        if (Random.Next(2) == 0)
            TryThrow(senses.EnemyPosition);
    }

    void Fight()
    {
        var target = senses.Enemy!.Position!.Value;
        var mustReload = fight.Rounds == 0 && !HasKnife && !IsEventMode;
        var wantsCover = mustReload || fighter.HitPoints < CoverThreshold || now >= fight.EndsAt;
        if (wantsCover && !HasKnife && now >= fight.NextHiding)
        {
            TakeCover(target);
            return;
        }

        var isMovingOrCrouched = WantsToWalk || fighter.IsCrouched;
        if (now < fight.NextStep && isMovingOrCrouched)
            return;

        fight.NextStep = now + RandomBetween(0.7f, 1.6f);
        var distance = Vector3.Distance(Position, target);
        var crouches = WantsToShootCrouched(target, distance);
        Crouch(crouches);
        if (crouches)
            walker.Stop();
        else if (distance > BestRange)
            walker.GoTo(target);
        else
            SideStep(target);

        // With a knife, the bot has to keep close to the enemy.
        if (HasKnife)
            fight.NextStep = now + 0.4f;
    }

    /// <summary>Only at medium range, now and then, and if the enemy is still visible from there.</summary>
    bool WantsToShootCrouched(Vector3 target, float distance)
    {
        const float minDistance = 14;
        if (distance <= minDistance || distance >= BestRange || fighter.IsCrouched || IsEventMode)
            return false;

        return Random.Next(HasSniperRifle ? 2 : 4) == 0
            && arena.Solids!.IsClear(Position + Vector3.UnitY, target + Vector3.UnitY);
    }

    void SideStep(Vector3 target)
    {
        var (sin, cos) = MathF.SinCos(YawTo(target - Position) * MathF.PI / 180);
        var leftOrRight = Random.Next(2) == 0 ? -1 : 1;
        var sideways = new Vector3(cos, 0, -sin) * leftOrRight * RandomBetween(2, 4);
        var forward = new Vector3(sin, 0, cos) * RandomBetween(-1, 1.5f);
        if (!walker.GoStraight(Position + sideways + forward) && !walker.GoStraight(Position - sideways + forward))
            walker.GoTo(Ground.RandomPointNear(Position, 4, Random));
    }

    /// <summary>
    /// Runs to the nearest cover and comes back later. Without any cover, the bot goes on fighting for a while.
    /// </summary>
    void TakeCover(Vector3 target)
    {
        fight.NextHiding = now + RandomBetween(4, 7);
        fight.EndsAt = now + RandomBetween(6, 10);
        var eyes = target + new Vector3(0, 1.6f, 0);
        var hiddenPoints = Enumerable.Range(0, 14)
            .Select(_ => Ground.RandomPointNear(Position, 9, Random))
            .Where(p => !arena.Solids!.IsClear(eyes, p + Vector3.UnitY))
            .ToList();
        if (hiddenPoints.Count == 0)
        {
            TryThrow(target, GrenadeRules.Smoke);
            return;
        }

        Crouch(false);
        var cover = hiddenPoints.MinBy(p => Vector3.DistanceSquared(p, Position));
        walker.GoTo(cover);
        fight.HidingUntil = now + Vector3.Distance(Position, cover) / RunSpeed + RandomBetween(1.2f, 2.6f);
    }

    bool WaitInCover()
    {
        if (now >= fight.HidingUntil)
            return false;

        if (WantsToWalk)
            return true;

        // Once an enemy has found the bot there, waiting doesn't help.
        if (fighter.IsCrouched && senses.Enemy is not null && now > fight.CrouchedSince + 2 * LookInterval)
        {
            fight.HidingUntil = now;
            return false;
        }

        if (!fighter.IsCrouched)
        {
            fight.CrouchedSince = now;
            Crouch(true);
            if (fight.Rounds < fight.Weapon?.MagazineSize / 2)
                Reload();
        }

        return true;
    }

    void Reload()
    {
        match.Press(fighter, KeyEvent.Reload);
        fight.Rounds = fight.Weapon!.MagazineSize;
        fight.Burst = 0;
        fight.NextShot = now + ReloadTime;
    }

    void UseWeapon()
    {
        var isBusy = ContinueThrow() || route.WorkTime > 0 || now < fight.NextShot;
        if (isBusy || senses.Enemy?.Position is not { } target)
            return;

        if (IsEventMode || Random.Next(60) == 0)
            TryThrow(target);

        var distance = Vector3.Distance(Position, target);
        if (IsEventMode || grenades.Target is not null || fight.Weapon is null)
            return;

        if (AngleTo(target) > MaxAimError || HasKnife && distance > KnifeReach)
            return;

        if (fight.Rounds == 0 && !HasKnife)
            Reload();
        else
            Shoot(fight.Weapon, distance);
    }

    void Shoot(WeaponKind gun, float distance)
    {
        if (fight.Burst == 0)
            fight.Burst = gun.RoundsPerMinute > AutomaticRate ? Random.Next(3, 7) : 1;

        fight.Burst--;
        fight.Rounds = Math.Max(0, fight.Rounds - 1);
        // A shot has to wait for the next tick, so plan a little less time than the gun needs between two rounds.
        const float shareOfInterval = 0.9f;
        var interval = 60f / Math.Max(gun.RoundsPerMinute, 1) * shareOfInterval;
        // All guns that fire bursts are so fast that, with half a tick less, they shoot in every tick of a burst.
        const float halfTick = 0.05f;
        var pause = fight.Burst > 0 ? -halfTick : RandomBetween(0.3f, 0.7f);
        fight.NextShot = now + interval + pause;

        var enemy = senses.Enemy!;
        var isHit = Random.NextSingle() < HitChance(enemy, distance) && Sees(enemy);
        var isHead = isHit && Random.NextSingle() < skill.HeadshotShare;
        var part = isHead ? HitBox.Part.Head : ChooseBodyPart();
        // A driver's armour doesn't protect the vehicle, which takes the hit.
        var armour = match.Rules.VehicleOf(enemy) is null ? enemy.Armour : default;
        var damage = HitRules.Damage(gun.Group, DamageBefore(gun, distance), part, armour);
        match.FireAt(fighter, enemy, gun, isHit ? damage : null, isHead);
    }

    float HitChance(Fighter enemy, float distance)
    {
        var weapon = fight.Weapon?.Group switch
        {
            WeaponGroups.Knife => HitFactors.Knife,
            WeaponGroups.SniperRifle => HitFactors.SniperRifle,
            WeaponGroups.Shotgun => HitFactors.Shotgun,
            _ => HitFactors.Rifle(distance),
        };
        var movingTarget = HasSniperRifle ? HitFactors.MovingTargetInScope : HitFactors.MovingTarget;
        var targetSpeed = senses.IsEnemyMoving ? movingTarget : 1;
        var targetSize = enemy.IsCrouched ? HitFactors.CrouchedTarget : 1;
        var stance = 1f;
        if (fighter.IsCrouched)
            stance = HitFactors.Crouching;
        else if (WantsToWalk)
            stance = HitFactors.Walking;

        return skill.Aim * match.Rules.EffortAgainst(enemy) * weapon * targetSpeed * targetSize * stance;
    }

    /// <summary>The damage of a shot before the part of the body and the armour reduce it.</summary>
    int DamageBefore(WeaponKind gun, float distance)
    {
        const float minShare = 0.1f;
        return HasShotgun
            ? (int)(gun.Damage * Pellets * Math.Max(minShare, 1 - distance / ShotgunReach))
            : gun.Damage;
    }

    HitBox.Part ChooseBodyPart()
    {
        if (HasSniperRifle || HasKnife)
            return HitBox.Part.Body;

        return Random.Next(5) switch { < 2 => HitBox.Part.Body, < 4 => HitBox.Part.Arm, _ => HitBox.Part.Leg };
    }
}
