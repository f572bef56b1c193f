using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// A body in the physics simulation. The fields of its component have priority: values set by the game between two
/// steps are applied, and so are moves of the object.
/// </summary>
sealed class BodyMotion
{
    /// <summary>In degrees per second. A faster spin only looks wrong.</summary>
    const float FastestSpin = 1000;

    /// <summary>Damping that keeps limbs from swinging like pendulums.</summary>
    const float LimbDrag = 4;

    readonly Body body;
    readonly Dictionary<ulong, Collider> shapes;
    readonly int solidColliders;
    readonly bool isKinematic;
    readonly Vector3? centreOfMass;

    /// <summary>The centre of mass in the space of the object.</summary>
    readonly Vector3 offset;

    Vector3 lastPosition, position;
    Quaternion lastTurn, turn;
    Vector3 seenPosition, seenVelocity, seenSpin;
    Quaternion seenTurn;
    bool isShownAtRest, wasMoved, isWaking;

    public BodyMotion(Body body, Dictionary<ulong, Collider> shapes)
    {
        this.body = body;
        this.shapes = shapes;
        solidColliders = body.SolidColliders;
        isKinematic = body.IsKinematic;
        centreOfMass = body.CentreOfMass;
        seenPosition = body.Transform.Position;
        seenTurn = body.Transform.Rotation;
        var (sum, weight) = (Vector3.Zero, 0f);
        foreach (var collider in Colliders.All)
        {
            if (collider.Body != body || collider.IsTrigger)
                continue;

            ref readonly var solid = ref Colliders.SolidOf(collider);
            var size = solid.Half + new Vector3(solid.Radius + 1e-4f);
            var volume = size.X * size.Y * size.Z;
            sum += solid.Middle * volume;
            weight += volume;
        }

        var middle = centreOfMass is { } given ? body.Transform.ToWorld(given)
            : weight > 0 ? sum / weight
            : seenPosition;
        offset = Vector3.Transform(middle - seenPosition, Quaternion.Inverse(seenTurn));
        Rigid = Bodies.Simulation.CreateRigidBody();
        Rigid.Position = middle;
        Rigid.Orientation = seenTurn;
        foreach (var collider in Colliders.All)
        {
            if (collider.Body != body || collider.IsTrigger)
                continue;

            foreach (var shape in Fixture.ShapesOf(collider, middle, seenTurn))
            {
                Rigid.AddShape(shape, MassInertiaUpdateMode.Preserve);
                shapes[shape.ShapeId] = collider;
            }
        }

        // In radians and metres per second. Slower bodies come to rest, so that a fallen figure doesn't twitch for
        // ever.
        Rigid.DeactivationThreshold = (1, 0.15f);
        Rigid.DeactivationTime = TimeSpan.FromSeconds(0.5);
        Rigid.SetMassInertia(MathF.Max(1e-3f, body.Mass));
        Rigid.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (!isKinematic)
            Rigid.BeginCollide += Tell;

        lastPosition = seenPosition;
        lastTurn = seenTurn;
        position = seenPosition;
        turn = seenTurn;
    }

    public RigidBody Rigid { get; }

    /// <summary>Whether it still matches its component. If not, it must be created again.</summary>
    public bool Fits =>
        solidColliders == body.SolidColliders && isKinematic == body.IsKinematic && centreOfMass == body.CentreOfMass;

    public bool IsFree => !isKinematic;

    /// <summary>Whether a joint connects it to another body.</summary>
    public bool IsTied { get; set; }

    public bool IsAwake =>
        IsFree && Rigid.IsActive || isWaking || HasMoved || body.Velocity != seenVelocity || body.Spin != seenSpin
        || body.Force != Vector3.Zero || body.Torque != Vector3.Zero;

    bool HasMoved => body.Transform.Position != seenPosition || body.Transform.Rotation != seenTurn;

    public void SetAwake(bool awake)
    {
        // The physics library applies this in its next step, so that step must run.
        isWaking = awake && IsFree;
        Rigid.SetActivationState(awake);
    }

    public void End()
    {
        foreach (var shape in Rigid.Shapes)
            shapes.Remove(shape.ShapeId);

        Bodies.Simulation.Remove(Rigid);
    }

    public void BeforeStep()
    {
        if (isKinematic)
        {
            FollowObject();
            return;
        }

        if (HasMoved)
        {
            position = body.Transform.Position;
            turn = body.Transform.Rotation;
            lastPosition = position;
            lastTurn = turn;
            Rigid.Position = position + Vector3.Transform(offset, turn);
            Rigid.Orientation = turn;
        }

        Set();
        if (body.Force != Vector3.Zero)
            body.Velocity += body.Force * (Clock.StepDelta / MathF.Max(1e-3f, body.Mass));

        if (body.Torque != Vector3.Zero)
        {
            JVector change = body.Torque * Clock.StepDelta;
            var inertia = (JMatrix)Rigid.Data.InverseInertiaWorld;
            body.Spin += (Vector3)JVector.Transform(change, inertia) * (180 / MathF.PI);
        }

        body.Force = Vector3.Zero;
        body.Torque = Vector3.Zero;
        if (body.Spin.Length() > FastestSpin)
            body.Spin *= FastestSpin / body.Spin.Length();

        if (body.Velocity != seenVelocity)
            Rigid.Velocity = body.Velocity;

        if (body.Spin != seenSpin)
            Rigid.AngularVelocity = body.Spin * (MathF.PI / 180);

        if (body.Wheels.Count > 0 && (Rigid.IsActive || isWaking))
            Chassis.Step(body, Rigid, position);
    }

