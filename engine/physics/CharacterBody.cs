using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An upright capsule that is moved by code, slides along walls and steps up stairs. While it is disabled its object
/// can be put anywhere.
/// </summary>
public sealed class CharacterBody : Collider
{
    /// <summary>
    /// An edge holds somebody who has nothing else under him while the normal of the contact points at least that much up.
    /// </summary>
    const float Foothold = 0.5f;

    static readonly Surroundings Around = new();

    /// <summary>What stopped the last move.</summary>
    readonly List<Contact> touched = [];

    [Stored] float height = 2;
    [Stored] float radius = 0.3f;

    /// <summary>How near the ground must be to stand on it.</summary>
    public float Skin = 0.05f;
    public float StepHeight = 0.3f;

    /// <summary>Steepest ground to stand on, in degrees.</summary>
    public float SlopeLimit = 45;

    /// <summary>Whether the last move ended on the ground.</summary>
    [NotStored] public bool IsGrounded;

    /// <summary>The way the last move really went, per second.</summary>
    [NotStored] public Vector3 Velocity;

    public float Height
    {
        get => height;
        set => Change(ref height, value);
    }

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>The flattest contact that still is ground, as height of its normal.</summary>
    float Flat => MathF.Cos(Angles.Radians(SlopeLimit)) - 1e-3f;

    internal override Solid ToSolid()
    {
        var (thick, halfLine) = Measure();
        return new Solid(Transform.Position + Centre * Transform.Scale, Quaternion.Identity, new Vector3(0, halfLine, 0), thick);
    }

    (float Thick, float HalfLine) Measure()
    {
        var scale = Vector3.Abs(Transform.Scale);
        var thick = radius * MathF.Max(scale.X, scale.Z);
        return (thick, MathF.Max(0, height * scale.Y / 2 - thick));
    }

    /// <summary>
    /// Goes that way in metres, as far as the world lets it. The pace over ground stays the same on slopes and stairs,
    /// whatever the length of a frame; somebody who walks down keeps to the ground.
    /// </summary>
    public void Move(Vector3 way)
    {
        if (!IsActive || !float.IsFinite(way.LengthSquared()))
            return;

        var start = Transform.Position + Centre * Transform.Scale;
        var (thick, halfLine) = Measure();
        touched.Clear();
        Around.TakeIn(this, start, halfLine, thick, Vector3.Abs(way) + new Vector3(StepHeight + Skin));

        var at = Around.GetOut(start);
        var flat = new Vector3(way.X, 0, way.Z);
        if (way.Y > 0)
        {
            at += new Vector3(0, way.Y * Go(at, new Vector3(0, way.Y, 0)).Way, 0);
            at = Walk(at, flat, out _);
            IsGrounded = false;
        }
        else
        {
            var walked = Walk(at, flat, out var isBlocked);
            if (isBlocked && TryStep(at, walked, flat, out var stepped))
                walked = stepped;

            at = Fall(walked, -way.Y);
        }

        // A body at rest must not creep by the smallest of numbers.
        if ((at - start).LengthSquared() < 1e-9f)
            at = start;
        else
            Transform.Position += at - start;

        Velocity = Clock.Delta > 0 ? (at - start) / Clock.Delta : Vector3.Zero;
    }

    Stop Go(Vector3 at, Vector3 way)
    {
        var stop = Around.Go(at, way);
        if (stop.IsHit && touched.Count < 8)
            touched.Add(new Contact(stop.Obstacle!, at + way * stop.Way - stop.Away * radius, stop.Away));

        return stop;
    }

    internal void TellTouches()
    {
        foreach (var touch in touched)
            Touches.Note(this, touch.Other, touch.Point, touch.Normal);
    }

