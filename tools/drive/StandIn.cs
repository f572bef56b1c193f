using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Plays like a person. It has the keys and the view of the real client. It reacts late, aims unsteadily at where the
/// enemy was a moment ago, and uses neither cover nor grenades.
/// </summary>
/// <param name="press">Presses or releases a key.</param>
/// <param name="hides">In a survival match, stays out of sight and shoots only at attackers.</param>
sealed partial class StandIn(Action<KeyEvent, bool> press, Hand hand, bool hides = false)
{
    /// <summary>
    /// Angles in degrees: how close to the target it fires, and how far to each side it notices an enemy.
    /// </summary>
    const float Trigger = 4, View = 40;

    const float Sight = 45;

    /// <summary>Maps that were already loaded, because loading takes a while.</summary>
    static readonly Dictionary<eSceneType, Arena> Arenas = [];

    readonly Arena arena = ReadArena(LoadSceneManager.instance.currentScene);
    readonly Random chance = new();
    readonly HashSet<KeyEvent> held = [];
    List<Vector3> way = [];
    Character? enemy;
    Vector3 aimedAt;
    Vector2 slip;
    KeyEvent? side;
    double actsAt, nextSlip, nextWay;
    float health;

    public void Act()
    {
        if (Character.MyPlayer.OrNull() is not { Status.IsAlive: true, _PlayerCamera: { } view } player
            || !InGameSend.ReadyToSend)
        {
            enemy = null;
            nextWay = 0;
            LetGo();
            return;
        }

        if (Util.IsSurvivorMode() && (Drink(player) || TakeGun(player)))
            return;

        LookAround(player, view.Transform);
        if (enemy is not null && Clock.Now >= actsAt)
            Shoot(view);
        else
            Walk(player, view);
    }

    public void LetGo() => Hold();

    static Arena ReadArena(eSceneType scene)
    {
        if (!Arenas.TryGetValue(scene, out var arena))
            Arenas[scene] = arena = new Arena(MapFile.OfScene(scene.ToString()));

        return arena;
    }

    void Hold(params KeyEvent?[] keys)
    {
        foreach (var key in held.Where(k => !keys.Contains(k)).ToList())
            press(key, !held.Remove(key));

        foreach (var key in keys.OfType<KeyEvent>().Where(held.Add))
            press(key, true);
    }

    static Vector3 ChestOf(Character other) => other.Head.Position - Vector3.UnitY * 0.35f;

    static Vector2 TurnTo(Transform eye, Vector3 point)
    {
        var wanted = Angles.FromRotation(Angles.Looking(point - eye.Position, Vector3.UnitY));
        return new Vector2(Angles.Difference(eye.Euler.X, wanted.X), Angles.Difference(eye.Euler.Y, wanted.Y));
    }

    /// <summary>After a hit, the newcomer also looks behind.</summary>
    void LookAround(Character player, Transform eye)
    {
        var isHit = player.Status.Current.HP < health;
        health = player.Status.Current.HP;
        bool IsSeen(Character other) => other.Status.IsAlive && Vector3.Distance(eye.Position, ChestOf(other)) < Sight
            && arena.Solids!.IsClear(eye.Position, ChestOf(other));
        if (enemy != null && IsSeen(enemy))
            return;

        if (Util.IsSurvivorMode() && (!IsArmed(player) || hides && !isHit))
        {
            enemy = null;
            return;
        }

        enemy = PlayerCommands.Enemies(PoolingManager.Character.GetList())
            .Where(c => (isHit || MathF.Abs(TurnTo(eye, ChestOf(c)).Y) < View) && IsSeen(c))
            .MinBy(c => Vector3.Distance(eye.Position, ChestOf(c)));
        if (enemy is not null)
            (actsAt, aimedAt) = (Clock.Now + float.Lerp(hand.Quickest, hand.Slowest, chance.NextSingle()),
                ChestOf(enemy));
    }

    void Shoot(PlayerCamera view)
    {
        if (Clock.Now >= nextSlip)
        {
            slip = new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * 2 * hand.Wander;
            nextSlip = Clock.Now + 0.4;
            side = chance.Next(6) switch { 0 => KeyEvent.Left, 1 => KeyEvent.Right, 2 or 3 => null, _ => side };
        }

        aimedAt = Vector3.Lerp(aimedAt, ChestOf(enemy!), MathF.Min(1, Clock.Delta / hand.Lag));
        var rest = TurnTo(view.Transform, aimedAt) + slip;
        Turn(view, rest);
        nextWay = 0;
        // Fires in bursts. An empty gun reloads with the next shot.
        Hold(side, rest.Length() < Trigger && Clock.Now % 0.8 < 0.6 ? KeyEvent.Fire : null);
    }

    /// <summary>Walks towards the fighting.</summary>
    void Walk(Character player, PlayerCamera view)
    {
        var feet = player.Transform.Position;
        if (Clock.Now >= nextWay || way.Count == 0)
        {
            way = arena.Ground!.FindPartialPath(feet, ChooseGoal(player));
            nextWay = Clock.Now + 6;
        }

        way.RemoveRange(0, 1 + way.FindLastIndex(p => Vector3.Distance(p, feet) < 1.2f));
        if (way.Count == 0)
        {
            Hold(hides ? KeyEvent.Sit : null);
            return;
        }

        var rest = TurnTo(view.Transform, way[0] with { Y = view.Transform.Position.Y });
        Turn(view, rest);
        Hold(MathF.Abs(rest.Y) < View ? KeyEvent.Forward : null, enemy is null && player.Inven?.CurrentWeapon is { } gun
            && gun.CurrentMagazine < gun._Data.Magazine / 2 ? KeyEvent.Reload : null);
    }

    Vector3 ChooseGoal(Character player)
    {
        if (Util.IsSurvivorMode() && ChooseSurvivalGoal(player) is { } wanted)
            return wanted;

        var others = PlayerCommands.Enemies(PoolingManager.Character.GetList()).ToList();
        return others.Count == 0
            ? arena.Ground!.RandomPoint(chance)
            : arena.Ground!.RandomPointNear(others[chance.Next(others.Count)].Transform.Position, 10, chance);
    }

    void Turn(PlayerCamera view, Vector2 rest)
    {
        var step = rest * MathF.Min(1, hand.TurnShare * Clock.Delta);
        view.RotateValue(Angles.Wrap(view.Transform.Euler.X + step.X), view.Transform.Euler.Y + step.Y);
    }
}
