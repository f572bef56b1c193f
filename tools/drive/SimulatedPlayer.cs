using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Plays like a person. It has the keys and the view of the real client. It reacts late, aims unsteadily at where the
/// enemy was a moment ago, and uses neither cover nor grenades.
/// </summary>
/// <param name="press">Presses or releases a key.</param>
/// <param name="hides">In a survival match, stays out of sight and shoots only at attackers.</param>
sealed partial class SimulatedPlayer(Action<KeyEvent, bool> press, SkillLevel skill, bool hides = false)
{
    /// <summary>Fires once the aim is within this angle of the target, in degrees.</summary>
    const float FireAngle = 4;

    /// <summary>With fewer rounds per minute than this, a shot has to hit, so the player takes time to aim.</summary>
    const int SlowRate = 150;

    /// <summary>Notices enemies up to this angle on each side of the view direction, in degrees.</summary>
    const float HalfFieldOfView = 40;

    /// <summary>Notices enemies up to this distance, in metres.</summary>
    const float SightRange = 45;

    /// <summary>Maps that were already loaded, because loading takes a while.</summary>
    static readonly Dictionary<eSceneType, Arena> Arenas = [];

    readonly Arena arena = ReadArena(LoadSceneManager.instance.currentScene);
    readonly Random random = new();
    readonly HashSet<KeyEvent> heldKeys = [];
    List<Vector3> path = [];
    Character? enemy;
    Vector3 aimPoint;
    Vector2 aimOffset;
    KeyEvent? strafeKey;
    double reactionTime;
    double nextAimOffsetTime;
    double nextPathTime;

    /// <summary>The hit points in the last frame.</summary>
    float lastHealth;

    /// <summary>Plays one frame.</summary>
    public void Act()
    {
        if (Character.MyPlayer.OrNull() is not { Status.IsAlive: true, _PlayerCamera: { } view } player
            || !InGameSend.ReadyToSend)
        {
            enemy = null;
            nextPathTime = 0;
            ReleaseKeys();
            return;
        }

        if (Util.IsSurvivorMode() && (Drink(player) || TakeGun(player)))
            return;

        ChooseEnemy(player, view.Transform);
        if (enemy is not null && Clock.Now >= reactionTime)
            Shoot(view);
        else
            Walk(player, view);
    }

    public void ReleaseKeys() => HoldOnly();

    static Arena ReadArena(eSceneType scene)
    {
        if (!Arenas.TryGetValue(scene, out var arena))
            Arenas[scene] = arena = new Arena(MapFile.OfScene(scene.ToString()));

        return arena;
    }

    /// <summary>Presses these keys and releases all others.</summary>
    void HoldOnly(params KeyEvent?[] keys)
    {
        foreach (var key in heldKeys.Where(k => !keys.Contains(k)).ToList())
        {
            heldKeys.Remove(key);
            press(key, false);
        }

        foreach (var key in keys.OfType<KeyEvent>().Where(heldKeys.Add))
            press(key, true);
    }

    static Vector3 ChestOf(Character other) => other.Head.Position - Vector3.UnitY * 0.35f;

    /// <summary>The pitch and yaw by which the view must turn to reach a point, in degrees.</summary>
    static Vector2 AngleTo(Transform eye, Vector3 point)
    {
        var goal = Angles.FromRotation(Angles.RotationTowards(point - eye.Position, Vector3.UnitY));
        return new Vector2(Angles.Difference(eye.Euler.X, goal.X), Angles.Difference(eye.Euler.Y, goal.Y));
    }

