using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Throwing grenades and running from them. In the event mode bots have nothing else.
public sealed partial class Bot
{
    /// <summary>In metres.</summary>
    const float MinThrowDistance = 8, MaxThrowDistance = 28;

    /// <summary>Seconds from drawing a grenade to throwing it.</summary>
    const float WindUpTime = 0.6f;

    /// <summary>Seconds from throwing a grenade until the gun is back in hand.</summary>
    const float FollowThroughTime = 0.7f;

    /// <summary>The throwing angles that a bot tries, in degrees above horizontal.</summary>
    static readonly float[] ThrowAngles = [-12, -4, 4, 12, 22, 36];

    /// <summary>The bot's grenades, and the throw that it is making.</summary>
    sealed class ThrowState
    {
        /// <summary>The bot starts each life with one grenade that kills and one that doesn't.</summary>
        public bool HasFrag = true, HasNonLethal = true;

        /// <summary>Set from drawing a grenade until the gun is back in hand.</summary>
        public Vector3? Target;

        /// <summary>The grenade in the bot's hand until it is thrown. Only set while there is a target.</summary>
        public (string Name, Vector3 Velocity)? Drawn;

        /// <summary>The position of the hand when the throw was planned.</summary>
        public Vector3 Hand;

        /// <summary>When the bot may throw again.</summary>
        public float NextThrow;

        /// <summary>When the current throw continues.</summary>
        public float NextStep;

        /// <summary>The bot runs from a grenade until then.</summary>
        public float FleeingUntil;
    }

    ThrowState grenades = new();

    bool IsEventMode => match.Mode == EGameModeType.MODETYPE_EVENT;

    bool CarriesGrenades => match.Mode.Info().HasGrenades;

    Vector3 Hand => Position + new Vector3(0, 1.6f, 0);

    /// <summary>Starts to throw a grenade at a target, if the bot has one and the distance is right.</summary>
    void TryThrow(Vector3 target, string? preferred = null)
    {
        if (!CarriesGrenades || grenades.Target is not null || now < grenades.NextThrow)
            return;

        var distance = Vector3.Distance(Position, target);
        if (distance > MaxThrowDistance || distance < MinThrowDistance && !IsEventMode)
            return;

        var name = IsEventMode
            ? ChooseEventGrenade()
            : preferred ?? (grenades.HasFrag ? GrenadeRules.Frag : GrenadeRules.Flash);
        var hasIt = IsEventMode || (name == GrenadeRules.Frag ? grenades.HasFrag : grenades.HasNonLethal);
        if (!hasIt)
            return;

        // Smoke should end up halfway between the bot and the enemy.
        target = name == GrenadeRules.Smoke
            ? Vector3.Lerp(Position, target, 0.5f)
            : target + new Vector3(RandomBetween(-1, 1), 0, RandomBetween(-1, 1)) * skill.ThrowError;
        grenades.NextThrow = now + 1;
        if (FindThrow(name, target) is not { } velocity)
            return;

        if (name == GrenadeRules.Frag)
            grenades.HasFrag = false;
        else
            grenades.HasNonLethal = false;

        grenades.Target = target;
        grenades.Drawn = (name, velocity);
        grenades.NextStep = now + WindUpTime;
        grenades.NextThrow = now + (IsEventMode ? RandomBetween(2, 3.5f) : RandomBetween(8, 15));
        match.ChangeWeapon(fighter, SlotOf(name));
        match.ShowThrow(fighter, PlayerAnimator.AnimationType.Fire);
    }

    int SlotOf(string grenade) => grenade switch
    {
        _ when IsEventMode => Array.IndexOf(GrenadeRules.EventGrenades, grenade),
        GrenadeRules.Smoke => MatchSlot.Smoke,
        GrenadeRules.Flash => MatchSlot.Flash,
        _ => MatchSlot.Grenade,
    };

    /// <summary>Three out of four are the first kind.</summary>
    string ChooseEventGrenade()
    {
        var index = Random.Next(4) == 0 ? Random.Next(1, 4) : 0;
        return GrenadeRules.EventGrenades[index];
    }

