using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The shape that others run into. Sizes are in the space of the object and grow with its scale.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger stops nobody; it only tells who comes and goes.</summary>
    public bool IsTrigger;

    [Stored] Vector3 centre;

    public Vector3 Centre
    {
        get => centre;
        set => centre = value;
    }
}
