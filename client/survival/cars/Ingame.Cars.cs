using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

public partial class Ingame
{
    /// <summary>
    /// Puts a vehicle on its spawn point, unless it already exists. The point is raised for the vehicle and stays
    /// there.
    /// </summary>
    public void CreateSurvivorCar(SurvivorCarInfo record)
    {
        const int lastPoint = 44;
        if (record.pos < VehicleRules.FirstId || Survivor_Car_Spawn_Position.Length == 0
            || SurvivorCar.Find(record.pos) != null)
            return;

        var spawn = Survivor_Car_Spawn_Position[Math.Min(record.pos - VehicleRules.FirstId,
            Math.Min(lastPoint, Survivor_Car_Spawn_Position.Length - 1))];
        var lift = CSVManager.instance.GetFloatItem(CSVManager.CSVList.Car, "tran_id",
            record.id.ToString(CultureInfo.InvariantCulture), "heigh_plus");
        if (float.IsFinite(lift))
            spawn.Position += Vector3.UnitY * lift;

        SurvivorCar.CreateSurvivorCar(record, spawn);
    }
}
