using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The shape used for collisions. Sizes are in the space of the object and are scaled with it.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger doesn't block anything; it only reports what enters and leaves.</summary>
    public bool IsTrigger;

    [Stored] Vector3 centre;

    /// <summary>Its index in the list of active colliders.</summary>
    internal int Slot = -1;

    /// <summary>Counts how often it was moved or changed.</summary>
    internal int ChangeCount;

    /// <summary>What bodies collide with if this collider doesn't belong to a body itself.</summary>
    internal Fixture? Fixture;

    public Vector3 Centre
    {
        get => centre;
        set => Change(ref centre, value);
    }

    /// <summary>The body that the collider belongs to: the nearest one on or above its object.</summary>
    public Body? Body { get; internal set; }

    /// <summary>The minimum and maximum corner of its bounding box in the world.</summary>
    public (Vector3 Low, Vector3 High) Bounds =>
        Slot < 0 ? (Transform.Position, Transform.Position) : Colliders.BoundsOf(this);

    /// <summary>Whether it can move, so that triggers must react to it.</summary>
    internal bool IsMover => this is CharacterBody || Body != null;

    internal abstract Solid ToSolid();

    private protected void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;

        field = value;
        if (Slot >= 0)
            Colliders.MarkMoved(Transform);
    }

    protected internal override void WhenEnabled()
    {
        Body = Owner.GetAbove<Body>();
        Colliders.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        Colliders.Remove(this);
        Physics.RemoveIgnored(this);
    }
}
