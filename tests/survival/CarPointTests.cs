using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The server may place any type of car at any car point of a map.</summary>
public abstract class CarPointTests(MAP_INDEX map) : SurvivalFixture(map)
{
    public class Desert() : CarPointTests(MAP_INDEX.MAP_SURVIVAL_DESERT);

    public class Range() : CarPointTests(MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS);

    public class Port() : CarPointTests(MAP_INDEX.MAP_SURVIVAL_SHANGHA);

    public class Island() : CarPointTests(MAP_INDEX.MAP_SURVIVAL_ISLAND);

    [Fact]
    public void Every_vehicle_stays_at_every_spawn_point_and_its_driver_can_leave()
    {
        const int firstCar = VehicleRules.FirstId;

        // How far the middle of a car is above the road.
        const float originHeight = 1.3f;
        var points = Match.Survivor_Car_Spawn_Position;
        var positions = Array.ConvertAll(points, p => p.Position);

        // The players are out of the way.
        Own.SetPosition(Vector3.UnitY * 1000);
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, Vector3.UnitY * 900, 0f, 0f, 0f, 0f);
        foreach (var (kind, name) in new[] { (1, "Buggy"), (2, "Pickup"), (3, "Van") })
        {
            // This message also creates the cars, one at each point.
            SendInitialState(radius: 100,
                [.. points.Select((_, i) => CarRecord(firstCar + i, kind, name, hp: 100, oil: 100))]);
            Host.Run(2.5);
            var faults = new List<string>();
            foreach (var (i, position) in positions.Index())
            {
                var car = SurvivorCar.Find(firstCar + i)!;
                var parked = position + Vector3.UnitY * originHeight;
                var hasStayed = Vector3.Distance(car.Transform.Position, parked) <= 1 && car.getShowSpeed() <= 1;
                var canLeave = car.isCanRideOff && car.FindExit() is not null;
                if (!hasStayed || !canLeave)
                {
                    faults.Add($"{name} of {position} is at {car.Transform.Position} with speed {car.getShowSpeed()}; "
                        + $"can be left: {car.isCanRideOff}, exit: {car.FindExit()}");
                }

                // Creating a car raised its spawn point by the height of its kind.
                car.Remove();
                points[i].Position = position;
            }

            Assert.True(faults.Count == 0, string.Join('\n', faults));
        }
    }
}
