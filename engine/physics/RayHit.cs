using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The first collider that a ray or a cast has hit.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Owner;

    public int Layer => Collider.Owner.Layer;
}
