using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The result of moving an upright capsule.</summary>
/// <param name="Fraction">How far it got, as a fraction of the requested distance.</param>
/// <param name="Normal">Direction from the obstacle to the capsule.</param>
/// <param name="Flatness">How far the surface faces up; 1 for level ground.</param>
readonly record struct MoveResult(float Fraction, Vector3 Normal, float Flatness, Collider? Obstacle)
{
    public bool IsHit => Obstacle is not null;
}

/// <summary>
/// The solid objects around a character, collected once for each move: triangles of boxes and maps, and round objects
/// such as other characters. The character keeps a small distance from all of them, so that it never gets stuck on
/// the edges between triangles.
/// </summary>
sealed class Surroundings
{
    /// <summary>The distance that always remains between a character and its surroundings, in metres.</summary>
    public const float Gap = 0.01f;

    const float Tolerance = 1e-4f;

    /// <summary>Positions on the way that differ by less than this fraction count as equal.</summary>
    const float SameFraction = 1e-4f;

    /// <summary>Loose objects lighter than this, in kilograms, are pushed aside.</summary>
    const float PushableMass = 100;

    /// <summary>An obstacle that isn't reached after this many steps is ignored.</summary>
    const int MaxSteps = 32;

    readonly List<Collider> nearby = [];

    /// <summary>The triangles around the character. Only the first <see cref="count"/> are in use.</summary>
    Facet[] facets = new Facet[256];

    /// <summary>The collider of each triangle.</summary>
    Collider[] owners = new Collider[256];
    int count;
    readonly List<(Solid Solid, Collider Collider)> roundObstacles = [];
    float radius;

    /// <summary>From the centre of the character to the centres of its two round ends.</summary>
    Vector3 halfAxis;

    /// <summary>How far from the centre of the character everything was collected, along each axis.</summary>
    Vector3 range;

    /// <summary>Finds everything that a character can hit during its next move.</summary>
    /// <param name="halfLength">From the character's centre to the centre of each round end.</param>
    /// <param name="reach">How far the character can get along each axis.</param>
    public void Collect(CharacterBody character, Vector3 centre, float halfLength, float scaledRadius, Vector3 reach)
    {
        radius = scaledRadius;
        halfAxis = new Vector3(0, halfLength, 0);
        count = 0;
        nearby.Clear();
        roundObstacles.Clear();
        range = reach + halfAxis + new Vector3(scaledRadius + 2 * Gap);
        Colliders.Collect(centre - range, centre + range, nearby);
        Span<Facet> sides = stackalloc Facet[Facet.PerBox];
        foreach (var collider in nearby)
        {
            if (!IsObstacle(character, collider))
                continue;

            if (collider is MeshCollider mesh)
            {
                var maxDistance = (reach + new Vector3(scaledRadius + 2 * Gap)).Length();
                foreach (var i in mesh.FindNear(centre - halfAxis, centre + halfAxis, maxDistance))
                {
                    var facet = mesh.Facets[i];
                    if (OverlapsBox(facet, centre - range, centre + range))
                        Add(facet, collider);
                }
            }
            else if (collider is BoxCollider)
            {
                Facet.FromBox(Colliders.SolidOf(collider), sides);
                foreach (var side in sides)
                    Add(side, collider);
            }
            else if (!Overlaps(Colliders.SolidOf(collider), centre))
            {
                // A character that overlaps another one can still walk out of it.
                roundObstacles.Add((Colliders.SolidOf(collider), collider));
            }
        }
    }

    static bool IsObstacle(CharacterBody character, Collider collider)
    {
        if (collider.IsTrigger || collider == character || Physics.IsIgnored(character, collider))
            return false;

        if (collider.Body is { IsActive: true, IsKinematic: false, Mass: < PushableMass })
            return false;

        return !collider.Owner.Transform.IsBelow(character.Transform);
    }

    static bool OverlapsBox(in Facet facet, Vector3 low, Vector3 high) =>
        facet.Low.X <= high.X && facet.Low.Y <= high.Y && facet.Low.Z <= high.Z
        && facet.High.X >= low.X && facet.High.Y >= low.Y && facet.High.Z >= low.Z;

    void Add(in Facet facet, Collider owner)
    {
        if (count == facets.Length)
        {
            Array.Resize(ref facets, count * 2);
            Array.Resize(ref owners, count * 2);
        }

        facets[count] = facet;
        owners[count++] = owner;
    }

    bool Overlaps(in Solid solid, Vector3 centre) => DistanceTo(solid, centre, out _) < radius;

    float DistanceTo(in Solid solid, Vector3 centre, out Vector3 normal)
    {
        var (from, to) = solid.Line;
        Lines.Nearest(from, to, centre - halfAxis, centre + halfAxis, out var onObstacle, out var onCharacter);
        var offset = onCharacter - onObstacle;
        var length = offset.Length();
        normal = length > 1e-6f ? offset / length : Vector3.UnitY;
        return length - solid.Radius;
    }

