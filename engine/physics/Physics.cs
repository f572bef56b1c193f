using System.Numerics;

namespace Ironveil.Engine;

/// <summary>What a ray or a cast met first.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Owner;

    public int Layer => Collider.Owner.Layer;
}

/// <summary>A touch of two solid colliders.</summary>
public readonly record struct Contact(Collider Other, Vector3 Point, Vector3 Normal);

/// <summary>
/// The bodies of the active scene. Rays report triggers too when their layer is in the mask, and ignore back faces
/// and colliders that hold their start.
/// </summary>
public static class Physics
{
    public const int Everything = -1;

    /// <summary>Metres a second squared, downwards.</summary>
    public const float Gravity = 9.81f;

    public static bool Ray(Vector3 origin, Vector3 direction, out RayHit hit, float length = float.MaxValue, int mask = Everything)
    {
        hit = default;
        return false;
    }

    /// <summary>Moves a ball along a line.</summary>
    public static bool Ball(Vector3 origin, float radius, Vector3 direction, out RayHit hit, float length = float.MaxValue, int mask = Everything)
    {
        hit = default;
        return false;
    }

    /// <summary>All colliders that reach into a ball.</summary>
    public static int Overlap(Vector3 centre, float radius, List<Collider> found, int mask = Everything) => 0;

    internal static void Step()
    {
    }

    internal static void Reset()
    {
    }
}