    /// <summary>Goes a level way, along walls and up slopes.</summary>
    Vector3 Walk(Vector3 at, Vector3 way, out bool isBlocked)
    {
        isBlocked = false;
        var wanted = way;
        var (wall, ground) = (Vector3.Zero, Vector3.Zero);
        for (var i = 0; i < 6 && way.LengthSquared() > 1e-10f; i++)
        {
            var stop = Go(at, way);
            at += way * stop.Way;
            if (!stop.IsHit)
                break;

            way *= 1 - stop.Way;
            var isCeiling = stop.Away.Y <= -Flat;
            if (stop.Away.Y >= Flat)
            {
                ground = stop.Away;
            }
            else if (isCeiling && ground == Vector3.Zero)
            {
                // Down along a sloping ceiling while the feet are free: so he gets back out of where a jump wedged him.
                way -= stop.Away * Vector3.Dot(way, stop.Away);
            }
            else
            {
                isBlocked = true;
                // Between ground and ceiling the wall is the line where the two come too near.
                var away = (isCeiling ? ground / ground.Y - stop.Away / stop.Away.Y : stop.Away) with { Y = 0 };
                if (away.LengthSquared() < 1e-8f)
                    break;

                away = Vector3.Normalize(away);
                way.Y = 0;
                way -= away * MathF.Min(0, Vector3.Dot(way, away));
                // In a corner the way along one wall leads into the other, or back where he came from.
                if ((wall != Vector3.Zero && Vector3.Dot(way, wall) < -1e-6f) || Vector3.Dot(way, wanted) <= 0)
                    break;

                wall = away;
            }

            if (ground != Vector3.Zero)
                way.Y = MathF.Max(isCeiling ? float.MinValue : 0, -(ground.X * way.X + ground.Z * way.Z) / ground.Y);
        }

        return at;
    }

    /// <summary>Tries to get over what is in the way by lifting the feet.</summary>
    bool TryStep(Vector3 from, Vector3 walked, Vector3 way, out Vector3 stepped)
    {
        var lift = new Vector3(0, StepHeight, 0);
        lift *= Go(from, lift).Way;
        stepped = Walk(from + lift, way, out _);
        var drop = lift with { Y = -(stepped.Y - from.Y) };
        var stop = Go(stepped, drop);
        stepped += drop * stop.Way;
        // The round end reaches over edges that are higher than it was lifted.
        var climbed = stepped.Y - from.Y + Measure().Thick * (1 - stop.Away.Y);
        var holds = stop.Away.Y >= Foothold || (IsGrounded && Around.HasGround(stepped, StepHeight));
        return stop.IsHit && stop.Flatness >= Flat && climbed <= StepHeight + 1e-3f && holds
            && Vector3.Dot(stepped - walked, way) > 1e-4f * way.Length();
    }

    /// <summary>Goes down by a height, or as far as the ground; somebody who stood on the ground follows it down.</summary>
    Vector3 Fall(Vector3 at, float height)
    {
        if (IsGrounded)
        {
            var reach = new Vector3(0, -height - StepHeight, 0);
            var ground = Go(at, reach);
            if (ground.IsHit && ground.Flatness >= Flat && (ground.Away.Y >= Foothold || Around.HasGround(at, -reach.Y)))
                return at + reach * ground.Way;
        }

        // Looks a little deeper than he falls, so that one who has stopped can tell what holds him.
        var depth = MathF.Max(height, Surroundings.Gap);
        var lowest = Sink(at, depth, out var lands);
        var isWedged = at.Y - lowest.Y < depth * 0.1f;
        lowest = Vector3.Lerp(at, lowest, height / depth);
        IsGrounded = lands || isWedged;
        if (IsGrounded)
            return lowest;

        var below = Go(lowest, new Vector3(0, -Skin, 0));
        IsGrounded = below.IsHit && below.Flatness >= Flat && below.Away.Y >= Foothold;
        return lowest;
    }

    /// <summary>Goes down until he stands, past edges and along what is too steep.</summary>
    Vector3 Sink(Vector3 at, float height, out bool lands)
    {
        lands = false;
        var way = new Vector3(0, -height, 0);
        for (var i = 0; i < 4 && way.LengthSquared() > 1e-10f; i++)
        {
            var stop = Go(at, way);
            at += way * stop.Way;
            lands = stop.IsHit && stop.Flatness >= Flat && stop.Away.Y >= Foothold;
            if (!stop.IsHit || lands)
                break;

            way *= 1 - stop.Way;
            way -= stop.Away * Vector3.Dot(way, stop.Away);
        }

        return at;
    }
}
