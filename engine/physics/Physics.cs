using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The solid side of the loaded scenes. Rays report triggers too when their layer is in the mask, and ignore back
/// faces and colliders that hold their start. Nothing here makes garbage.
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

    /// <summary>Moves a ball along a line; what it touches at the start is ignored.</summary>
    public static bool Ball(Vector3 origin, float radius, Vector3 direction, out RayHit hit, float length = float.MaxValue, int mask = Everything)
    {
        hit = default;
        return false;
    }

    /// <summary>Fills a list with the colliders that reach into a ball, and says how many they are.</summary>
    public static int Overlap(Vector3 centre, float radius, List<Collider> found, int mask = Everything) => 0;

    /// <summary>Lets two solid colliders pass through each other, or no more. It ends when one of them is disabled.</summary>
    public static void Ignore(Collider one, Collider other, bool ignore = true)
    {
    }

    internal static void Step()
    {
    }

    internal static void Reset()
    {
    }
}
