using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Shortcuts across the large maps of survival.</summary>
sealed partial class PlayerCommands
{
    /// <summary>Moves the player to the nearest pick-up of a type, and waits until it can be used.</summary>
    IEnumerator Find(SurvivorItem.SurvivorItemType kind)
    {
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptFault("there is no match");
        var item = Ingame.Instance!.SurvivorItems.Values.Where(i => i.Owner.Active && i.Item_type == kind)
            .MinBy(i => Vector3.Distance(i.Transform.Position, player.Transform.Position))
            ?? throw new ScriptFault($"there is no {kind} on the map");
        var place = item.Transform.Position - Vector3.UnitZ * 1.4f;
        yield return Stand([place.X, place.Y, place.Z, 0, 25]);
        yield return WaitFor(() => InGameUI.instance!.Survivoe_Item_pos == item.pos, "it does not offer itself");
    }

    /// <summary>
    /// Moves the player to the door of the nearest free vehicle and waits until it can be entered. Prefers one with
    /// nothing else around it.
    /// </summary>
    /// <param name="name">The name of its template, or "Car" for any.</param>
    IEnumerator FindCar(string name)
    {
        const float room = 7;
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptFault("there is no match");
        List<Transform> others = [.. PoolingManager.Character
            .GetList()
            .Where(c => c != player)
            .Select(c => c.Transform), .. Ingame.Instance!.Survivor_Item_Spawn_Position];
        var car = PoolingManager.SurvivorCar
            .GetList()
            .Where(c => c is { MyCharacter: null, MyInfo.isLive: true } && (name == "Car" || name == c.name))
            .MinBy(c => (others.Exists(o => Vector3.Distance(o.Position, c.Transform.Position) < room),
                Vector3.Distance(c.Transform.Position, player.Transform.Position)))
            ?? throw new ScriptFault($"there is no {name} on the map");
        var place = car.WayOut;
        yield return Stand([place.X, place.Y, place.Z, car.Transform.Euler.Y + 60, 15]);
        yield return WaitFor(() => InGameUI.instance!.isCarRide_ready, "it offers no ride");
    }

    /// <summary>Drives straight ahead for this many metres, or backwards if negative, and then stops.</summary>
    IEnumerator Roll(float metres)
    {
        var car = Character.MyPlayer.OrNull()?.Vehicle ?? throw new ScriptFault("the player isn't driving");
        var start = car.Transform.Position;
        var pedal = metres > 0 ? "Forward" : "Back";
        yield return Keep(pedal, isDown: true);
        yield return WaitFor(() => Vector3.Dot(car.Transform.Position - start, car.Transform.Forward) / metres >= 1,
            "it does not get that far");
        yield return Keep(pedal, isDown: false);
        yield return Keep("Jump", isDown: true);
        yield return WaitFor(() => car.getShowSpeed() < 1, "it does not stop");
        yield return Keep("Jump", isDown: false);
    }
}
