using System.Numerics;

namespace Ironveil.Engine;

/// <summary>What keeps the limbs of a fallen figure from moving for ever.</summary>
sealed partial class BodyMotion
{
    /// <summary>Where the body has stayed, and for how many seconds.</summary>
    (Vector3 Place, float Time) stay;

    /// <summary>How much the figure is slowed down so that it comes to rest, from 0 to 1.</summary>
    float calm;

    /// <summary>
    /// If a wall separates this limb from the rest of its figure: where, and the direction out of that wall.
    /// </summary>
    (Vector3 Point, Vector3 Normal)? wall;

    /// <summary>When a vehicle last drove over the figure, if this is its trunk.</summary>
    double runOverTime = double.NegativeInfinity;

    /// <summary>The body that this one hangs on, if it is a limb.</summary>
    public BodyMotion? Anchor { get; set; }

    Vector3 Centre => position + Vector3.Transform(offset, rotation);

    /// <summary>
    /// Whether a contact would push this limb further into the wall, or out at its far side. The joints would pull it
    /// back, and it would never come to rest. The ground always holds it.
    /// </summary>
    public bool IsPushedIn(Vector3 direction) =>
        wall is { Normal: var normal } && Vector3.Dot(direction, normal) < -0.1f && direction.Y < 0.5f;

    /// <summary>
    /// Whether a vehicle drives over a fallen figure. Contacts would drag the figure along. One that leans against a
    /// parked vehicle is held by it.
    /// </summary>
    /// <param name="depth">How far they overlap, in metres.</param>
    public static bool IsRunOver(BodyMotion? figure, BodyMotion? vehicle, float depth)
    {
        if (figure is not { HasJoint: true } || vehicle is not { body.PassesCharacters: true })
            return false;

        // In metres per second. A vehicle that follows reports has no speed, but soon overlaps the figure. A figure that
        // falls onto a parked vehicle overlaps it less.
        const float maxSpeed = 1;
        const float maxDepth = 0.2f;
        // In seconds. If the vehicle stops over the figure, all limbs must fall, or some would hold up the others.
        const float fallTime = 0.2f;
        var trunk = figure.body.Root?.Motion ?? figure;
        if (vehicle.body.Velocity.Length() > maxSpeed || depth > maxDepth)
            trunk.runOverTime = Clock.Now;

        return Clock.Now - trunk.runOverTime < fallTime;
    }

    /// <summary>
    /// The arms and legs of a living character can reach into a wall. Once it falls, they slip out of it again.
    /// </summary>
    void LeaveWall(BodyMotion anchor)
    {
        if (anchor.wall is null)
            wall = WallBetween(anchor.Centre, position) ?? WallBetween(position, Centre);
        else
            wall = Vector3.Dot(Centre - anchor.wall.Value.Point, anchor.wall.Value.Normal) < 0 ? anchor.wall : null;

        // In metres per second.
        var slipSpeed = 1 - calm;
        if (wall is { Normal: var normal })
            body.Velocity += normal * MathF.Max(0, slipSpeed - Vector3.Dot(body.Velocity, normal));
    }

    static (Vector3 Point, Vector3 Normal)? WallBetween(Vector3 from, Vector3 to)
    {
        var distance = Vector3.Distance(from, to);
        var isHit = Colliders.Ray(from, (to - from) / MathF.Max(distance, 1e-6f), radius: 0, distance,
            Physics.Everything, out var hit, onlyFixed: true);
        return isHit ? (hit.Point, hit.Normal) : null;
    }

    /// <summary>
    /// Keeps limbs from swinging like pendulums, and brings a figure to rest that lies in one place but still twitches.
    /// </summary>
    void SlowDown(ref float drag, ref float spinDrag)
    {
        const float limbDrag = 4, restingDrag = 10, restingSpinDrag = 20;
        const float radius = 0.3f, delay = 1.5f;
        if (!Rigid.IsActive || Vector3.Distance(position, stay.Place) > radius)
            stay = (position, 0);

        stay.Time += Clock.StepDelta;
        calm = Anchor?.calm ?? Math.Clamp(stay.Time - delay, 0, 1);
        drag += calm * restingDrag;
        spinDrag = MathF.Max(spinDrag, limbDrag) + calm * restingSpinDrag;
    }
}
