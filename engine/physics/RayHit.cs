using System.Numerics;

namespace Ironveil.Engine;

/// <summary>What a ray or a cast met first.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Owner;

    public int Layer => Collider.Owner.Layer;
}
