using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Throwing grenades and running from them. In the event mode bots have nothing else.
public sealed partial class Bot
{
    /// <summary>In metres.</summary>
    const float NearestThrow = 8, FarthestThrow = 28;

    /// <summary>Seconds from drawing a grenade to throwing it, and from then until the gun is back in hand.</summary>
    const float WindUp = 0.6f, FollowThrough = 0.7f;

    /// <summary>The throwing angles that a bot tries, in degrees above horizontal.</summary>
    static readonly float[] Lobs = [-12, -4, 4, 12, 22, 36];

    /// <summary>The bot's grenades, and the throw that it is making.</summary>
    sealed class Throwing
    {
        /// <summary>The bot starts each life with one grenade that kills and one that doesn't.</summary>
        public bool HasFrag = true, HasOther = true;

        /// <summary>Set from drawing a grenade until the gun is back in hand.</summary>
        public Vector3? Target;

        /// <summary>The grenade until it is thrown, and where the hand was when the throw was planned.</summary>
        public (string Name, Vector3 Velocity)? Drawn;
        public Vector3 Hand;
        public float NextThrow, NextStep;

        /// <summary>The bot runs from a grenade until then.</summary>
        public float FleesUntil;
    }

    Throwing grenades = new();

    bool IsEvent => match.Mode == EGameModeType.MODETYPE_EVENT;

    bool CarriesGrenades => match.Mode is not (EGameModeType.MODETYPE_SURVIVOR or EGameModeType.MODETYPE_SNIPER);

    Vector3 Hand => Place + new Vector3(0, 1.6f, 0);

    void TryThrow(Vector3 target, string? wanted = null)
    {
        var distance = Vector3.Distance(Place, target);
        if (!CarriesGrenades || grenades.Target is not null || now < grenades.NextThrow || distance > FarthestThrow
            || distance < NearestThrow && !IsEvent)
            return;

        var name = IsEvent
            ? GrenadeRules.EventGrenades[Chance.Next(4) == 0 ? Chance.Next(1, 4) : 0]
            : wanted ?? (grenades.HasFrag ? GrenadeRules.Frag : GrenadeRules.Flash);
        if (!IsEvent && !(name == GrenadeRules.Frag ? grenades.HasFrag : grenades.HasOther))
            return;

        // Smoke should end up halfway between the bot and the enemy.
        target = name == GrenadeRules.Smoke
            ? Vector3.Lerp(Place, target, 0.5f)
            : target + new Vector3(Between(-1, 1), 0, Between(-1, 1)) * skill.Scatter;
        grenades.NextThrow = now + 1;
        if (FindThrow(name, target) is not { } velocity)
            return;

        grenades.HasFrag = grenades.HasFrag && name != GrenadeRules.Frag;
        grenades.HasOther = grenades.HasOther && name == GrenadeRules.Frag;
        (grenades.Target, grenades.Drawn, grenades.NextStep, grenades.NextThrow) = (target, (name, velocity),
            now + WindUp, now + (IsEvent ? Between(2, 3.5f) : Between(8, 15)));
        match.ShowThrow(body, PlayerAnimator.AnimationType.Fire);
    }

    /// <summary>
    /// The throw that lands closest to the target. Null if none lands near it, or only too close to the bot.
    /// </summary>
    Vector3? FindThrow(string name, Vector3 target)
    {
        const float nearEnough = 5;
        var (best, least) = ((Vector3?)null, nearEnough);
        foreach (var lob in Lobs)
        {
            var velocity = Vector3.Transform(Vector3.UnitZ,
                Angles.ToRotation(new Vector3(-lob, YawTo(target - Place), 0))) * StatusSystem.GrenadeThrowPower;
            var end = match.Grenades.PredictExplosion(body, name, Hand, velocity);
            if (Vector3.Distance(end, target) is var miss && miss < least
                && (name == GrenadeRules.Smoke || Vector3.Distance(end, Place) > Grenades.RadiusOf(name)))
            {
                best = velocity;
                least = miss;
            }
        }

        // Stand still for the throw. From another place, the grenade might bounce back off a wall.
        if (best is not null)
            walker.Stop();

        grenades.Hand = Hand;
        return best;
    }

    bool GoesOnThrowing()
    {
        if (grenades.Target is null || now < grenades.NextStep)
            return grenades.Target is not null;

        if (grenades.Drawn is var (name, velocity))
        {
            match.ShowThrow(body, PlayerAnimator.AnimationType.Fire2);
            match.Grenades.Throw(body, name, grenades.Hand, velocity);
            (grenades.Drawn, grenades.NextStep) = (null, now + FollowThrough);
            return true;
        }

        grenades.Target = null;
        match.Press(body, KeyEvent.Weapon1);
        return false;
    }

    /// <summary>
    /// The higher its skill, the sooner a bot notices an enemy's grenade. It knows where its own will explode.
    /// </summary>
    bool FleesGrenade()
    {
        if (grenades.Drawn is not null && grenades.Target is not null || now < grenades.FleesUntil && WantsToWalk)
            return true;

        foreach (var flight in match.Grenades.Flying)
        {
            var seen = flight.Thrower == body ? flight.End
                : body.IsEnemy(flight.Thrower) && flight.Fuse <= float.Lerp(0.5f, 1.3f, skill.Level) ? flight.Place
                : null;
            if (flight.Kind != Grenade.Type.Bomb || seen is not { } danger
                || Vector3.Distance(danger, Place) > Grenades.RadiusOf(flight.Name))
                continue;

            Crouch(false);
            walker.GoTo(Enumerable.Range(0, 6)
                .Select(_ => Ground.Near(Place, 10, Chance))
                .MaxBy(p => Vector3.DistanceSquared(p, danger)));
            grenades.FleesUntil = now + flight.Fuse;
            return true;
        }

        return false;
    }
}
