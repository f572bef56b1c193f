using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Walks a bot along a path. Obstacles are checked once at the start of each stretch, and the steps of the grid need
/// no check, so a bot never has to stop half way.
/// </summary>
sealed class PathWalker(Fighter fighter, WalkGrid ground, IReadOnlyList<Obstacle> obstacles)
{
    /// <summary>How many points of the path a bot may skip by walking straight ahead.</summary>
    const int MaxSkipped = 4;

    /// <summary>The minimum distance in metres that a bot keeps from obstacles.</summary>
    const float MinDistance = 0.3f;

    /// <summary>The distance in metres that a bot keeps from an obstacle when walking round it.</summary>
    const float DetourDistance = 0.7f;

    /// <summary>From the feet. Obstacles are checked at this height.</summary>
    static readonly Vector3 WaistOffset = Vector3.UnitY;

    List<Vector3> path = [];
    int next;

    /// <summary>The end of the path, or null if the bot has arrived.</summary>
    public Vector3? Goal => next < path.Count ? path[^1] : null;

    Vector3 Position => fighter.Position!.Value;

    public void Stop() => next = path.Count;

    /// <summary>The path to a distant goal may lead only part of the way.</summary>
    public void GoTo(Vector3 goal)
    {
        path = ground.FindPartialPath(Position, goal);
        next = 0;
        StartStretch();
    }

    /// <summary>Returns false if something is in the way.</summary>
    public bool GoStraight(Vector3 to)
    {
        if (WalkStraight(to) is not { } end)
            return false;

        path = [end];
        next = 0;
        return true;
    }

    /// <summary>
    /// Moves the bot a little without changing its path. Returns false if something is in the way, or if the bot could
    /// not return to its path from there.
    /// </summary>
    public bool StepAside(Vector3 movement)
    {
        if (WalkStraight(Position + movement) is not { } end
            || next < path.Count && ground.Walk(end, path[next]) is null)
            return false;

        fighter.Position = end;
        return true;
    }

    /// <summary>Returns where the bot would arrive, or null if something is in the way.</summary>
    Vector3? WalkStraight(Vector3 to)
    {
        if (ground.Walk(Position, to) is not { } end || !ground.HasPointAt(end))
            return null;

        return FindObstacle(Position, end) is null ? end : null;
    }

    /// <summary>Walks this many metres. Returns the direction, or zero if the bot stands still.</summary>
    public Vector3 Advance(float metres)
    {
        var start = Position;
        var position = start;
        while (next < path.Count && metres > 0)
        {
            var toNext = path[next] - position;
            var distance = new Vector2(toNext.X, toNext.Z).Length();
            if (distance > metres)
            {
                fighter.Position = ground.SnapToGround(position + toNext * (metres / distance));
                break;
            }

            metres -= distance;
            position = path[next++];
            fighter.Position = position;
            StartStretch();
        }

        var moved = (Position - start) with { Y = 0 };
        return moved.LengthSquared() > 1e-6f ? Vector3.Normalize(moved) : Vector3.Zero;
    }

    /// <summary>Skips points if the bot can reach a later one directly. Walks round an obstacle.</summary>
    void StartStretch()
    {
        const float sameHeight = 0.2f;
        // Try the farthest point first, then halve the distance.
        for (var i = Math.Min(next + MaxSkipped, path.Count - 1); i > next; i = next + (i - next) / 2)
        {
            if (FindObstacle(Position, path[i]) is null && ground.Walk(Position, path[i]) is { } end
                && MathF.Abs(end.Y - path[i].Y) < sameHeight)
            {
                next = i;
                return;
            }
        }

        if (next < path.Count && FindObstacle(Position, path[next]) is { } obstacle)
            GoRound(obstacle);
    }

    /// <summary>
    /// The first obstacle between two positions. One that was pushed onto the bot is ignored, so that it can get out.
    /// </summary>
    Obstacle? FindObstacle(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < obstacles.Count; i++)
        {
            if (obstacles[i].Intersects(from + WaistOffset, to + WaistOffset, MinDistance)
                && !obstacles[i].Contains(from + WaistOffset, MinDistance))
                return obstacles[i];
        }

        return null;
    }

    /// <summary>
    /// Walks round an obstacle past one or two corners. If there is no room, the bot keeps its path and walks through
    /// the obstacle, so that a parked car can't trap it.
    /// </summary>
    void GoRound(Obstacle obstacle)
    {
        var beyond = path.FindIndex(next, p => !obstacle.Contains(p + WaistOffset, MinDistance));
        if (beyond < 0)
            return;

        var corners = obstacle.Corners(DetourDistance);
        var goal = path[beyond];
        var detours = new List<Vector3[]>();
        for (var i = 0; i < corners.Length; i++)
        {
            var nextCorner = corners[(i + 1) % corners.Length];
            var previousCorner = corners[(i + corners.Length - 1) % corners.Length];
            detours.Add([corners[i], goal]);
            detours.Add([corners[i], nextCorner, goal]);
            detours.Add([corners[i], previousCorner, goal]);
        }

        var detour = detours
            .OrderBy(LengthOf)
            .Select(TryDetour)
            .FirstOrDefault(stops => stops is not null);
        if (detour is not null)
        {
            path = [.. detour, .. path.Skip(beyond + 1)];
            next = 0;
        }
    }

    /// <summary>The length of the way from the bot past all stops, in metres.</summary>
    float LengthOf(Vector3[] stops) => stops.Zip(stops.Prepend(Position), Vector3.Distance).Sum();

    /// <summary>Puts the points on the ground. Returns null if the bot can't walk from each one to the next.</summary>
    List<Vector3>? TryDetour(Vector3[] stops)
    {
        var reached = new List<Vector3>();
        var position = Position;
        foreach (var stop in stops)
        {
            if (FindObstacle(position, stop) is not null || ground.Walk(position, stop) is not { } end
                || !ground.HasPointAt(end))
                return null;

            position = end;
            reached.Add(end);
        }

        return reached;
    }
}
