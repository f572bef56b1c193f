using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An item that has slipped out of the hand of a fallen figure. It falls to the ground and lies flat there, also across
/// steps and on slopes. If the figure falls further, for example down some stairs, the item follows it.
/// </summary>
/// <param name="figure">The figure that held it.</param>
/// <param name="length">How far it extends forward, in metres.</param>
/// <param name="ground">The layers on which it can lie, as a mask.</param>
sealed class DroppedItem(Transform item, Figure figure, float length, int ground)
{
    /// <summary>The largest distance between the hand and the item, in metres.</summary>
    const float MaxDistance = 1;

    const float Gravity = 9.8f;

    /// <summary>How far an item extends backwards, such as the stock of a rifle, in metres.</summary>
    const float RearLength = 0.25f;

    /// <summary>Half the thickness of an item that lies on its side, in metres.</summary>
    const float HalfThickness = 0.025f;

    /// <summary>The time in which it turns to its side, in seconds.</summary>
    const float TurnTime = 0.35f;

    /// <summary>The height above the item at which the search for the ground starts, in metres.</summary>
    const float SearchHeight = 0.5f;

    const float SearchDepth = 100;

    /// <summary>How far the steps of stairs can be above their ramp, in metres.</summary>
    const float MaxStep = 0.3f;

    /// <summary>The distance that it keeps from walls while it falls, in metres.</summary>
    const float WallDistance = 0.15f;

    /// <summary>Ground that is this far below the body is the bottom of a ledge, in metres.</summary>
    const float LedgeDepth = 0.8f;

    /// <summary>The steepest slope on which it stays, as a tangent.</summary>
    const float MaxSlope = 0.8f;

    /// <summary>It stays where it is until the hand has moved this far, in metres.</summary>
    const float Tolerance = 0.05f;

    /// <summary>The number of points below the item at which the height of the ground is measured.</summary>
    const int PointCount = 7;

    /// <summary>How far it may turn aside, in degrees, to avoid walls and edges.</summary>
    static readonly float[] Turns = [0, 40, -40, 80, -80, 120, -120, 180];

    readonly Vector3 heldPosition = item.LocalPosition;
    readonly Quaternion heldRotation = item.LocalRotation;
    readonly Quaternion startRotation = item.Rotation;

    /// <summary>-1 for a mirrored item in the left hand, whose axes point backwards, otherwise 1.</summary>
    readonly float side = MathF.Sign(item.Scale.X);

    /// <summary>The horizontal direction in which it points.</summary>
    Vector3 heading = Heading(item);

    Vector3 position = item.Position;
    Quaternion rotation = item.Rotation;

    /// <summary>In metres per second. It falls to the side, so that the body doesn't cover it.</summary>
    Vector3 velocity = SidewaysFrom(item);

    /// <summary>How far it has turned to its side, from 0 to 1.</summary>
    float turned;

    /// <summary>Where the hand was when the item came to rest; null while it falls or turns.</summary>
    Vector3? restingHand;

    /// <summary>Where and how it can lie.</summary>
    readonly record struct Place(Vector3 Point, Vector3 Direction, Vector3 Up);

    static Vector3 Heading(Transform item)
    {
        var direction = item.Forward with { Y = 0 } * MathF.Sign(item.Scale.X);
        return direction.LengthSquared() > 0.01f ? Vector3.Normalize(direction) : Vector3.UnitZ;
    }

    static Vector3 SidewaysFrom(Transform item)
    {
        const float sideSpeed = 1.2f;
        const float forwardSpeed = 0.4f;
        var heading = Heading(item);
        var outwards = Vector3.Cross(Vector3.UnitY, heading) * MathF.Sign(item.Scale.X);
        return outwards * sideSpeed + heading * forwardSpeed;
    }

    /// <summary>Puts it into the hand again.</summary>
    public void Restore()
    {
        item.LocalPosition = heldPosition;
        item.LocalRotation = heldRotation;
    }

    public void Update(float delta)
    {
        if (item.Parent is not { } hand)
            return;

        var isAtRest = restingHand is { } last && Vector3.Distance(last, hand.Position) < Tolerance;
        if (!isAtRest)
        {
            Follow(hand.Position);
            Fall(hand.Position, MathF.Min(delta, Clock.LongestMove));
        }

        // The hand may have moved the item with it.
        item.Position = position;
        item.Rotation = rotation;
    }

    /// <summary>Moves the item if the hand is too far away.</summary>
    void Follow(Vector3 hand)
    {
        var toHand = hand - position;
        var drop = toHand.Y;
        toHand.Y = 0;
        var distance = toHand.Length();
        var maxDistance = MathF.Sqrt(MathF.Max(0, MaxDistance * MaxDistance - drop * drop));
        if (distance > maxDistance)
            position += toHand * (1 - maxDistance / distance);
    }

