namespace Ironveil.Client;

/// <summary>Knows the colliders inside its trigger, and which of them is nearest the own player.</summary>
public class HitBaxFinder : Component
{
    [NotStored] public readonly List<Collider> HitBoxList = [];
    [NotStored] public Collider? realHit;

    public Collider? RealHitCollider() => null;
}
