using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The result of moving an upright capsule.</summary>
/// <param name="Way">How far it got, as a fraction of the requested distance.</param>
/// <param name="Away">Direction from the obstacle to the capsule.</param>
/// <param name="Flatness">How far the surface faces up; 1 for level ground.</param>
readonly record struct Stop(float Way, Vector3 Away, float Flatness, Collider? Obstacle)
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
    const float Same = 1e-4f;

    /// <summary>Loose objects lighter than this, in kilograms, are pushed aside.</summary>
    const float Light = 100;

    readonly List<Collider> near = [];
    Facet[] facets = new Facet[256];
    Collider[] owners = new Collider[256];
    int count;
    readonly List<(Solid Solid, Collider Collider)> rounds = [];
    float radius;

    /// <summary>From the centre of the character to the centres of its two round ends.</summary>
    Vector3 half;

    public void TakeIn(CharacterBody character, Vector3 middle, float halfLine, float thick, Vector3 reach)
    {
        radius = thick;
        half = new Vector3(0, halfLine, 0);
        count = 0;
        near.Clear();
        rounds.Clear();
        var size = reach + half + new Vector3(thick + 2 * Gap);
        Colliders.Collect(middle - size, middle + size, near);
        Span<Facet> sides = stackalloc Facet[12];
        foreach (var collider in near)
        {
            if (!Stops(character, collider))
                continue;

            if (collider is MeshCollider mesh)
            {
                foreach (var i in mesh.FindNear(middle - half, middle + half,
                    (reach + new Vector3(thick + 2 * Gap)).Length()))
                {
                    var facet = mesh.Facets[i];
                    if (Touches(facet, middle - size, middle + size))
                        Add(facet, collider);
                }
            }
            else if (collider is BoxCollider)
            {
                Facet.OfBox(Colliders.SolidOf(collider), sides);
                foreach (var side in sides)
                    Add(side, collider);
            }
            else if (!Overlaps(Colliders.SolidOf(collider), middle))
            {
                // A character that overlaps another one can still walk out of it.
                rounds.Add((Colliders.SolidOf(collider), collider));
            }
        }
    }

    static bool Stops(CharacterBody character, Collider collider) =>
        !collider.IsTrigger && collider != character && !Physics.IsIgnored(character, collider)
        && !(collider.Body is { IsActive: true, IsKinematic: false, Mass: < Light })
        && !collider.Owner.Transform.IsBelow(character.Transform);

    static bool Touches(in Facet facet, Vector3 low, Vector3 high) =>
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

    bool Overlaps(in Solid round, Vector3 middle) => DistanceTo(round, middle, out _) < radius;

    float DistanceTo(in Solid round, Vector3 middle, out Vector3 away)
    {
        var (from, to) = round.Line;
        Lines.Nearest(from, to, middle - half, middle + half, out var there, out var here);
        var way = here - there;
        var length = way.Length();
        away = length > 1e-6f ? way / length : Vector3.UnitY;
        return length - round.Radius;
    }

    /// <summary>Moves along a direction until something is in the way.</summary>
    public Stop Go(Vector3 middle, Vector3 way)
    {
        var stop = new Stop(1, default, 0, null);
        var length = way.Length();
        if (length < 1e-9f)
            return stop;

        var low = Vector3.Min(middle, middle + way);
        var high = Vector3.Max(middle, middle + way);
        var size = half + new Vector3(radius + 2 * Gap);
        low = low - size;
        high = high + size;
        for (var i = 0; i < count; i++)
        {
            ref readonly var facet = ref facets[i];
            if (!Touches(facet, low, high) || Vector3.Dot(middle - facet.A, facet.Normal) < 0)
                continue;

            var at = 0f;
            for (var step = 0; step < 32; step++)
            {
                var here = middle + way * at;
                var distance = facet.DistanceTo(here - half, here + half, out var away) - radius - Gap;
                if (!Closes(distance, away, way, length, ref at, stop.Way + Same, out var met))
                    break;

                if (!met)
                    continue;

                // If two surfaces meet there, the flatter one counts, so that the edge of a step is ground.
                if (!stop.IsHit || at < stop.Way - Same)
                    stop = new Stop(at, away, facet.Normal.Y, owners[i]);
                else if (facet.Normal.Y > stop.Flatness)
                    stop = new Stop(MathF.Min(at, stop.Way), away, facet.Normal.Y, owners[i]);

                break;
            }
        }

        foreach (var (solid, collider) in rounds)
        {
            var at = 0f;
            for (var step = 0; step < 32; step++)
            {
                var distance = DistanceTo(solid, middle + way * at, out var away) - radius - Gap;
                if (!Closes(distance, away, way, length, ref at, MathF.Min(1, stop.Way), out var met))
                    break;

                if (!met)
                    continue;

                if (!stop.IsHit || at < stop.Way)
                    stop = new Stop(at, away, away.Y, collider);

                break;
            }
        }

        return stop;
    }

    /// <summary>
    /// Moves one step towards an obstacle, as far as the plane between the two allows. Returns false if they can't
    /// meet within the distance that is known to be free.
    /// </summary>
    static bool Closes(float distance, Vector3 away, Vector3 way, float length, ref float at, float free, out bool met)
    {
        met = false;
        var pace = -Vector3.Dot(away, way);
        if (pace <= 1e-4f * length)
            return false;

        if (distance <= Tolerance)
        {
            met = true;
            return true;
        }

        at += distance / pace;
        return at <= free;
    }

    /// <summary>Whether there is ground straight below the centre, within a distance below the feet.</summary>
    public bool HasGround(Vector3 middle, float within)
    {
        var lowest = middle - half - new Vector3(0, radius + within, 0);
        for (var i = 0; i < count; i++)
        {
            if (facets[i].Normal.Y > 0 && facets[i].IsCrossed(middle, lowest))
                return true;
        }

        return false;
    }

    /// <summary>Moves a character out of the objects it overlaps.</summary>
    public Vector3 GetOut(Vector3 middle)
    {
        for (var round = 0; round < 12; round++)
        {
            var (deepest, push) = (Gap / 2, Vector3.Zero);
            for (var i = 0; i < count; i++)
            {
                ref readonly var facet = ref facets[i];
                if (Vector3.Dot(middle - facet.A, facet.Normal) < 0)
                    continue;

                var missing = radius + Gap - facet.DistanceTo(middle - half, middle + half, out var away);
                // If the character doesn't fit between floor and ceiling, the floor wins in the last round.
                if (missing <= deepest || round == 11 && away.Y < 0.3f)
                    continue;

                deepest = missing;
                push = away * missing;
            }

            if (push == Vector3.Zero)
                break;

            middle += push;
        }

        return middle;
    }
}
