using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Shortcuts across the large maps of survival.</summary>
sealed partial class PlayerCommands
{
    /// <summary>Moves the player to the nearest pick-up of a type, and waits until it can be used.</summary>
    IEnumerator FindItem(SurvivorItem.SurvivorItemType type)
    {
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptException("there is no match");
        var item = Ingame.Instance!.SurvivorItems.Values.Where(i => i.Owner.Active && i.Item_type == type)
            .MinBy(i => Vector3.Distance(i.Transform.Position, player.Transform.Position))
            ?? throw new ScriptException($"there is no {type} on the map");
        const float distance = 1.4f, yaw = 0, pitch = 25;
        var position = item.Transform.Position - Vector3.UnitZ * distance;
        yield return Stand([position.X, position.Y, position.Z, yaw, pitch]);
        yield return WaitFor(() => InGameUI.instance!.Survivoe_Item_pos == item.pos, "the item cannot be picked up");
    }

    /// <summary>
    /// Moves the player to the door of the nearest free vehicle and waits until it can be entered. Prefers one with
    /// nothing else around it.
    /// </summary>
    /// <param name="name">The name of its template, or "Car" for any.</param>
    IEnumerator FindCar(string name)
    {
        const float freeRadius = 7;
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptException("there is no match");
        var others = PoolingManager.Character.GetList().Where(c => c != player).Select(c => c.Transform);
        var obstacles = others.Concat(Ingame.Instance!.Survivor_Item_Spawn_Position).ToList();
        bool IsFree(Transform car) =>
            !obstacles.Exists(o => Vector3.Distance(o.Position, car.Position) < freeRadius);

        var car = PoolingManager.SurvivorCar
            .GetList()
            .Where(c => c is { MyCharacter: null, MyInfo.isLive: true } && (name == "Car" || name == c.name))
            .OrderByDescending(c => IsFree(c.Transform))
            .ThenBy(c => Vector3.Distance(c.Transform.Position, player.Transform.Position))
            .FirstOrDefault()
            ?? throw new ScriptException($"there is no {name} on the map");
        const float angleToCar = 60, pitch = 15;
        var position = car.ExitPosition;
        yield return Stand([position.X, position.Y, position.Z, car.Transform.Euler.Y + angleToCar, pitch]);
        yield return WaitFor(() => InGameUI.instance!.isCarRide_ready, "the vehicle cannot be entered");
    }

    /// <summary>Drives straight ahead for this many metres, or backwards if negative, and then stops.</summary>
    IEnumerator Roll(float metres)
    {
        var car = Character.MyPlayer.OrNull()?.Vehicle ?? throw new ScriptException("the player isn't driving");
        var start = car.Transform.Position;
        float Driven() => Vector3.Dot(car.Transform.Position - start, car.Transform.Forward);
        const string handbrake = "Jump";
        var pedal = metres > 0 ? "Forward" : "Back";
        yield return SetKeyAndWait(pedal, isDown: true);
        yield return WaitFor(() => Driven() / metres >= 1, "the vehicle does not get that far");
        yield return SetKeyAndWait(pedal, isDown: false);
        yield return SetKeyAndWait(handbrake, isDown: true);
        yield return WaitFor(() => car.getShowSpeed() < 1, "the vehicle does not stop");
        yield return SetKeyAndWait(handbrake, isDown: false);
    }
}
