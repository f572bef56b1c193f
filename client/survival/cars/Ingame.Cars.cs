using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

// The vehicles of a survival match.
public partial class Ingame
{
    /// <summary>
    /// Puts a vehicle on its spawn point, unless it already exists. The point is raised for the vehicle and stays
    /// there.
    /// </summary>
    /// <param name="record">
    /// Its pos is the vehicle's id, which also determines the spawn point. Its id is the kind of vehicle.
    /// </param>
    public void CreateSurvivorCar(SurvivorCarInfo record)
    {
        // Survival maps have 45 spawn points for vehicles.
        const int lastPoint = 44;
        if (record.pos < VehicleRules.FirstId || SurvivorCar.Find(record.pos) != null)
            return;

        var spawnPoints = Survivor_Car_Spawn_Position;
        if (spawnPoints.Length == 0)
            return;

        var index = Math.Min(record.pos - VehicleRules.FirstId, Math.Min(lastPoint, spawnPoints.Length - 1));
        var spawnPoint = spawnPoints[index];
        var id = record.id.ToString(CultureInfo.InvariantCulture);
        var height = CSVManager.instance.GetFloatItem(CSVManager.CSVList.Car, "tran_id", id, "heigh_plus");
        if (float.IsFinite(height))
            spawnPoint.Position += Vector3.UnitY * height;

        SurvivorCar.CreateSurvivorCar(record, spawnPoint);
    }
}
