using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Runs and jumps from place to place until it has been everywhere that a player can reach. In the middle of open
/// ground there is nothing to find, so it only starts from places beside an obstacle or an edge.
/// </summary>
/// <param name="ground">The places that can be reached without jumping.</param>
/// <param name="isInside">Whether a place is on the map. The explorer doesn't continue from any other.</param>
/// <param name="isSurvival">Whether players can use the speed item, and jump from the roof of a vehicle.</param>
sealed class Explorer(MapFile map, WalkGrid ground, Func<Vector3, bool> isInside, bool isSurvival = false)
{
    const float JumpSpeed = 7, Gravity = 17.66f;

    /// <summary>Seconds in a frame.</summary>
    const float Frame = 1 / 15f;

    /// <summary>Nobody stays in the air for longer than this.</summary>
    const int MaxFrames = 60;

    /// <summary>How far a step leads, in metres.</summary>
    const float Step = 1.1f;

    static readonly Vector3[] Directions =
    [
        .. Enumerable.Range(0, 8).Select(i => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new(0, i * 45, 0)))),
    ];

    /// <summary>
    /// The highest speed of a player in metres per second: diagonally with a light weapon. The item doubles it.
    /// </summary>
    readonly float pace = isSurvival ? 14.4f : 7.2f;

    readonly CharacterBody body = SceneObject.Create("Explorer").Add<CharacterBody>();
    readonly List<Vector3> places = [];
    readonly Dictionary<(int X, int Y, int Z), int> placeInCell = [];
    readonly HashSet<(int X, int Y, int Z)> fineCells = [];

    /// <summary>For each place, from which others a single step or jump leads there.</summary>
    readonly List<List<int>> origins = [];

    /// <summary>The index of the place from which the body is moving.</summary>
    int origin;

    /// <summary>All positions in which the body has stood, a few centimetres apart.</summary>
    public List<Vector3> Stops { get; } = [];

    /// <summary>Where the body lay in deadly water.</summary>
    public List<Vector3> Drowned { get; } = [];

    Vector3 Position => body.Transform.Position;

    public void Run()
    {
        body.Centre = Vector3.UnitY;
        foreach (var point in ground.Points)
        {
            if (IsOpen(point))
                continue;

            origin = -1;
            StandAt(point);
            // Moves out of whatever is closer than a body is wide.
            body.Move(Vector3.Zero);
            Stop();
            if (isSurvival)
                JumpFromVehicle(point);
        }

        for (origin = 0; origin < places.Count; origin++)
        {
            if (!isInside(places[origin]) || IsOpen(places[origin]))
                continue;

            var start = places[origin];
            var isWedged = true;
            foreach (var direction in Directions)
                isWedged &= !Leave(start, direction);

            // Between two obstacles, it may have to slide along one of them to get out.
            for (var i = 0; isWedged && i < Directions.Length; i++)
                Jump(start, Directions[i], Step);
        }
    }

    /// <summary>Jumps from the roof of the highest vehicle, which somebody has parked here.</summary>
    void JumpFromVehicle(Vector3 place)
    {
        const float roof = 2.2f;
        foreach (var direction in Directions)
        {
            foreach (var metres in (ReadOnlySpan<float>)[Step, float.MaxValue])
            {
                StandAt(place);
                body.Move(new Vector3(0, roof, 0));
                Jump(Position, direction, metres);
            }
        }
    }

    /// <summary>The places from which no way leads back to the ground where everybody can walk.</summary>
    public IEnumerable<Vector3> Traps()
    {
        var leadsBack = places.ConvertAll(ground.HasPointAt);
        var queue = new Queue<int>(Enumerable.Range(0, places.Count).Where(i => leadsBack[i]));
        while (queue.TryDequeue(out var place))
        {
            foreach (var before in origins[place])
            {
                if (leadsBack[before])
                    continue;

                leadsBack[before] = true;
                queue.Enqueue(before);
            }
        }

        return places.Where((_, i) => !leadsBack[i]);
    }

    /// <summary>
    /// Takes a step. If an obstacle is in the way or the ground ends, also tries a jump. Returns whether the step
    /// led anywhere.
    /// </summary>
    bool Leave(Vector3 start, Vector3 direction)
    {
        StandAt(start);
        body.Move(direction * Step);
        var isAtEdge = !body.IsGrounded;
        var moved = Vector3.Distance(start, Position);
        if (isAtEdge)
            Fly(direction, 0, float.MaxValue);

        Stop();
        // From a lower edge, a jump leads nowhere else.
        const float minDrop = 0.6f;
        if (isAtEdge && start.Y - Position.Y > minDrop)
            Jump(start, direction, float.MaxValue);
        else if (moved < Step * 0.9f && IsLow(start, direction))
            Jump(start, direction, Step);

        return moved > 0.1f;
    }

    /// <summary>Whether a jump leads onto an obstacle or over it.</summary>
    bool IsLow(Vector3 start, Vector3 direction)
    {
        const float jumpHeight = 1.38f;
        StandAt(start);
        body.Move(new Vector3(0, jumpHeight, 0));
        var top = Position;
        body.Move(direction * Step);
        return Vector3.Distance(top, Position) > 0.25f;
    }

    /// <param name="metres">How far the player holds the key.</param>
    void Jump(Vector3 start, Vector3 direction, float metres)
    {
        StandAt(start);
        Fly(direction, JumpSpeed, metres);
        Stop();
    }

    void Fly(Vector3 direction, float verticalSpeed, float metres)
    {
        var start = Position;
        for (var i = 0; i < MaxFrames; i++)
        {
            var currentPace = Vector3.Dot(Position - start, direction) < metres ? pace : 0;
            body.Move((direction * currentPace + Vector3.UnitY * (verticalSpeed - Gravity * Frame / 2)) * Frame);
            verticalSpeed -= Gravity * Frame;
            if (body.IsGrounded)
                return;
        }
    }

    void StandAt(Vector3 position)
    {
        body.Transform.Position = position;
        body.IsGrounded = true;
    }

    /// <summary>Remembers where the body has arrived.</summary>
    void Stop()
    {
        if (map.IsInZone(nameof(Sea_Dead), Position + new Vector3(0, 0.05f, 0)))
        {
            Drowned.Add(Position);
            return;
        }

        if (fineCells.Add(CellOf(Position, 0.2f, 0.2f)))
            Stops.Add(Position);

        var cell = CellOf(Position, 1, 0.5f);
        if (!placeInCell.TryGetValue(cell, out var place))
        {
            place = placeInCell[cell] = places.Count;
            places.Add(Position);
            origins.Add([]);
        }

        if (origin >= 0)
            origins[place].Add(origin);
    }

    static (int X, int Y, int Z) CellOf(Vector3 position, float width, float height) =>
        ((int)MathF.Round(position.X / width), (int)MathF.Round(position.Y / height),
            (int)MathF.Round(position.Z / width));

    /// <summary>Whether there is ground to walk on all around.</summary>
    bool IsOpen(Vector3 position)
    {
        for (var x = -1; x <= 1; x++)
        {
            for (var z = -1; z <= 1; z++)
            {
                if (!ground.HasPointAt(position + new Vector3(x, 0, z)))
                    return false;
            }
        }

        return true;
    }
}