    /// <summary>
    /// The throw that lands closest to the target. The bot stops for it. Null if none lands near the target, or only
    /// too close to the bot.
    /// </summary>
    Vector3? FindThrow(string name, Vector3 target)
    {
        const float maxMiss = 5;
        Vector3? best = null;
        var smallestMiss = maxMiss;
        var yaw = YawTo(target - Position);
        foreach (var angle in ThrowAngles)
        {
            var rotation = Angles.ToRotation(new Vector3(-angle, yaw, 0));
            var velocity = Vector3.Transform(Vector3.UnitZ, rotation) * StatusSystem.GrenadeThrowPower;
            var end = match.Grenades.PredictExplosion(fighter, name, Hand, velocity);
            var miss = Vector3.Distance(end, target);
            if (miss < smallestMiss && IsSafe(name, end))
            {
                best = velocity;
                smallestMiss = miss;
            }
        }

        // Stand still for the throw. From another place, the grenade might bounce back off a wall.
        if (best is not null)
            walker.Stop();

        grenades.Hand = Hand;
        return best;
    }

    /// <summary>Whether a grenade that ends there hurts neither the bot nor its team.</summary>
    bool IsSafe(string name, Vector3 end)
    {
        if (name == GrenadeRules.Smoke)
            return true;

        var radius = Grenades.RadiusOf(name);
        if (Vector3.Distance(end, Position) <= radius)
            return false;

        return name == GrenadeRules.Flash || !match.Players.Any(mate =>
            mate is { IsAlive: true, Position: { } place } && !fighter.IsEnemy(mate)
                && Vector3.Distance(end, place) <= radius + MarginFor(mate) && match.Grenades.CanHurt(fighter, mate));

        // Bots keep away from the grenades of their team. A player may run there until the grenade explodes.
        static float MarginFor(Fighter mate) => mate.Player.IsBot ? 0 : 10;
    }

    /// <summary>Continues the current throw. Returns whether the bot is still throwing.</summary>
    bool ContinueThrow()
    {
        if (grenades.Target is null)
            return false;

        if (now < grenades.NextStep)
            return true;

        if (grenades.Drawn is var (name, velocity))
        {
            match.ShowThrow(fighter, PlayerAnimator.AnimationType.Fire2);
            match.Grenades.Throw(fighter, name, grenades.Hand, velocity);
            grenades.Drawn = null;
            grenades.NextStep = now + FollowThroughTime;
            return true;
        }

        grenades.Target = null;
        match.ChangeWeapon(fighter, MatchSlot.Primary);
        return false;
    }

    /// <summary>
    /// Runs from a grenade that is about to explode nearby. Returns whether the bot is running or about to throw a
    /// grenade.
    /// </summary>
    bool FleeGrenade()
    {
        var isAboutToThrow = grenades.Drawn is not null;
        if (isAboutToThrow || now < grenades.FleeingUntil && WantsToWalk)
            return true;

        foreach (var flight in match.Grenades.Flying)
        {
            if (flight.Kind != Grenade.Type.Bomb || KnownDanger(flight) is not { } danger)
                continue;

            if (Vector3.Distance(danger, Position) > Grenades.RadiusOf(flight.Name))
                continue;

            Crouch(false);
            var destinations = Enumerable.Range(0, 6).Select(_ => Ground.RandomPointNear(Position, 10, Random));
            walker.GoTo(destinations.MaxBy(point => Vector3.DistanceSquared(point, danger)));
            grenades.FleeingUntil = now + flight.Fuse;
            return true;
        }

        return false;
    }

    /// <summary>
    /// Where the bot thinks that a grenade will explode. Null if it hasn't noticed the grenade. The higher its skill,
    /// the sooner a bot notices an enemy's grenade. It knows the target of its own, and of those of its team, because
    /// the thrower shouts.
    /// </summary>
    Vector3? KnownDanger(Grenades.Flight flight)
    {
        const float timeAfterShout = 2;
        if (flight.Thrower == fighter)
            return flight.ExpectedEnd;

        var isFromEnemy = fighter.IsEnemy(flight.Thrower);
        var noticedAt = isFromEnemy ? float.Lerp(0.5f, 1.3f, skill.Level) : timeAfterShout;
        if (flight.Fuse > noticedAt || !match.Grenades.CanHurt(flight.Thrower, fighter))
            return null;

        return isFromEnemy ? flight.Position : flight.ExpectedEnd ?? flight.Position;
    }
}