    void Set()
    {
        if (Rigid.AffectedByGravity != body.UseGravity)
            Rigid.AffectedByGravity = body.UseGravity;

        if (Rigid.EnableCcd != body.IsFast)
            Rigid.EnableCcd = body.IsFast;

        Rigid.Friction = body.Friction;
        Rigid.Restitution = Math.Clamp(body.Bounce, 0, 1);
        Rigid.Damping = (Math.Clamp(body.Drag * Clock.StepDelta, 0, 1),
            Math.Clamp(MathF.Max(body.SpinDrag, IsTied ? LimbDrag : 0) * Clock.StepDelta, 0, 1));
    }

    /// <summary>Moves to the object's position with a velocity, so that it pushes what is in the way.</summary>
    void FollowObject()
    {
        seenPosition = body.Transform.Position;
        seenTurn = body.Transform.Rotation;
        var way = seenPosition + Vector3.Transform(offset, seenTurn) - (Vector3)Rigid.Position;
        if (way.Length() > 2)
        {
            Rigid.Position = (Vector3)Rigid.Position + way;
            Rigid.Velocity = JVector.Zero;
        }
        else
        {
            Rigid.Velocity = way / Clock.StepDelta;
        }

        if ((Quaternion)Rigid.Orientation != seenTurn)
            Rigid.Orientation = seenTurn;
    }

    public void AfterStep()
    {
        if (isKinematic)
            return;

        isWaking = false;
        lastPosition = position;
        lastTurn = turn;
        turn = Quaternion.Normalize(Rigid.Orientation);
        position = (Vector3)Rigid.Position - Vector3.Transform(offset, turn);
        body.Velocity = seenVelocity = Rigid.IsActive ? Rigid.Velocity : Vector3.Zero;
        body.Spin = seenSpin = Rigid.IsActive ? (Vector3)Rigid.AngularVelocity * (180 / MathF.PI) : Vector3.Zero;
        isShownAtRest = false;
        Show(position, turn);
    }

    /// <summary>Detects whether the game moved the object, before bodies above it are updated.</summary>
    public void NoteMoves() => wasMoved = HasMoved;

    /// <summary>Shows the object between its last two positions.</summary>
    public void Blend(float share)
    {
        if (isKinematic || isShownAtRest || wasMoved)
            return;

        isShownAtRest = position == lastPosition && turn == lastTurn;
        Show(Vector3.Lerp(lastPosition, position, share), Quaternion.Slerp(lastTurn, turn, share));
        if (!Rigid.IsActive)
        {
            lastPosition = position;
            lastTurn = turn;
        }
    }

    void Show(Vector3 at, Quaternion turned)
    {
        body.Transform.Position = at;
        body.Transform.Rotation = turned;
        seenPosition = body.Transform.Position;
        seenTurn = body.Transform.Rotation;
    }

    /// <summary>Records its contacts for the components that listen for them.</summary>
    public void TellTouches()
    {
        if (isKinematic)
            return;

        foreach (var arbiter in Rigid.Contacts)
            Tell(arbiter);
    }

    /// <summary>A fast body may touch something and leave it within the same step.</summary>
    void Tell(Arbiter arbiter)
    {
        ref var data = ref arbiter.Handle.Data;
        var used = data.UsageMask & ContactData.MaskContactAll;
        if (used == 0 || !shapes.TryGetValue(data.Key.Key1, out var mine)
            || !shapes.TryGetValue(data.Key.Key2, out var other))
            return;

        if (!ReferenceEquals(mine.Body, body))
            (mine, other) = (other, mine);

        ref var contact = ref (used & ContactData.MaskContact0) != 0 ? ref data.Contact0
            : ref (used & ContactData.MaskContact1) != 0 ? ref data.Contact1
            : ref (used & ContactData.MaskContact2) != 0 ? ref data.Contact2 : ref data.Contact3;
        // The library's normal points from the first body to the second.
        var normal = arbiter.Body1 == Rigid ? -(Vector3)contact.Normal : (Vector3)contact.Normal;
        // Make nearly level ground exactly level, so that game code can test for it.
        if (MathF.Abs(normal.Y) > 0.9998f)
            normal = new Vector3(0, MathF.Sign(normal.Y), 0);

        Touches.Note(mine, other, (Vector3)arbiter.Body1.Position + (Vector3)contact.RelativePosition1, normal);
    }
}
