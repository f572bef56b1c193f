using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Collision queries and simulation for the loaded scenes. Rays also report triggers if their layer is in the mask.
/// They ignore back faces and colliders that contain their start. Nothing here allocates memory.
/// </summary>
public static class Physics
{
    public const int Everything = -1;

    /// <summary>In metres per second squared, downwards.</summary>
    public const float Gravity = 9.81f;

    /// <summary>Longer than any map is wide.</summary>
    const float MaxDistance = 1e5f;

    static readonly List<Collider> Near = [];
    static readonly HashSet<ColliderPair> Ignored = [];

    /// <summary>Finds the first collider on a line. The direction may have any length.</summary>
    public static bool Ray(Vector3 origin, Vector3 direction, out RayHit hit, float length = float.MaxValue,
        int mask = Everything) =>
        Cast(origin, direction, radius: 0, length, mask, out hit);

    public static bool Ray(Ray ray, out RayHit hit, float length = float.MaxValue, int mask = Everything) =>
        Cast(ray.Origin, ray.Direction, radius: 0, length, mask, out hit);

    /// <summary>
    /// Moves a ball along a line and finds the first collider it touches. What it touches at its start is ignored.
    /// The distance is that of its centre.
    /// </summary>
    public static bool Ball(Vector3 origin, float radius, Vector3 direction, out RayHit hit,
        float length = float.MaxValue, int mask = Everything) =>
        Cast(origin, direction, radius, length, mask, out hit);

    static bool Cast(Vector3 origin, Vector3 direction, float radius, float length, int mask, out RayHit hit)
    {
        hit = default;
        var size = direction.Length();
        return size > 1e-9f && float.IsFinite(size)
            && Colliders.Ray(origin, direction / size, MathF.Max(0, radius), MathF.Min(length, MaxDistance),
                mask, out hit);
    }

    /// <summary>Fills a list with the colliders that overlap a ball, and returns their number.</summary>
    public static int Overlap(Vector3 centre, float radius, List<Collider> found, int mask = Everything)
    {
        found.Clear();
        Near.Clear();
        var ball = new Solid(centre, Quaternion.Identity, Vector3.Zero, radius);
        Colliders.Collect(centre - new Vector3(radius), centre + new Vector3(radius), Near);
        foreach (var collider in Near)
        {
            if ((mask >> collider.Owner.Layer & 1) == 0)
                continue;

            if (collider is MeshCollider mesh ? mesh.Overlaps(ball) : Colliders.SolidOf(collider).Overlaps(ball))
                found.Add(collider);
        }

        return found.Count;
    }

    /// <summary>
    /// Turns collisions between two solid colliders off or on again. It is reset when one of them is disabled.
    /// </summary>
    public static void Ignore(Collider one, Collider other, bool ignore = true)
    {
        var pair = new ColliderPair(one, other);
        var hasChanged = ignore ? Ignored.Add(pair) : Ignored.Remove(pair);
        if (hasChanged)
            Bodies.Wake(one, other);
    }

    internal static bool IsIgnored(Collider one, Collider other) =>
        Ignored.Count > 0 && Ignored.Contains(new ColliderPair(one, other));

    internal static void RemoveIgnored(Collider collider)
    {
        if (Ignored.Count > 0)
            Ignored.RemoveWhere(p => ReferenceEquals(p.One, collider) || ReferenceEquals(p.Other, collider));
    }

    /// <summary>Runs one step of <see cref="Clock.StepDelta"/>: moves the bodies, then reports the contacts.</summary>
    internal static void Step()
    {
        Touches.Begin();
        Bodies.Step();
        foreach (var collider in Colliders.All)
        {
            if (collider is CharacterBody character)
                character.ReportContacts();
        }

        Touches.Finish();
    }

    /// <summary>Shows moving bodies between two steps, as a fraction of the way to the later one.</summary>
    internal static void Interpolate(float fraction) => Bodies.Interpolate(fraction);

    internal static void Reset()
    {
        Bodies.Reset();
        Touches.Reset();
        Ignored.Clear();
        Colliders.Reset();
    }
}
