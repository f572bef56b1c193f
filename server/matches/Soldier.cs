using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// A computer player in a match: walks from place to place, looks around, and shoots at enemies whom he sees, slowly
/// and not too well.
/// </summary>
public sealed class Soldier(Match match, Fighter body, Arena arena)
{
    /// <summary>Metres and degrees a second.</summary>
    const float Speed = 4.2f, Turn = 260;

    /// <summary>Metres above the feet.</summary>
    const float Eyes = 1.6f, Chest = 1.2f;

    /// <summary>How far he sees, how far he hears steps behind him, and how wide he looks, in metres and degrees.</summary>
    const float Sight = 45, Hearing = 7, View = 110;

    /// <summary>How near to a place he must come, in metres.</summary>
    const float Reach = 0.3f;

    /// <summary>Share of a weapon's damage that his hits have: he is company, no champion.</summary>
    const float Strength = 0.12f;

    readonly Random random = new();
    WeaponKind? weapon;
    Errand? errand;
    List<Vector3> way = [];
    int at;
    Fighter? enemy;
    float nextLook, reaction, nextShot, pause;
    int burst;
    int rounds = 10;
    (Vector3 Place, float Yaw, Vector2 Direction) told;

    public Fighter Body => body;

    /// <summary>Somebody has hit him: he turns round.</summary>
    public void Notice(Fighter attacker)
    {
        if (enemy is null && body.IsEnemy(attacker) && match.Rules.MayFight(body, attacker))
            Face(attacker);
    }

    /// <summary>What he does in a part of a second.</summary>
    public void Act(float seconds)
    {
        if (!body.IsAlive || body.Position is not { } place || arena.Ground is null)
        {
            // The next life begins without a way or an enemy.
            (enemy, way, rounds) = (null, [], weapon?.Magazine ?? 0);
            return;
        }

        if (match.Rules.IsHeld(body))
        {
            Tell(Vector2.Zero);
            return;
        }

        weapon = match.Rules.WeaponOf(body);
        if (errand?.Place != (errand = match.Rules.ErrandOf(body))?.Place)
            way = [];

        nextLook -= seconds;
        if (nextLook <= 0)
        {
            nextLook = 0.3f;
            LookAround(place);
        }

        var direction = Vector2.Zero;
        if (enemy is { Position: { } target } && errand is not { IsUrgent: true })
        {
            TurnTo(target - place, seconds);
            Shoot(place, target, seconds);
        }
        else
        {
            direction = Walk(place, seconds);
        }

        Tell(direction);
    }

    void LookAround(Vector3 place)
    {
        Fighter? nearest = null;
        var distance = Sight;
        foreach (var other in match.Fighters)
        {
            if (!other.IsAlive || !body.IsEnemy(other) || match.IsProtected(other) || other.Position is not { } there)
                continue;

            var away = Vector3.Distance(place, there);
            var angle = MathF.Abs(Angles.Difference(body.Yaw, YawTo(there - place)));
            if (away < distance && (other == enemy || away < Hearing || angle < View / 2) && match.Rules.MayFight(body, other) && Sees(place, there))
                (nearest, distance) = (other, away);
        }

        if (nearest is null)
            enemy = null;
        else if (nearest != enemy)
            Face(nearest);
    }

    void Face(Fighter other)
    {
        enemy = other;
        reaction = 0.5f + random.NextSingle() * 0.6f;
    }

    bool Sees(Vector3 place, Vector3 other)
    {
        var (eyes, chest) = (place + new Vector3(0, Eyes, 0), other + new Vector3(0, Chest, 0));
        return body.BlindUntil <= match.Loop.Now && arena.Solids!.IsClear(eyes, chest) && !match.Grenades.Hides(eyes, chest);
    }

    static float YawTo(Vector3 way) => Angles.Wrap(Angles.Degrees(MathF.Atan2(way.X, way.Z)));

    void TurnTo(Vector3 way, float seconds)
    {
        var rest = Angles.Difference(body.Yaw, YawTo(way));
        body.Yaw = Angles.Wrap(body.Yaw + Math.Clamp(rest, -Turn * seconds, Turn * seconds));
    }

    /// <summary>Goes on along his way; gives where he goes, seen from himself.</summary>
    Vector2 Walk(Vector3 place, float seconds)
    {
        if (pause > 0)
        {
            pause -= seconds;
            return Vector2.Zero;
        }

        if (at >= way.Count)
        {
            (way, at) = (arena.Ground!.FindWay(place, errand?.Place ?? arena.Ground.Any(random)), 0);
            pause = random.NextSingle() * 1.5f;
            return Vector2.Zero;
        }

        // Places ahead that can be reached straight on make the way smooth.
        while (at + 1 < way.Count && Vector3.Distance(place, way[at + 1]) < 4 && arena.Ground!.Walk(place, way[at + 1]) is not null)
            at++;

        var rest = way[at] - place with { Y = way[at].Y };
        var length = rest.Length();
        if (length < Reach)
        {
            at++;
            return new Vector2(0, 1);
        }

        TurnTo(rest, seconds);
        if (MathF.Abs(Angles.Difference(body.Yaw, YawTo(rest))) > 60)
            return Vector2.Zero;

        var step = place + rest / length * Math.Min(length, Speed * seconds);
        if (arena.Ground!.Walk(place, step) is not { } ground)
        {
            way = [];
            return Vector2.Zero;
        }

        body.Position = ground;
        return new Vector2(0, 1);
    }

    void Shoot(Vector3 place, Vector3 target, float seconds)
    {
        reaction -= seconds;
        nextShot -= seconds;
        if (weapon is null || reaction > 0 || nextShot > 0 || MathF.Abs(Angles.Difference(body.Yaw, YawTo(target - place))) > 10)
            return;

        if (rounds == 0)
        {
            match.Reload(body);
            (rounds, nextShot, burst) = (weapon.Magazine, 3, 0);
            return;
        }

        if (burst == 0)
            burst = weapon.Rate > 300 ? random.Next(2, 6) : 1;

        burst--;
        rounds--;
        nextShot = burst > 0 ? 60f / weapon.Rate : 0.6f + random.NextSingle() * 0.9f;

        var distance = Vector3.Distance(place, target);
        var isHit = random.NextSingle() < Math.Clamp(0.45f - distance * 0.01f, 0.05f, 0.4f);
        var isHead = isHit && random.Next(12) == 0;
        match.FireAt(body, enemy!, weapon, isHit ? Damage(weapon, isHead) : null, isHead);
    }

    static int Damage(WeaponKind weapon, bool isHead) => Math.Max(1, (int)(Math.Min(weapon.Damage, 130) * Strength * (isHead ? 1.6f : 1)));

    /// <summary>Whoever stands still says nothing.</summary>
    void Tell(Vector2 direction)
    {
        var now = (body.Position!.Value, body.Yaw, direction);
        if (now == told)
            return;

        told = now;
        match.TellMove(body, direction, Pitch());
    }

    /// <summary>How far he looks down at his enemy; angles above 180 look up.</summary>
    float Pitch()
    {
        if (enemy?.Position is not { } target)
            return 0;

        var way = target - body.Position!.Value;
        return Angles.Wrap(-Angles.Degrees(MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length())));
    }
}
