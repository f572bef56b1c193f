using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Walks a bot along a path. Obstacles are checked once at the start of each stretch, and the steps of the grid need
/// no check, so a bot never has to stop half way.
/// </summary>
sealed class PathWalker(Fighter body, WalkGrid ground, IReadOnlyList<Obstacle> obstacles)
{
    /// <summary>How many points of the path a bot may skip by walking straight ahead.</summary>
    const int Shortcut = 4;

    /// <summary>
    /// The distance that a bot keeps from obstacles at least, and when walking round them, in metres.
    /// </summary>
    const float Room = 0.3f, Berth = 0.7f;

    static readonly Vector3 Waist = Vector3.UnitY;

    List<Vector3> way = [];
    int next;

    /// <summary>The end of the path, or null if the bot has arrived.</summary>
    public Vector3? Goal => next < way.Count ? way[^1] : null;

    Vector3 Place => body.Position!.Value;

    public void Stop() => next = way.Count;

    /// <summary>The path to a distant goal may lead only part of the way.</summary>
    public void GoTo(Vector3 goal)
    {
        way = ground.FindStretch(Place, goal);
        next = 0;
        LookAhead();
    }

    /// <summary>Returns false if something is in the way.</summary>
    public bool GoStraight(Vector3 to)
    {
        if (ground.Walk(Place, to) is not { } end || !ground.Holds(end) || ObstacleOn(Place, end) is not null)
            return false;

        way = [end];
        next = 0;
        return true;
    }

    /// <summary>Walks this many metres. Returns the direction, or zero if the bot stands still.</summary>
    public Vector3 Advance(float metres)
    {
        var (start, at) = (Place, Place);
        while (next < way.Count && metres > 0)
        {
            var rest = way[next] - at;
            var length = new Vector2(rest.X, rest.Z).Length();
            if (length > metres)
            {
                body.Position = ground.Settle(at + rest * (metres / length));
                break;
            }

            metres -= length;
            body.Position = at = way[next++];
            LookAhead();
        }

        var gone = (Place - start) with { Y = 0 };
        return gone.LengthSquared() > 1e-6f ? Vector3.Normalize(gone) : Vector3.Zero;
    }

    void LookAhead()
    {
        for (var ahead = Math.Min(next + Shortcut, way.Count - 1); ahead > next; ahead = next + (ahead - next) / 2)
        {
            if (ObstacleOn(Place, way[ahead]) is null && ground.Walk(Place, way[ahead]) is { } end
                && MathF.Abs(end.Y - way[ahead].Y) < 0.2f)
            {
                next = ahead;
                return;
            }
        }

        if (next < way.Count && ObstacleOn(Place, way[next]) is { } obstacle)
            GoRound(obstacle);
    }

    /// <summary>An obstacle that was pushed onto the bot doesn't hold it.</summary>
    Obstacle? ObstacleOn(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < obstacles.Count; i++)
        {
            if (obstacles[i].Intersects(from + Waist, to + Waist, Room) && !obstacles[i].Holds(from + Waist, Room))
                return obstacles[i];
        }

        return null;
    }

    /// <summary>
    /// Walks round an obstacle past one or two corners. If there is no room, the bot keeps its path. Otherwise a
    /// parked car could trap it.
    /// </summary>
    void GoRound(Obstacle obstacle)
    {
        var beyond = way.FindIndex(next, p => !obstacle.Holds(p + Waist, Room));
        if (beyond < 0)
            return;

        var corners = obstacle.Corners(Berth);
        var goal = way[beyond];
        var detour = corners.SelectMany((c, i) =>
            (Vector3[][])[[c, goal], [c, corners[(i + 1) % 4], goal], [c, corners[(i + 3) % 4], goal]])
            .OrderBy(stops => stops.Zip(stops.Prepend(Place), Vector3.Distance).Sum())
            .Select(Try)
            .FirstOrDefault(stops => stops is not null);
        if (detour is not null)
        {
            way = [.. detour, .. way.Skip(beyond + 1)];
            next = 0;
        }
    }

    /// <summary>Puts the points on the ground. Returns null if the bot can't walk from each one to the next.</summary>
    List<Vector3>? Try(Vector3[] stops)
    {
        var (reached, at) = (new List<Vector3>(), Place);
        foreach (var stop in stops)
        {
            if (ObstacleOn(at, stop) is not null || ground.Walk(at, stop) is not { } end || !ground.Holds(end))
                return null;

            reached.Add(at = end);
        }

        return reached;
    }
}
