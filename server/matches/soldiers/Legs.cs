using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Carries a computer player along a way. Each stretch is looked at once, before he sets foot on it, and the grid's own
/// steps need no look at all: so nothing can stop him half way.
/// </summary>
sealed class Legs(Fighter body, WalkGrid ground)
{
    /// <summary>Places ahead that he tries to reach straight on.</summary>
    const int Shortcut = 4;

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
        if (ground.Walk(Place, to) is not { } end || !ground.Holds(end))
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
            if (ground.Walk(Place, way[ahead]) is { } end && MathF.Abs(end.Y - way[ahead].Y) < 0.2f)
            {
                next = ahead;
                return;
            }
        }
    }
}
