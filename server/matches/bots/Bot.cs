using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// A bot in a match. In each tick it does the first of these that applies: run from a grenade, stay in cover, hide
/// from a threat, work on a mission whose place it has reached, fight a visible enemy, walk to the mission, search for
/// enemies. With an urgent mission, it neither takes cover nor fights.
/// </summary>
public sealed partial class Bot(Match match, Fighter fighter, Arena arena)
{
    /// <summary>Speeds in metres per second, a little slower than a player with a rifle.</summary>
    const float RunSpeed = 5.4f, FightSpeed = 3.4f, CrouchSpeed = 2;

    readonly PathWalker walker = new(fighter, arena.Ground!, match.Rules.Obstacles);

    /// <summary>The seconds since the bot entered the match. All its other times use this clock.</summary>
    float now;

    /// <summary>The life to which the bot's current plans belong.</summary>
    Life? life;

    /// <summary>Chosen for each life, because players may join or leave the match.</summary>
    Skill skill;

    /// <summary>The last movement that the clients were told.</summary>
    (Vector3 Position, float Yaw, Vector2 Direction, float Pitch) lastSent;

    public Fighter Fighter => fighter;

    public Skill Skill => skill;

    public bool WantsToWalk => walker.Goal is not null;

    Vector3 Position => fighter.Position!.Value;

    Random Random => match.Random;

    WalkGrid Ground => arena.Ground!;

    /// <summary>Runs one tick of this many seconds.</summary>
    public void Act(float seconds)
    {
        now += seconds;
        if (!fighter.IsAlive || fighter.Position is null)
            return;

        if (life != fighter.Life)
            BeginLife();

        if (match.Rules.IsStunned(fighter) || match.Rules.IsPaused)
        {
            walker.Stop();
            SendMovement(Vector3.Zero, 0);
            return;
        }

        SetWeapon(match.Rules.WeaponOf(fighter));
        route.BotTask = match.Rules.TaskOf(fighter) ?? ChooseMissionTask();
        LookAround();
        Decide(seconds);

        var target = (senses.Enemy ?? senses.Threat)?.Position;
        var uprightSpeed = target is null || IsHurrying ? RunSpeed : FightSpeed;
        var speed = fighter.IsCrouched ? CrouchSpeed : uprightSpeed;
        var direction = walker.Advance(speed * seconds);
        var sideStep = KeepDistance(seconds);
        var lookTarget = grenades.Target ?? target ?? (direction == Vector3.Zero ? senses.LookTarget : null);
        TurnTo(lookTarget is null ? direction : lookTarget.Value - Position, seconds);
        UseWeapon();
        var movement = direction == Vector3.Zero ? sideStep : direction * speed;
        SendMovement(movement / RunSpeed, target is null ? 0 : PitchTo(target.Value - Position));
    }

    /// <summary>
    /// Steps away from players who are too close. Otherwise, bots with the same path or post would be inside each
    /// other. Returns the velocity.
    /// </summary>
    Vector3 KeepDistance(float seconds)
    {
        const float minDistance = 0.9f;
        // A bot that plants or defuses a bomb stays where it is. The others make room.
        if (route.WorkTime > 0)
            return Vector3.Zero;

        var away = Vector3.Zero;
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other is not { IsAlive: true, Position: { } position })
                continue;

            var difference = Position - position;
            if (difference.LengthSquared() > minDistance * minDistance)
                continue;

