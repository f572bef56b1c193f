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
    const float MinEdgeNormalY = 0.5f;

    const int MaxContacts = 8;

    static readonly Surroundings Obstacles = new();

    /// <summary>The contacts that stopped the last move.</summary>
    readonly List<Contact> contacts = [];

    /// <summary>
    /// The centre after the last move, or null if the character still overlapped something. If the centre is somewhere
    /// else now, the character was placed there, or has crouched or stood up.
    /// </summary>
    Vector3? freeCentre;

    [Stored] float height = 2;
    [Stored] float radius = 0.3f;

    /// <summary>Maximum distance to the ground at which the character stands on it.</summary>
    public float Skin = 0.05f;
    public float StepHeight = 0.3f;

    /// <summary>The steepest ground it can stand on, in degrees.</summary>
    public float SlopeLimit = 45;

    /// <summary>Whether the last move ended on the ground.</summary>
    [NotStored] public bool IsGrounded;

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

    Vector3 CentreInWorld => Transform.Position + Centre * Transform.Scale;

    /// <summary>The smallest vertical part of a contact normal that counts as ground.</summary>
    float MinGroundNormalY => MathF.Cos(Angles.Radians(SlopeLimit)) - 1e-3f;

    /// <summary>
    /// Whether the character can stand there, even if nothing else is below it. The surface must be flat enough. At its
    /// edge, the contact normal leans outwards, and the character slips off if it leans too far.
    /// </summary>
    bool CanStandOn(MoveResult result) =>
        result.IsHit && result.Flatness >= MinGroundNormalY && result.Normal.Y >= MinEdgeNormalY;

    internal override Solid ToSolid()
    {
        var (scaledRadius, halfLength) = Measure();
        return new Solid(CentreInWorld, Quaternion.Identity, new Vector3(0, halfLength, 0), scaledRadius);
    }

    (float Radius, float HalfLength) Measure()
    {
        var scale = Vector3.Abs(Transform.Scale);
        var scaledRadius = radius * MathF.Max(scale.X, scale.Z);
        return (scaledRadius, MathF.Max(0, height * scale.Y / 2 - scaledRadius));
    }

    /// <summary>
    /// Moves by a distance in metres, as far as obstacles allow. The speed over ground is the same on slopes and
    /// stairs at every frame rate, and a character that walks down stays on the ground.
    /// </summary>
    public void Move(Vector3 movement)
    {
        if (!IsActive || !float.IsFinite(movement.LengthSquared()))
            return;

        var start = CentreInWorld;
        var (scaledRadius, halfLength) = Measure();
        contacts.Clear();
        var reach = Vector3.Abs(movement) + new Vector3(StepHeight + Skin);
        Obstacles.Collect(this, start, halfLength, scaledRadius, reach);

        var isFree = start == freeCentre;
        var position = Obstacles.ResolveOverlaps(start, ref isFree);
        var horizontal = new Vector3(movement.X, 0, movement.Z);
        if (movement.Y > 0)
        {
            var rise = new Vector3(0, movement.Y, 0);
            position += rise * Sweep(position, rise).Fraction;
            position = Walk(position, horizontal, out _);
            IsGrounded = false;
        }
        else
        {
            var walked = Walk(position, horizontal, out var isBlocked);
            if (isBlocked && TryStep(position, walked, horizontal, out var stepped))
                walked = stepped;

            position = Fall(walked, -movement.Y, horizontal);
        }

        // Rounding errors must not move a character at rest.
        if ((position - start).LengthSquared() < 1e-9f)
            position = start;
        else
            Transform.Position += position - start;

        freeCentre = isFree ? CentreInWorld : null;
    }

    /// <summary>Finds the first obstacle on the way, and remembers it as a contact.</summary>
    MoveResult Sweep(Vector3 position, Vector3 movement)
    {
        var result = Obstacles.Sweep(position, movement);
        if (result.IsHit && contacts.Count < MaxContacts)
        {
            // Only a rough point, which ignores the length of the capsule. Nothing uses it.
            var point = position + movement * result.Fraction - result.Normal * radius;
            contacts.Add(new Contact(result.Obstacle!, point, result.Normal));
        }

        return result;
    }

    internal void ReportContacts()
    {
        foreach (var contact in contacts)
            Touches.Record(this, contact.Other, contact.Point, contact.Normal);
    }

    /// <summary>
    /// Moves horizontally, along walls and up slopes. At each obstacle, the remaining movement is turned so that it
    /// leads along it.
    /// </summary>
    Vector3 Walk(Vector3 position, Vector3 movement, out bool isBlocked)
    {
        isBlocked = false;
        var requested = movement;
        // The normals of the last wall and of the ground that it touched on the way, or zero.
        var wall = Vector3.Zero;
        var ground = Vector3.Zero;
        const int maxTurns = 6;
        for (var i = 0; i < maxTurns && movement.LengthSquared() > 1e-10f; i++)
        {
            var result = Sweep(position, movement);
            position += movement * result.Fraction;
            if (!result.IsHit)
                break;

            movement *= 1 - result.Fraction;
            var isGround = result.Normal.Y >= MinGroundNormalY;
            var isCeiling = result.Normal.Y <= -MinGroundNormalY;
            if (isGround)
            {
                ground = result.Normal;
            }
            else if (isCeiling && ground == Vector3.Zero)
            {
                // Slide down along a sloping ceiling while the feet are free, so that a jump can't leave the
                // character stuck.
                movement -= result.Normal * Vector3.Dot(movement, result.Normal);
            }
            else
            {
                isBlocked = true;
                // A wall, or a ceiling above the ground. Where those two come too close, they stop the character like
                // a wall. The difference of their slopes points to where they are further apart.
                var normal = isCeiling ? ground / ground.Y - result.Normal / result.Normal.Y : result.Normal;
                normal.Y = 0;
                if (normal.LengthSquared() < 1e-8f)
                    break;

                normal = Vector3.Normalize(normal);
                // Remove the part of the movement that leads into the wall.
                movement.Y = 0;
                movement -= normal * MathF.Min(0, Vector3.Dot(movement, normal));
                // In a corner, sliding along one wall leads into the other one or back, so stop there.
                var entersOtherWall = wall != Vector3.Zero && Vector3.Dot(movement, wall) < -1e-6f;
                if (entersOtherWall || Vector3.Dot(movement, requested) <= 0)
                    break;

                wall = normal;
            }

            if (ground != Vector3.Zero)
            {
                // Uphill, follow the slope. Downhill, stay level, because Fall then moves the character down to the
                // ground. Only a ceiling forces it to follow the slope down at once.
                var climb = -(ground.X * movement.X + ground.Z * movement.Z) / ground.Y;
                movement.Y = isCeiling ? climb : MathF.Max(0, climb);
            }
        }

        return position;
    }

    /// <summary>Tries to climb over an obstacle by lifting the feet.</summary>
    bool TryStep(Vector3 from, Vector3 walked, Vector3 movement, out Vector3 stepped)
    {
        var lift = new Vector3(0, StepHeight, 0);
        lift *= Sweep(from, lift).Fraction;
        stepped = Walk(from + lift, movement, out _);
        var drop = new Vector3(0, from.Y - stepped.Y, 0);
        var result = Sweep(stepped, drop);
        stepped += drop * result.Fraction;
        // From the old feet. The round end of the capsule touches an edge above its own lowest point.
        var edgeHeight = stepped.Y - from.Y + Measure().Radius * (1 - result.Normal.Y);
        var isSupported = result.Normal.Y >= MinEdgeNormalY || (IsGrounded && HasFooting(stepped, StepHeight, movement));
        var isOnGround = result.IsHit && result.Flatness >= MinGroundNormalY && isSupported;
        var getsFurther = Vector3.Dot(stepped - walked, movement) > 1e-4f * movement.Length();
        return isOnGround && edgeHeight <= StepHeight + 1e-3f && getsFurther;
    }

    /// <summary>
    /// On an edge, the contact normal may lean too far to stand on. A character that comes from the ground still doesn't
    /// slip off if there is ground below its centre, or just before it on its way: on steep stairs, it touches the next
    /// step before its centre is above the last one.
    /// </summary>
    bool HasFooting(Vector3 position, float maxDistance, Vector3 movement)
    {
        if (Obstacles.HasGround(position, maxDistance))
            return true;

        var length = movement.Length();
        return length > 0 && Obstacles.HasGround(position + movement * (radius / 2 / length), maxDistance);
    }

    /// <summary>
    /// Moves down by a height, or to the ground. A character that stood on the ground follows it down.
    /// </summary>
    /// <param name="movement">The horizontal part of the movement.</param>
    Vector3 Fall(Vector3 position, float height, Vector3 movement)
    {
        if (IsGrounded)
        {
            var reach = new Vector3(0, -height - StepHeight, 0);
            var ground = Sweep(position, reach);
            var isFlat = ground.IsHit && ground.Flatness >= MinGroundNormalY;
            if (isFlat && (ground.Normal.Y >= MinEdgeNormalY || HasFooting(position, -reach.Y, movement)))
                return position + reach * ground.Fraction;
        }

        // Look down at least a centimetre, so that a character that has stopped falling still finds what holds it.
        var depth = MathF.Max(height, Surroundings.Gap);
        var lowest = SlideDown(position, depth, out var hasLanded);
        // Between two steep slopes, it hardly sinks any further. It must be able to jump out.
        var isWedged = position.Y - lowest.Y < depth * 0.1f;
        // Take back what was deeper than the fall.
        lowest = Vector3.Lerp(position, lowest, height / depth);
        IsGrounded = hasLanded || isWedged;
        if (IsGrounded)
            return lowest;

        var below = Sweep(lowest, new Vector3(0, -Skin, 0));
        IsGrounded = CanStandOn(below);
        return lowest;
    }

    /// <summary>Moves down until it stands, past edges and along slopes that are too steep.</summary>
    Vector3 SlideDown(Vector3 position, float height, out bool hasLanded)
    {
        hasLanded = false;
        var movement = new Vector3(0, -height, 0);
        const int maxTurns = 4;
        for (var i = 0; i < maxTurns && movement.LengthSquared() > 1e-10f; i++)
        {
            var result = Sweep(position, movement);
            position += movement * result.Fraction;
            hasLanded = CanStandOn(result);
            if (!result.IsHit || hasLanded)
                break;

            movement *= 1 - result.Fraction;
            movement -= result.Normal * Vector3.Dot(movement, result.Normal);
        }

        return position;
    }
}
