namespace Ironveil.Client;

/// <summary>
/// The space beside a vehicle that its driver needs to get out. Every solid object in it blocks the way, and one that
/// leaves frees it. If others remain, they block it again in the next physics step.
/// </summary>
public class CarOffChecker : Component
{
    public SurvivorCar S = null!;

    protected override void WhenTriggerEntered(Collider other) => WhileTriggered(other);

    protected override void WhileTriggered(Collider other) => S.isCanRideOff &= !IsInTheWay(other);

    /// <summary>If it was in the way, the driver can get out now.</summary>
    protected override void WhenTriggerLeft(Collider other) => S.isCanRideOff |= IsInTheWay(other);

    /// <summary>
    /// Anything solid that isn't part of the vehicle. Destroyed objects count too: they are only reported as having
    /// left.
    /// </summary>
    bool IsInTheWay(Collider other) => other == null || (!other.IsTrigger && !other.Transform.IsBelow(S.Transform));
}