    void Fall(Vector3 hand, float delta)
    {
        var sideways = velocity with { Y = 0 };
        var distance = WallDistance + sideways.Length() * delta;
        if (sideways != default && Physics.Ray(position, sideways, out _, distance, ground))
            velocity -= sideways;

        velocity.Y -= Gravity * delta;
        position += velocity * delta;
        turned = MathF.Min(1, turned + delta / TurnTime);
        var place = FindPlace();
        var flat = Angles.RotationTowards(place.Direction * side, Vector3.Cross(place.Direction, place.Up));
        rotation = Quaternion.Slerp(startRotation, flat, turned);

        // Until it lies on its side, one of its ends is lower than its middle.
        var slope = Vector3.Dot(Vector3.Transform(Vector3.UnitZ * side, rotation), place.Up);
        var lowestHeight = place.Point.Y + HalfThickness + MathF.Max(slope * RearLength, -slope * length);
        position = place.Point with { Y = position.Y };
        var isOnGround = position.Y <= lowestHeight;
        if (isOnGround)
        {
            position.Y = lowestHeight;
            velocity = default;
        }

        restingHand = isOnGround && turned >= 1 ? hand : null;
    }

    /// <summary>Finds a place on the ground below the item. Beside a wall or an edge, it turns aside.</summary>
    Place FindPlace()
    {
        var foot = figure.Foot;
        var searchStart = MathF.Max(foot.Y, position.Y) + SearchHeight;
        if (FindGround(foot, searchStart, out var below))
        {
            foreach (var turn in Turns)
            {
                var aside = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Angles.Radians(turn));
                var direction = Vector3.Transform(heading, aside);
                if (!TryLie(below, searchStart, direction, out var place))
                    continue;

                heading = direction;
                return place;
            }
        }

        return new Place(below, heading, Vector3.UnitY);
    }

    /// <summary>
    /// Finds the ground below the item. Beyond an edge, this is between the item and the body. Returns false while all of
    /// it is far below.
    /// </summary>
    bool FindGround(Vector3 foot, float searchStart, out Vector3 point)
    {
        var toBody = (foot - position) with { Y = 0 };
        for (var way = 0f; way <= 1; way += 0.25f)
        {
            point = position + toBody * way;
            point.Y = HeightAt(point, searchStart);
            if (point.Y > foot.Y - LedgeDepth)
                return true;
        }

        point = position with { Y = HeightAt(position, searchStart) };
        return false;
    }

    float HeightAt(Vector3 point, float searchStart)
    {
        point.Y = searchStart;
        if (!Physics.Ray(point, -Vector3.UnitY, out var hit, SearchDepth, ground))
            return searchStart - SearchDepth;

        // For physics, stairs are a ramp. Don't let the item disappear in the steps that are drawn.
        var drawnHeight = SceneRenderer.Light.HeightBelow(point, hit.Distance) ?? hit.Point.Y;
        return drawnHeight < hit.Point.Y + MaxStep ? drawnHeight : hit.Point.Y;
    }

    /// <summary>Lays it across the highest parts of the ground. Returns false if it would not stay there.</summary>
    bool TryLie(Vector3 point, float searchStart, Vector3 direction, out Place place)
    {
        Span<float> offsets = stackalloc float[PointCount];
        Span<float> heights = stackalloc float[PointCount];
        for (var i = 0; i < PointCount; i++)
        {
            offsets[i] = -RearLength + (length + RearLength) * i / (PointCount - 1);
            heights[i] = HeightAt(point + direction * offsets[i], searchStart);
        }

        // It rests on one point behind its middle and on one in front of it.
        var height = float.MinValue;
        var slope = 0f;
        for (var rear = 0; offsets[rear] < 0; rear++)
        {
            for (var front = PointCount - 1; offsets[front] >= 0; front--)
            {
                var slopeBetween = (heights[front] - heights[rear]) / (offsets[front] - offsets[rear]);
                var heightBetween = heights[rear] - offsets[rear] * slopeBetween;
                if (heightBetween <= height)
                    continue;

                height = heightBetween;
                slope = slopeBetween;
            }
        }

        direction = Vector3.Normalize(direction with { Y = slope });
        point.Y = height;
        place = new Place(point, direction, UpAt(point, direction));
        var middle = point + place.Up * (2 * HalfThickness);
        return MathF.Abs(slope) < MaxSlope
            && !Physics.Ray(middle, direction, out _, length, ground)
            && !Physics.Ray(middle, -direction, out _, RearLength, ground);
    }

    /// <summary>The direction that points away from the ground, at a right angle to the item.</summary>
    Vector3 UpAt(Vector3 point, Vector3 direction)
    {
        var start = point + new Vector3(0, SearchHeight, 0);
        var isFound = Physics.Ray(start, -Vector3.UnitY, out var hit, 2 * SearchHeight, ground);
        var normal = isFound ? hit.Normal : Vector3.UnitY;
        return Vector3.Normalize(normal - direction * Vector3.Dot(normal, direction));
    }
}