            difference.Y = 0;
            // From exactly the same position, the two step to opposite sides.
            away += difference == Vector3.Zero
                ? Vector3.UnitX * fighter.Id.CompareTo(other.Id)
                : Vector3.Normalize(difference);
        }

        if (away == Vector3.Zero)
            return away;

        var velocity = Vector3.Normalize(away) * (fighter.IsCrouched ? CrouchSpeed : FightSpeed);
        return walker.StepAside(velocity * seconds) ? velocity : Vector3.Zero;
    }

    /// <summary>A vehicle pushes the bot as far as the ground allows. Returns the new position.</summary>
    public Vector3 Push(Vector3 to)
    {
        walker.Stop();
        if (Ground.Walk(Position, to) is { } end && Ground.HasPointAt(end))
            fighter.Position = end;

        match.SendMovement(fighter, default, 0);
        return Position;
    }

    bool IsHurrying =>
        now < grenades.FleeingUntil || now < fight.HidingUntil || route.BotTask is { IsUrgent: true } || HasKnife;

    void BeginLife()
    {
        life = fighter.Life;
        skill = match.Rules.SkillOf(fighter);
        walker.Stop();
        // These objects hold everything that belongs to one life, so nothing remains from the last one.
        senses = new Senses();
        fight = new FightState();
        route = new Route
        {
            WaitingUntil = now + RandomBetween(0, 0.8f),
            RetakeTime = ChooseRetakeTime(),
        };
        grenades = new ThrowState { NextThrow = now + RandomBetween(3, 9) };
    }

    void Decide(float seconds)
    {
        var isUrgent = route.BotTask is { IsUrgent: true };
        if (FleeGrenade() || !isUrgent && WaitInCover())
        {
            route.WorkTime = 0;
            return;
        }

        // A threat is a nearby player that the bot doesn't fight yet. LookAround only sets it without an enemy.
        if (senses.Threat is not null && !isUrgent && now >= fight.NextHiding)
        {
            TakeCover(senses.Threat.Position!.Value);
            return;
        }

        if (DoMission(seconds))
            return;

        if (senses.Enemy is not null && !isUrgent)
            Fight();
        else if (route.BotTask is { } task && !HuntsLastAttacker)
            FollowTask(task);
        else
            Search();
    }

    /// <summary>Walks to a noise, towards an enemy, or to a place with a good view.</summary>
    void Search()
    {
        Crouch(isCrouched: false);
        if (senses.Clue is { } heard)
        {
            senses.Clue = null;
            route.Goal = heard;
            walker.GoTo(heard);
        }

        if (WantsToWalk || now < route.WaitingUntil)
            return;

        if (route.Goal is not null && Vector3.Distance(Position, route.Goal.Value) < 3)
        {
            route.Goal = null;
            route.WaitingUntil = now + RandomBetween(0.3f, 1.5f);
            return;
        }

        var enemies = match.Players
            .Where(f => f is { IsAlive: true, Position: not null } && fighter.IsEnemy(f))
            .ToList();
        // A high point usually has a good view.
        route.Goal = Random.Next(10) switch
        {
            < 6 when enemies.Count > 0 => PointNear(enemies[Random.Next(enemies.Count)]),
            < 8 => Enumerable.Range(0, 12).Select(_ => Ground.RandomPoint(Random)).MaxBy(p => p.Y),
            _ => Ground.RandomPoint(Random),
        };
        walker.GoTo(route.Goal.Value);
    }

    Vector3 PointNear(Fighter enemy) => Ground.RandomPointNear(enemy.Position!.Value, 10, Random);

    void Crouch(bool isCrouched)
    {
        if (fighter.IsCrouched != isCrouched)
            match.Crouch(fighter, isCrouched);
    }

    float RandomBetween(float minimum, float maximum) => float.Lerp(minimum, maximum, Random.NextSingle());

    static float YawTo(Vector3 direction) => Angles.Wrap(Angles.Degrees(MathF.Atan2(direction.X, direction.Z)));

    /// <summary>The pitch in degrees. It is positive when looking down; angles above 180 look up.</summary>
    static float PitchTo(Vector3 direction) =>
        Angles.Wrap(-Angles.Degrees(MathF.Atan2(direction.Y, new Vector2(direction.X, direction.Z).Length())));

    float AngleTo(Vector3 point) => MathF.Abs(Angles.Difference(fighter.Yaw, YawTo(point - Position)));

    void TurnTo(Vector3 direction, float seconds)
    {
        if (direction.X == 0 && direction.Z == 0)
            return;

        var maxTurn = skill.TurnSpeed * seconds;
        var turn = Math.Clamp(Angles.Difference(fighter.Yaw, YawTo(direction)), -maxTurn, maxTurn);
        fighter.Yaw = Angles.Wrap(fighter.Yaw + turn);
    }

    /// <summary>
    /// Sends the movement. A bot that stands still sends nothing. The direction is relative to where the bot looks.
    /// </summary>
    void SendMovement(Vector3 direction, float pitch)
    {
        var (sin, cos) = MathF.SinCos(fighter.Yaw * MathF.PI / 180);
        var sideways = direction.X * cos - direction.Z * sin;
        var forward = direction.X * sin + direction.Z * cos;
        var movement = (Position, fighter.Yaw, new Vector2(sideways, forward), pitch);
        if (movement == lastSent)
            return;

        lastSent = movement;
        match.SendMovement(fighter, new Vector2(sideways, forward), pitch);
    }
}
