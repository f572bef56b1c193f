using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An upright capsule that is moved by code, slides along walls and climbs steps. While it is disabled, its object
/// can be placed anywhere.
/// </summary>
public sealed class CharacterBody : Collider
{
    /// <summary>
    /// A character with nothing else below it can stand on an edge if the contact normal points up at least this
    /// much.
    /// </summary>
    const float Foothold = 0.5f;

    static readonly Surroundings Around = new();

    /// <summary>The contacts that stopped the last move.</summary>
    readonly List<Contact> touched = [];

    [Stored] float height = 2;
    [Stored] float radius = 0.3f;

    /// <summary>Maximum distance to the ground at which the character stands on it.</summary>
    public float Skin = 0.05f;
    public float StepHeight = 0.3f;

    /// <summary>The steepest ground it can stand on, in degrees.</summary>
    public float SlopeLimit = 45;

    /// <summary>Whether the last move ended on the ground.</summary>
    [NotStored] public bool IsGrounded;

    /// <summary>The actual movement of the last move, per second.</summary>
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

    /// <summary>The smallest vertical part of a contact normal that counts as ground.</summary>
    float Flat => MathF.Cos(Angles.Radians(SlopeLimit)) - 1e-3f;

    internal override Solid ToSolid()
    {
        var (thick, halfLine) = Measure();
        return new Solid(Transform.Position + Centre * Transform.Scale, Quaternion.Identity,
            new Vector3(0, halfLine, 0), thick);
    }

    (float Thick, float HalfLine) Measure()
    {
        var scale = Vector3.Abs(Transform.Scale);
        var thick = radius * MathF.Max(scale.X, scale.Z);
        return (thick, MathF.Max(0, height * scale.Y / 2 - thick));
    }

    /// <summary>
    /// Moves by a distance in metres, as far as obstacles allow. The speed over ground is the same on slopes and
    /// stairs at every frame rate, and a character that walks down stays on the ground.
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

        // Rounding errors must not move a character at rest.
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

    /// <summary>Moves horizontally, along walls and up slopes.</summary>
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
                // Slide down along a sloping ceiling while the feet are free, so that a jump can't leave the
                // character stuck.
                way -= stop.Away * Vector3.Dot(way, stop.Away);
            }
            else
            {
                isBlocked = true;
                // Between ground and ceiling, the obstacle is the line where they come too close.
                var away = (isCeiling ? ground / ground.Y - stop.Away / stop.Away.Y : stop.Away) with { Y = 0 };
                if (away.LengthSquared() < 1e-8f)
                    break;

                away = Vector3.Normalize(away);
                way.Y = 0;
                way -= away * MathF.Min(0, Vector3.Dot(way, away));
                // In a corner, sliding along one wall leads into the other one or back.
                if ((wall != Vector3.Zero && Vector3.Dot(way, wall) < -1e-6f) || Vector3.Dot(way, wanted) <= 0)
                    break;

                wall = away;
            }

            if (ground != Vector3.Zero)
                way.Y = MathF.Max(isCeiling ? float.MinValue : 0, -(ground.X * way.X + ground.Z * way.Z) / ground.Y);
        }

        return at;
    }

    /// <summary>Tries to climb over an obstacle by lifting the feet.</summary>
    bool TryStep(Vector3 from, Vector3 walked, Vector3 way, out Vector3 stepped)
    {
        var lift = new Vector3(0, StepHeight, 0);
        lift *= Go(from, lift).Way;
        stepped = Walk(from + lift, way, out _);
        var drop = lift with { Y = -(stepped.Y - from.Y) };
        var stop = Go(stepped, drop);
        stepped += drop * stop.Way;
        // The round end of the capsule gets over edges that are higher than it was lifted.
        var climbed = stepped.Y - from.Y + Measure().Thick * (1 - stop.Away.Y);
        var holds = stop.Away.Y >= Foothold || (IsGrounded && Around.HasGround(stepped, StepHeight));
        return stop.IsHit && stop.Flatness >= Flat && climbed <= StepHeight + 1e-3f && holds
            && Vector3.Dot(stepped - walked, way) > 1e-4f * way.Length();
    }

    /// <summary>
    /// Moves down by a height, or to the ground. A character that stood on the ground follows it down.
    /// </summary>
    Vector3 Fall(Vector3 at, float height)
    {
        if (IsGrounded)
        {
            var reach = new Vector3(0, -height - StepHeight, 0);
            var ground = Go(at, reach);
            if (ground.IsHit && ground.Flatness >= Flat
                && (ground.Away.Y >= Foothold || Around.HasGround(at, -reach.Y)))
                return at + reach * ground.Way;
        }

        // Look a little deeper than the fall, so that a character that has stopped knows what holds it.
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

    /// <summary>Moves down until it stands, past edges and along slopes that are too steep.</summary>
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
