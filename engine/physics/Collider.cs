using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The shape that others run into.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger stops nobody; it only tells who comes and goes.</summary>
    public bool IsTrigger;

    public Vector3 Centre;
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;
}

public sealed class BallCollider : Collider
{
    public float Radius = 0.5f;
}

/// <summary>A capsule along one of the own axes: 0 x, 1 y, 2 z.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius = 0.5f;
    public float Height = 2;
    public int Axis = 1;
}

/// <summary>The triangles of a model or of a map.</summary>
public sealed class MeshCollider : Collider
{
}
