namespace Ironveil.Client;

/// <summary>A collider of a vehicle.</summary>
[Later]
public class CarCollider : Component
{
    public enum CarColliderType
    {
        non = 0,
        Trigger = 1,
        Trigger_AnotherPlayerKill = 2,
        Collider_CarBase = 3,
        Collider_Plyer = 4,
    }

    public SurvivorCar MyCar = null!;
    public CarColliderType ColliderType;
}
