using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The shape that others run into. Sizes are in the space of the object and grow with its scale.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger stops nobody; it only tells who comes and goes.</summary>
    public bool IsTrigger;

    [Stored] Vector3 centre;

    /// <summary>Its place in the list of shown colliders.</summary>
    internal int Slot = -1;

    /// <summary>Counts how often it moved or changed.</summary>
    internal int Moves;

    /// <summary>What loose bodies run into, for a collider that no body carries.</summary>
    internal Fixture? Fixture;

    public Vector3 Centre
    {
        get => centre;
        set => Change(ref centre, value);
    }

    /// <summary>The body that carries this collider: the nearest one on or above its object.</summary>
    public Body? Body { get; internal set; }

    /// <summary>Where it is now, as the corners of the smallest upright box around it.</summary>
    public (Vector3 Low, Vector3 High) Bounds => Slot < 0 ? (Transform.Position, Transform.Position) : Colliders.BoundsOf(this);

    /// <summary>Can move by itself or is carried, so that triggers tell of it.</summary>
    internal bool IsMover => this is CharacterBody || Body != null;

    internal abstract Solid ToSolid();

    private protected void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;

        field = value;
        if (Slot >= 0)
            Colliders.Note(Transform);
    }

    protected internal override void WhenEnabled()
    {
        Body = Owner.GetAbove<Body>();
        Colliders.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        Colliders.Remove(this);
        Physics.Forget(this);
    }
}
