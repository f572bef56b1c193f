using System.Numerics;

namespace Ironveil.Client;

/// <summary>A vehicle of the survival mode.</summary>
[Later]
public class SurvivorCar : SimpleCarController
{
    [NotStored] public SurvivorCarInfo MyInfo = new();

    /// <summary>Who drives.</summary>
    [NotStored] public Character? MyCharacter;

    public void BrakerCar()
    {
    }

    public Vector3 GetVelocity() => default;

    public void IsCaptineRoomCheck(bool isON)
    {
    }

    public void Set_other_Move(Transform T)
    {
    }
}
