using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// The safe zone: a circle that shrinks step by step towards a random place, at most half way from the centre of the map
/// to its edge. Each circle lies within the one before.
/// </summary>
public sealed class Zone
{
    /// <summary>
    /// For each step: when it starts in seconds, the share of the initial radius, and the damage per second outside.
    /// </summary>
    static readonly (float Time, float Share, int Damage)[] Steps =
    [
        (0, 1, 0),
        (60, 0.85f, 0),
        (120, 0.7f, 0),
        (180, 0.55f, 0),
        (SurvivalRules.SafeTime, 0.55f, 2),
        (280, 0.4f, 2),
        (320, 0.28f, 4),
        (360, 0.18f, 4),
        (400, 0.1f, 5),
        (440, 0.05f, 7),
        (480, 0.001f, 10),
    ];

    readonly Vector3 initialCentre;
    readonly float initialRadius;
    Vector3 finalCentre;
    int step;

    public Zone(Arena arena, Random random)
    {
        const float margin = 20;
        var spawnPoints = arena.Survivors.Concat(arena.Items).Select(p => p.Position).DefaultIfEmpty().ToList();
        var lowest = spawnPoints.Aggregate(Vector3.Min);
        var highest = spawnPoints.Aggregate(Vector3.Max);
        initialCentre = ((lowest + highest) / 2) with { Y = 0 };
        initialRadius = spawnPoints.Max(p => Vector3.Distance(p, initialCentre)) + margin;

        // The clients measure the distance from a centre at height 0, so the zone has to close on low ground.
        const float maxHeight = 4;
        var candidates = arena.Items
            .Select(p => p.Position)
            .Where(p => MathF.Abs(p.Y) < maxHeight && Vector3.Distance(p, initialCentre) < initialRadius / 2)
            .DefaultIfEmpty()
            .ToList();
        finalCentre = candidates[random.Next(candidates.Count)];
        Centre = initialCentre;
    }

    public Vector3 Centre { get; private set; }

    /// <summary>Where the zone closes. Players can stand there.</summary>
    public Vector3 FinalCentre => finalCentre;

    public float Radius => initialRadius * Steps[step].Share;

    /// <summary>The radius after the next step.</summary>
    public float NextRadius => initialRadius * Steps[Math.Min(step + 1, Steps.Length - 1)].Share;

    /// <summary>The damage per second outside the zone.</summary>
    public int Damage => Steps[step].Damage;

    /// <summary>Includes the height in the distance, as the arrow on the clients does.</summary>
    public bool Contains(Vector3 position) => Vector3.Distance(position, Centre) < Radius;

    /// <summary>Returns whether a place is still safe after the next step.</summary>
    public bool WillContain(Vector3 position) => Vector3.Distance(position, NextCentre) < NextRadius;

    /// <summary>
    /// The centre moves towards the place where the zone closes in proportion to the radius, so the next circle lies
    /// within this one.
    /// </summary>
    Vector3 NextCentre => Vector3.Lerp(finalCentre with { Y = 0 }, Centre, NextRadius / Radius);

    /// <summary>Returns true when a new step has started.</summary>
    /// <param name="seconds">The time since the match began.</param>
    public bool Advance(double seconds)
    {
        var before = step;
        for (; step + 1 < Steps.Length && seconds >= Steps[step + 1].Time; step++)
            Centre = NextCentre;

        return step != before;
    }

    /// <summary>Moves the zone to a place, where it will also close.</summary>
    public void MoveTo(Vector3 position)
    {
        finalCentre = position;
        Centre = position with { Y = 0 };
    }
}
