using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// A bot in a match. In each tick it does the first of these that applies: run from a grenade, stay in cover, fight a
/// visible enemy, work on the mission, search for enemies.
/// </summary>
public sealed partial class Bot(Match match, Fighter body, Arena arena)
{
    /// <summary>Speeds in metres per second, a little slower than a player with a rifle.</summary>
    const float RunPace = 5.4f, FightPace = 3.4f, CrouchPace = 2;

    readonly PathWalker walker = new(body, arena.Ground!, match.Rules.Obstacles);
    readonly Skill skill = Skill.Of(body.Player.Account);

    /// <summary>The seconds since the bot entered the match. All its other times use this clock.</summary>
    float now;
    double life;
    (Vector3 Place, float Yaw, Vector2 Direction, float Pitch) told;

    public Fighter Body => body;

    public Skill Skill => skill;

    public bool WantsToWalk => walker.Goal is not null;

    Vector3 Place => body.Position!.Value;

    Random Chance => match.Chance;

    WalkGrid Ground => arena.Ground!;

    /// <summary>Runs one tick of this many seconds.</summary>
    public void Act(float seconds)
    {
        now += seconds;
        if (!body.IsAlive || body.Position is null)
            return;

        if (life != body.LifeStart)
            BeginLife();

        if (match.Rules.IsStunned(body) || match.Rules.IsPause)
        {
            walker.Stop();
            Tell(Vector3.Zero, 0);
            return;
        }

        TakeWeapon(match.Rules.WeaponOf(body));
        route.BotTask = match.Rules.TaskOf(body) ?? MissionTask();
        LookAround();
        Decide(seconds);

        var target = (senses.Enemy ?? senses.Threat)?.Position;
        var pace = body.IsCrouched ? CrouchPace : target is null || IsHurrying ? RunPace : FightPace;
        var direction = walker.Advance(pace * seconds);
        var faced = grenades.Target ?? target ?? (direction == Vector3.Zero ? senses.LookTarget : null);
        TurnTo(faced - Place ?? direction, seconds);
        UseWeapon();
        Tell(direction * (pace / RunPace), target is { } there ? PitchTo(there - Place) : 0);
    }

    /// <summary>A vehicle pushes the bot as far as the ground allows. Returns the new position.</summary>
    public Vector3 Push(Vector3 to)
    {
        walker.Stop();
        if (Ground.Walk(Place, to) is { } end && Ground.Holds(end))
            body.Position = end;

        match.TellMove(body, default, 0);
        return Place;
    }

    bool IsHurrying =>
        now < grenades.FleesUntil || now < fight.HidesUntil || route.BotTask is { IsUrgent: true } || IsKnife;

    void BeginLife()
    {
        life = body.LifeStart;
        walker.Stop();
        // These objects hold everything that belongs to one life, so nothing remains from the last one.
        senses = new Senses();
        fight = new Fighting();
        route = new Route { RestsUntil = now + Between(0, 0.8f) };
        grenades = new Throwing { NextThrow = now + Between(3, 9) };
    }

    void Decide(float seconds)
    {
        if (FleesGrenade() || route.BotTask is not { IsUrgent: true } && StaysInCover())
        {
            route.Worked = 0;
            return;
        }

        if (senses.Threat is not null && route.BotTask is not { IsUrgent: true } && now >= fight.NextHiding)
        {
            BreakOff(senses.Threat.Position!.Value);
            return;
        }

        if (DoesMission(seconds))
            return;

        if (senses.Enemy is not null && route.BotTask is not { IsUrgent: true })
            Fight();
        else if (route.BotTask is { } task && !HuntsLastAttacker)
            Pursue(task);
        else
            Search();
    }

    /// <summary>Walks to a noise, towards an enemy, or to a place with a good view.</summary>
    void Search()
    {
        Crouch(false);
        if (senses.Clue is { } heard)
        {
            senses.Clue = null;
            route.Goal = heard;
            walker.GoTo(heard);
        }

        if (WantsToWalk || now < route.RestsUntil)
            return;

        if (route.Goal is not null && Vector3.Distance(Place, route.Goal.Value) < 3)
        {
            (route.Goal, route.RestsUntil) = (null, now + Between(0.3f, 1.5f));
            return;
        }

        var enemies = match.Players.Where(f => f is { IsAlive: true, Position: not null } && body.IsEnemy(f)).ToList();
        route.Goal = Chance.Next(10) switch
        {
            < 6 when enemies.Count > 0 => Ground.Near(enemies[Chance.Next(enemies.Count)].Position!.Value, 10, Chance),
            < 8 => Enumerable.Range(0, 12).Select(_ => Ground.Any(Chance)).MaxBy(p => p.Y),
            _ => Ground.Any(Chance),
        };
        walker.GoTo(route.Goal.Value);
    }

    void Crouch(bool isCrouched)
    {
        if (body.IsCrouched != isCrouched)
            match.Crouch(body, isCrouched);
    }

    float Between(float least, float most) => float.Lerp(least, most, Chance.NextSingle());

    static float YawTo(Vector3 way) => Angles.Wrap(Angles.Degrees(MathF.Atan2(way.X, way.Z)));

    /// <summary>The pitch in degrees. It is positive when looking down; angles above 180 look up.</summary>
    static float PitchTo(Vector3 way) =>
        Angles.Wrap(-Angles.Degrees(MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length())));

    float AngleTo(Vector3 point) => MathF.Abs(Angles.Difference(body.Yaw, YawTo(point - Place)));

    void TurnTo(Vector3 way, float seconds)
    {
        if (way.X != 0 || way.Z != 0)
            body.Yaw = Angles.Wrap(body.Yaw
                + Math.Clamp(Angles.Difference(body.Yaw, YawTo(way)), -skill.Turn * seconds, skill.Turn * seconds));
    }

    /// <summary>
    /// Sends the movement. A bot that stands still sends nothing. The direction is relative to where the bot looks.
    /// </summary>
    void Tell(Vector3 direction, float pitch)
    {
        var (sin, cos) = MathF.SinCos(body.Yaw * MathF.PI / 180);
        var state = (Place, body.Yaw, Direction: new Vector2(direction.X * cos - direction.Z * sin,
            direction.X * sin + direction.Z * cos), pitch);
        if (state == told)
            return;

        told = state;
        match.TellMove(body, state.Direction, pitch);
    }
}