    /// <summary>Moves along a direction until something is in the way.</summary>
    public MoveResult Sweep(Vector3 centre, Vector3 movement)
    {
        var result = new MoveResult(Fraction: 1, Normal: default, Flatness: 0, Obstacle: null);
        var length = movement.Length();
        if (length < 1e-9f)
            return result;

        var low = Vector3.Min(centre, centre + movement);
        var high = Vector3.Max(centre, centre + movement);
        var size = halfAxis + new Vector3(radius + 2 * Gap);
        low -= size;
        high += size;
        for (var i = 0; i < count; i++)
        {
            ref readonly var facet = ref facets[i];
            if (!OverlapsBox(facet, low, high) || Vector3.Dot(centre - facet.A, facet.Normal) < 0)
                continue;

            var fraction = 0f;
            // Advance step by step, each time only as far as there is certainly nothing in the way.
            for (var step = 0; step < MaxSteps; step++)
            {
                var position = centre + movement * fraction;
                var limit = result.Fraction + SameFraction;
                var distance = facet.DistanceTo(position - halfAxis, position + halfAxis, out var normal)
                    - radius - Gap;
                if (!TryAdvance(distance, normal, movement, ref fraction, limit, out var isHit))
                    break;

                if (!isHit)
                    continue;

                // If two surfaces meet there, the flatter one counts, so that the edge of a step is ground.
                if (!result.IsHit || fraction < result.Fraction - SameFraction)
                    result = new MoveResult(fraction, normal, facet.Normal.Y, owners[i]);
                else if (facet.Normal.Y > result.Flatness)
                    result = new MoveResult(MathF.Min(fraction, result.Fraction), normal, facet.Normal.Y, owners[i]);

                break;
            }
        }

        foreach (var (solid, collider) in roundObstacles)
        {
            var fraction = 0f;
            for (var step = 0; step < MaxSteps; step++)
            {
                var limit = MathF.Min(1, result.Fraction);
                var distance = DistanceTo(solid, centre + movement * fraction, out var normal) - radius - Gap;
                if (!TryAdvance(distance, normal, movement, ref fraction, limit, out var isHit))
                    break;

                if (!isHit)
                    continue;

                if (!result.IsHit || fraction < result.Fraction)
                    result = new MoveResult(fraction, normal, normal.Y, collider);

                break;
            }
        }

        return result;
    }

    /// <summary>
    /// Moves one step towards an obstacle, as far as the plane between the two allows. Returns false if the character
    /// doesn't approach it, or would reach it only after the limit: the nearest obstacle found so far.
    /// </summary>
    static bool TryAdvance(float distance, Vector3 normal, Vector3 movement, ref float fraction, float limit,
        out bool isHit)
    {
        isHit = false;
        var approach = -Vector3.Dot(normal, movement);
        if (approach <= 1e-4f * movement.Length())
            return false;

        if (distance <= Tolerance)
        {
            isHit = true;
            return true;
        }

        fraction += distance / approach;
        return fraction <= limit;
    }

    /// <summary>Whether there is ground straight below the centre, within a distance below the feet.</summary>
    public bool HasGround(Vector3 centre, float maxDistance)
    {
        var lowest = centre - halfAxis - new Vector3(0, radius + maxDistance, 0);
        for (var i = 0; i < count; i++)
        {
            if (facets[i].Normal.Y > 0 && facets[i].IsCrossed(centre, lowest))
                return true;
        }

        return false;
    }

    /// <summary>Moves a character out of the objects it overlaps.</summary>
    /// <param name="isFree">
    /// Whether it overlapped nothing after its last move. What overlaps it now has moved, and must not push it through
    /// another object. A character that was placed inside of something takes any way out. This becomes true as soon as
    /// it has found one where there is room.
    /// </param>
    public Vector3 ResolveOverlaps(Vector3 centre, ref bool isFree)
    {
        if (TryPushOut(centre, out var end) && !EntersObject(centre, end))
        {
            isFree = true;
            return end;
        }

        // A vehicle drives over the character, or presses it against a wall. The character can then walk out of it.
        if (RemoveVehicles())
            return ResolveOverlaps(centre, ref isFree);

        return isFree ? centre : end;
    }

    /// <summary>
    /// Moves the centre away from one surface after another. Returns false if there isn't enough room, or if the way out
    /// leads too far.
    /// </summary>
    bool TryPushOut(Vector3 start, out Vector3 centre)
    {
        const int rounds = 12;
        centre = start;
        for (var round = 0; round < rounds; round++)
        {
            // A surface only pushes the character away if less than half of the gap is left.
            var deepest = Gap / 2;
            var push = Vector3.Zero;
            for (var i = 0; i < count; i++)
            {
                ref readonly var facet = ref facets[i];
                if (Vector3.Dot(centre - facet.A, facet.Normal) < 0)
                    continue;

                var depth = radius + Gap - facet.DistanceTo(centre - halfAxis, centre + halfAxis, out var normal);
                // If the character doesn't fit between floor and ceiling, the floor wins in the last round.
                if (depth <= deepest || round == rounds - 1 && normal.Y < 0.3f)
                    continue;

                deepest = depth;
                push = normal * depth;
            }

            if (push == Vector3.Zero)
                return round < rounds - 1 && IsKnown(centre - start);

            centre += push;
        }

        return false;
    }

    /// <summary>Whether everything on a way from the character's centre was collected.</summary>
    bool IsKnown(Vector3 way) => Vector3.Clamp(way, -range, range) == way;

    /// <summary>Whether a straight way leads into an object, or through it. Vehicles don't count.</summary>
    bool EntersObject(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < count; i++)
        {
            if (!IsVehicle(owners[i]) && facets[i].IsCrossed(from, to))
                return true;
        }

        return false;
    }

    static bool IsVehicle(Collider collider) => collider.Body is { PassesCharacters: true };

    /// <summary>Removes all vehicles until the next move. Returns false if there are none.</summary>
    bool RemoveVehicles()
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            if (IsVehicle(owners[i]))
                continue;

            facets[kept] = facets[i];
            owners[kept++] = owners[i];
        }

        var hasVehicles = kept < count;
        count = kept;
        return hasVehicles;
    }
}
