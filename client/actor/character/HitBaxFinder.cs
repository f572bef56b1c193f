using System.Numerics;

namespace Ironveil.Client;

/// <summary>Tracks the colliders inside its trigger, and which of them is nearest to the local player.</summary>
[Unused]
public class HitBaxFinder : Component
{
    /// <summary>In the order in which they entered.</summary>
    [NotStored] public readonly List<Collider> HitBoxList = [];

    /// <summary>The nearest collider. Null after it has left, until the next physics step finds another one.</summary>
    [NotStored] public Collider? realHit;

    /// <summary>The same as <see cref="realHit"/>, which is always one of the list.</summary>
    public Collider? RealHitCollider() => HitBoxList.Find(c => c == realHit);

    protected override void WhileTriggered(Collider other)
    {
        if (!HitBoxList.Contains(other))
            HitBoxList.Add(other);

        if (Character.MyPlayer.OrNull() is { } player)
            realHit = HitBoxList.MinBy(c => Vector3.DistanceSquared(c.Transform.Position, player.Transform.Position));
        else
            realHit ??= other;
    }

    protected override void WhenTriggerLeft(Collider other)
    {
        if (realHit == other)
            realHit = null;

        HitBoxList.Remove(other);
    }
}
