namespace Ironveil.Client;

/// <summary>
/// A collider of a vehicle. One trigger lets players get in, and others hit players. Solid colliders only detect
/// shots.
/// </summary>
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

    /// <summary>
    /// The local player's colliders inside the boarding trigger. The player has left only when all of them are
    /// outside, and not when just an arm swings out.
    /// </summary>
    readonly HashSet<Collider> inside = [];

    protected override void WhenTriggerEntered(Collider other)
    {
        if (ColliderType == CarColliderType.Trigger_AnotherPlayerKill)
            MyCar.KickPlayer(other);
        else
            WhileTriggered(other);
    }

    protected override void WhileTriggered(Collider other)
    {
        var isFree = MyCar is { MyCharacter: null, MyInfo.isLive: true };
        if (ColliderType != CarColliderType.Trigger || !isFree)
            return;

        var canRide = Character.Of(other) is { IsMine: true, isRideCar: false, Status.IsAlive: true };
        if (!canRide)
            return;

        inside.Add(other);
        MyCar.OpenRideButton(true);
    }

    protected override void WhenTriggerLeft(Collider other)
    {
        if (inside.Remove(other) && inside.Count == 0)
            MyCar.OpenRideButton(false);
    }
}
