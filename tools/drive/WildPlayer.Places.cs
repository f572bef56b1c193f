using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

// Pick-ups, vehicles, dead players and the places of missions. They are far apart, so the player is moved there.
sealed partial class WildPlayer
{
    const string DeadPlayer = "dead player";

    /// <summary>Goes to one of these places, and uses what is there.</summary>
    IEnumerator VisitPlace()
    {
        if (ListPlaces().ToArray() is not { Length: > 0 } places || Own is not { Status.IsAlive: true, Vehicle: null })
            yield break;

        var (name, place) = places[chance.Next(places.Length)];
        trail.Add($"visits {name}");
        yield return PlayerCommands.Stand([place.X, place.Y, place.Z, chance.Next(360)]);
        yield return Pause(0.2);
        if (name == DeadPlayer)
        {
            // Picks up a weapon while changing to another one.
            yield return Tap(Key.Digit1 + chance.Next(3));
            yield return Pause(chance.NextDouble() * 0.3);
            yield return Tap(Key.E);
            yield break;
        }

        Press(Key.F);
        yield return Tap(Key.G);
        // Long enough for planting a bomb, or for the reels of a box.
        yield return Pause(chance.Next(7));
    }

    static IEnumerable<(string Name, Vector3 Position)> ListPlaces()
    {
        if (!Util.IsSurvivorMode())
        {
            var missions = SceneObject.Find("Map")!.GetAllBelow<MissionItem>();
            var bodies = PoolingManager.Character.GetList()
                .Where(c => c is { HasDied: true, isObserver: false } && c != Own);
            return missions.Select(m => (m.Name, m.Transform.Position))
                .Concat(bodies.Select(body => (DeadPlayer, body.Transform.Position)));
        }

        var items = Ingame.Instance!.SurvivorItems.Values.Where(item => item.Owner.Active);
        var cars = PoolingManager.SurvivorCar.GetList().Where(car => car is { MyCharacter: null, MyInfo.isLive: true });
        return items.Select(item => (item.Item_type.ToString(), item.Transform.Position - Vector3.UnitZ))
            .Concat(cars.Select(car => (car.name, car.ExitPosition)));
    }

    /// <summary>Stops the vehicle and gets out. That isn't possible everywhere.</summary>
    IEnumerator LeaveVehicle()
    {
        for (var attempts = 0; attempts < 4 && Own is { Vehicle: not null }; attempts++)
        {
            Press(Key.Space);
            yield return Pause(1.5);
            Release(Key.Space);
            yield return Tap(Key.E);
            yield return Pause(0.7);
        }
    }
}
