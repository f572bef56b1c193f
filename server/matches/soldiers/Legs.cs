using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Carries a computer player along a way. Each stretch is looked at once, before he sets foot on it, and the grid's own
/// steps need no look at all: so nothing can stop him half way.
/// </summary>
sealed class Legs(Fighter body, WalkGrid ground, IReadOnlyList<Obstacle> obstacles)
{
    /// <summary>Places ahead that he tries to reach straight on.</summary>
    const int Shortcut = 4;

    /// <summary>Metres that he keeps from an obstacle at least, and when he goes round it.</summary>
    const float Room = 0.3f, Berth = 0.7f;

    static readonly Vector3 Waist = Vector3.UnitY;

    List<Vector3> way = [];
    int next;

    /// <summary>Where the way leads; none when he has arrived.</summary>
    public Vector3? Goal => next < way.Count ? way[^1] : null;

    Vector3 Place => body.Position!.Value;

    public void Stop() => next = way.Count;

    /// <summary>To a far goal the way may lead only part of the distance.</summary>
    public void GoTo(Vector3 goal)
    {
        (way, next) = (ground.FindStretch(Place, goal), 0);
        LookAhead();
    }

    /// <summary>False when something is in the way.</summary>
    public bool GoStraight(Vector3 to)
    {
        if (ground.Walk(Place, to) is not { } end || !ground.Holds(end) || ObstacleOn(Place, end) is not null)
            return false;

        (way, next) = ([end], 0);
        return true;
    }

    /// <summary>Goes on for so many metres; gives the direction, or none when he stands.</summary>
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
            if (ObstacleOn(Place, way[ahead]) is null && ground.Walk(Place, way[ahead]) is { } end && MathF.Abs(end.Y - way[ahead].Y) < 0.2f)
            {
                next = ahead;
                return;
            }
        }

        if (next < way.Count && ObstacleOn(Place, way[next]) is { } obstacle)
            GoRound(obstacle);
    }

    /// <summary>One that has come to stand on him does not hold him.</summary>
    Obstacle? ObstacleOn(Vector3 from, Vector3 to)
    {
        for (var i = 0; i < obstacles.Count; i++)
        {
            if (obstacles[i].Meets(from + Waist, to + Waist, Room) && !obstacles[i].Holds(from + Waist, Room))
                return obstacles[i];
        }

        return null;
    }

    /// <summary>By one corner or two. Where there is no room for that he keeps to his way, or a parked car could shut him in.</summary>
    void GoRound(Obstacle obstacle)
    {
        var beyond = way.FindIndex(next, p => !obstacle.Holds(p + Waist, Room));
        if (beyond < 0)
            return;

        var (corners, goal) = (obstacle.Corners(Berth), way[beyond]);
        var detour = corners.SelectMany((c, i) => (Vector3[][])[[c, goal], [c, corners[(i + 1) % 4], goal], [c, corners[(i + 3) % 4], goal]])
            .OrderBy(stops => stops.Zip(stops.Prepend(Place), Vector3.Distance).Sum()).Select(Try).FirstOrDefault(stops => stops is not null);
        if (detour is not null)
            (way, next) = ([.. detour, .. way.Skip(beyond + 1)], 0);
    }

    /// <summary>The stops as they lie on the ground; none when he can't walk from each to the next.</summary>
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
