namespace Ironveil.Engine;

/// <summary>A capsule along one of the own axes: 0 x, 1 y, 2 z.</summary>
public sealed class CapsuleCollider : Collider
{
    [Stored] float radius = 0.5f;
    [Stored] float height = 2;
    [Stored] int axis = 1;

    public float Radius
    {
        get => radius;
        set => radius = value;
    }

    /// <summary>With both round ends.</summary>
    public float Height
    {
        get => height;
        set => height = value;
    }

    public int Axis
    {
        get => axis;
        set => axis = value;
    }
}