    /// <summary>Chooses the nearest visible enemy. After a hit, the player also looks behind.</summary>
    void ChooseEnemy(Character player, Transform eye)
    {
        var isHit = player.Status.Current.HP < lastHealth;
        lastHealth = player.Status.Current.HP;
        bool CanSee(Character other) => other.Status.IsAlive
            && Vector3.Distance(eye.Position, ChestOf(other)) < SightRange
            && arena.Solids!.IsClear(eye.Position, ChestOf(other));

        if (enemy != null && CanSee(enemy))
            return;

        var avoidsFight = !IsArmed(player) || (hides && !isHit);
        if (Util.IsSurvivorMode() && avoidsFight)
        {
            enemy = null;
            return;
        }

        enemy = PlayerCommands.Enemies(PoolingManager.Character.GetList())
            .Where(c => (isHit || MathF.Abs(AngleTo(eye, ChestOf(c)).Y) < HalfFieldOfView) && CanSee(c))
            .MinBy(c => Vector3.Distance(eye.Position, ChestOf(c)));
        if (enemy is null)
            return;

        reactionTime = Clock.Now + float.Lerp(skill.MinReaction, skill.MaxReaction, random.NextSingle());
        aimPoint = ChestOf(enemy);
    }

    void Shoot(PlayerCamera view)
    {
        const double steadyTime = 0.4, burstTime = 0.6, burstInterval = 0.8;
        if (Clock.Now >= nextAimOffsetTime)
        {
            aimOffset = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2 * skill.AimError;
            nextAimOffsetTime = Clock.Now + steadyTime;
            // Left, right, stand still, or go on as before.
            strafeKey = random.Next(6) switch
            {
                0 => KeyEvent.Left,
                1 => KeyEvent.Right,
                2 or 3 => null,
                _ => strafeKey,
            };
        }

        aimPoint = Vector3.Lerp(aimPoint, ChestOf(enemy!), MathF.Min(1, Clock.Delta / skill.AimDelay));
        var angle = AngleTo(view.Transform, aimPoint) + aimOffset;
        Turn(view, angle);
        nextPathTime = 0;
        // An empty gun reloads with the next shot.
        var isBurst = Clock.Now % burstInterval < burstTime;
        var isSlowGun = Character.MyPlayer?.Inven?.CurrentWeapon is Gun { _Data.RoundsPerMinute: < SlowRate };
        var fireAngle = isSlowGun ? skill.AimError : FireAngle;
        HoldOnly(strafeKey, isBurst && angle.Length() < fireAngle ? KeyEvent.Fire : null);
    }

    /// <summary>Walks towards the fighting.</summary>
    void Walk(Character player, PlayerCamera view)
    {
        const double pathTime = 6;
        const float reachedDistance = 1.2f;
        var feet = player.Transform.Position;
        if (Clock.Now >= nextPathTime || path.Count == 0)
        {
            path = arena.Ground!.FindPartialPath(feet, ChooseGoal(player));
            nextPathTime = Clock.Now + pathTime;
        }

        // Drop the points up to the last one that the player has reached.
        path.RemoveRange(0, 1 + path.FindLastIndex(p => Vector3.Distance(p, feet) < reachedDistance));
        if (path.Count == 0)
        {
            HoldOnly(hides ? KeyEvent.Sit : null);
            return;
        }

        var angle = AngleTo(view.Transform, path[0] with { Y = view.Transform.Position.Y });
        Turn(view, angle);
        var isHalfEmpty = player.Inven?.CurrentWeapon is { } gun && gun.CurrentMagazine < gun._Data.Magazine / 2;
        HoldOnly(
            MathF.Abs(angle.Y) < HalfFieldOfView ? KeyEvent.Forward : null,
            isHalfEmpty && enemy is null ? KeyEvent.Reload : null);
    }

    Vector3 ChooseGoal(Character player)
    {
        if (Util.IsSurvivorMode() && ChooseSurvivalGoal(player) is { } goal)
            return goal;

        var enemies = PlayerCommands.Enemies(PoolingManager.Character.GetList()).ToList();
        if (enemies.Count == 0)
            return arena.Ground!.RandomPoint(random);

        const float radius = 10;
        var target = enemies[random.Next(enemies.Count)];
        return arena.Ground!.RandomPointNear(target.Transform.Position, radius, random);
    }

    /// <summary>Turns the view a part of the way towards a target.</summary>
    /// <param name="angle">The angle between the view and the target.</param>
    void Turn(PlayerCamera view, Vector2 angle)
    {
        var step = angle * MathF.Min(1, skill.TurnRate * Clock.Delta);
        view.RotateValue(Angles.Wrap(view.Transform.Euler.X + step.X), view.Transform.Euler.Y + step.Y);
    }
}
