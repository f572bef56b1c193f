using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// A body in the physics simulation. The fields of its component have priority: values set by the game between two
/// steps are applied, and so are moves of the object.
/// </summary>
sealed partial class BodyMotion
{
    /// <summary>In degrees per second. A faster spin only looks wrong.</summary>
    const float MaxSpin = 1000;

    readonly Body body;

    /// <summary>The collider of each shape in the simulation, shared by all bodies.</summary>
    readonly Dictionary<ulong, Collider> shapes;

    // The settings of the component when this was created.
    readonly int solidColliders;
    readonly bool isKinematic;
    readonly Vector3? centreOfMass;

    /// <summary>The centre of mass in the space of the object.</summary>
    readonly Vector3 offset;

    /// <summary>The state after the last two steps.</summary>
    Vector3 lastPosition, position;
    Quaternion lastRotation, rotation;

    /// <summary>The values that this class has written last. Any difference comes from the game.</summary>
    Vector3 knownPosition, knownVelocity, knownSpin;
    Quaternion knownRotation;

    /// <summary>Whether the object is displayed at its final position, so that it needs no interpolation.</summary>
    bool isShownAtRest;

    /// <summary>Whether the game has moved the object since the last step.</summary>
    bool wasMoved;

    /// <summary>Whether the body will wake up in the next step.</summary>
    bool isWaking;

    public BodyMotion(Body body, Dictionary<ulong, Collider> shapes)
    {
        this.body = body;
        this.shapes = shapes;
        solidColliders = body.SolidColliders;
        isKinematic = body.IsKinematic;
        centreOfMass = body.CentreOfMass;
        knownPosition = body.Transform.Position;
        knownRotation = body.Transform.Rotation;
        // The default centre of mass is the mean centre of all colliders, weighted by their approximate volumes.
        var sum = Vector3.Zero;
        var weight = 0f;
        foreach (var collider in Colliders.All)
        {
            if (collider.Body != body || collider.IsTrigger)
                continue;

            ref readonly var solid = ref Colliders.SolidOf(collider);
            var size = solid.HalfSize + new Vector3(solid.Radius + 1e-4f);
            var volume = size.X * size.Y * size.Z;
            sum += solid.Centre * volume;
            weight += volume;
        }

        var centre = knownPosition;
        if (centreOfMass is { } fixedCentre)
            centre = body.Transform.ToWorld(fixedCentre);
        else if (weight > 0)
            centre = sum / weight;

        offset = Vector3.Transform(centre - knownPosition, Quaternion.Inverse(knownRotation));
        Rigid = Bodies.Simulation.CreateRigidBody();
        Rigid.Tag = this;
        Rigid.Position = centre;
        Rigid.Orientation = knownRotation;
        foreach (var collider in Colliders.All)
        {
            if (collider.Body != body || collider.IsTrigger)
                continue;

            foreach (var shape in Fixture.ShapesOf(collider, centre, knownRotation))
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
            Rigid.BeginCollide += Report;

        lastPosition = knownPosition;
        lastRotation = knownRotation;
        position = knownPosition;
        rotation = knownRotation;
    }

    public RigidBody Rigid { get; }

    /// <summary>Whether it still matches its component. If not, it must be created again.</summary>
    public bool IsCurrent =>
        solidColliders == body.SolidColliders && isKinematic == body.IsKinematic && centreOfMass == body.CentreOfMass;

    public bool IsFree => !isKinematic;

    /// <summary>Whether a joint connects it to another body.</summary>
    public bool HasJoint { get; set; }

    public bool IsAwake => IsFree && Rigid.IsActive || isWaking || HasMoved || WasPushed;

    /// <summary>Whether the game has changed the speed or applied a force since the last step.</summary>
    bool WasPushed => body.Velocity != knownVelocity || body.Spin != knownSpin
        || body.Force != Vector3.Zero || body.Torque != Vector3.Zero;

    bool HasMoved => body.Transform.Position != knownPosition || body.Transform.Rotation != knownRotation;

    public void SetAwake(bool awake)
    {
        // The physics library applies this in its next step, so that step must run.
        isWaking = awake && IsFree;
        Rigid.SetActivationState(awake);
    }

    public void Remove()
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
            rotation = body.Transform.Rotation;
            lastPosition = position;
            lastRotation = rotation;
            Rigid.Position = position + Vector3.Transform(offset, rotation);
            Rigid.Orientation = rotation;
        }

        ApplySettings();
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
        if (body.Spin.Length() > MaxSpin)
            body.Spin *= MaxSpin / body.Spin.Length();

        if (Anchor is not null && Rigid.IsActive)
            LeaveWall(Anchor);

        if (body.Velocity != knownVelocity)
            Rigid.Velocity = body.Velocity;

        if (body.Spin != knownSpin)
            Rigid.AngularVelocity = body.Spin * (MathF.PI / 180);

        if (body.Wheels.Count > 0 && (Rigid.IsActive || isWaking))
            Chassis.Step(body, Rigid, position);
    }

    void ApplySettings()
    {
        if (Rigid.AffectedByGravity != body.UseGravity)
            Rigid.AffectedByGravity = body.UseGravity;

        if (Rigid.EnableCcd != body.IsFast)
            Rigid.EnableCcd = body.IsFast;

        Rigid.Friction = body.Friction;
        Rigid.Restitution = Math.Clamp(body.Bounce, 0, 1);
        var drag = body.Drag;
        var spinDrag = MathF.Max(body.SpinDrag, 0);
        if (HasJoint)
            SlowDown(ref drag, ref spinDrag);

        Rigid.Damping = (Math.Clamp(drag * Clock.StepDelta, 0, 1), Math.Clamp(spinDrag * Clock.StepDelta, 0, 1));
    }

    /// <summary>Moves to the object's position with a velocity, so that it pushes what is in the way.</summary>
    void FollowObject()
    {
        // An object that moves further than this in one step was teleported, and pushes nothing.
        const float maxStep = 2;
        knownPosition = body.Transform.Position;
        knownRotation = body.Transform.Rotation;
        var movement = knownPosition + Vector3.Transform(offset, knownRotation) - (Vector3)Rigid.Position;
        if (movement.Length() > maxStep)
        {
            Rigid.Position = (Vector3)Rigid.Position + movement;
            Rigid.Velocity = JVector.Zero;
        }
        else
        {
            Rigid.Velocity = movement / Clock.StepDelta;
        }

        if ((Quaternion)Rigid.Orientation != knownRotation)
            Rigid.Orientation = knownRotation;
    }

    public void AfterStep()
    {
        if (isKinematic)
            return;

        isWaking = false;
        lastPosition = position;
        lastRotation = rotation;
        rotation = Quaternion.Normalize(Rigid.Orientation);
        position = (Vector3)Rigid.Position - Vector3.Transform(offset, rotation);
        knownVelocity = Rigid.IsActive ? Rigid.Velocity : Vector3.Zero;
        knownSpin = Rigid.IsActive ? (Vector3)Rigid.AngularVelocity * (180 / MathF.PI) : Vector3.Zero;
        body.Velocity = knownVelocity;
        body.Spin = knownSpin;
        isShownAtRest = false;
        MoveObject(position, rotation);
    }

    /// <summary>
    /// Detects whether the game moved the object. Called for all bodies before the first <see cref="Interpolate"/>,
    /// because that also moves the objects below a body, which would look like a move by the game.
    /// </summary>
    public void DetectMoves() => wasMoved = HasMoved;

    /// <summary>Shows the object between its last two positions.</summary>
    public void Interpolate(float fraction)
    {
        if (isKinematic || isShownAtRest || wasMoved)
            return;

        isShownAtRest = position == lastPosition && rotation == lastRotation;
        MoveObject(Vector3.Lerp(lastPosition, position, fraction), Quaternion.Slerp(lastRotation, rotation, fraction));
        // A body at rest gets no more steps, so from now on show it at its final position.
        if (!Rigid.IsActive)
        {
            lastPosition = position;
            lastRotation = rotation;
        }
    }

    void MoveObject(Vector3 newPosition, Quaternion newRotation)
    {
        body.Transform.Position = newPosition;
        body.Transform.Rotation = newRotation;
        knownPosition = body.Transform.Position;
        knownRotation = body.Transform.Rotation;
    }

    /// <summary>Records its contacts for the components that listen for them.</summary>
    public void ReportContacts()
    {
        if (isKinematic)
            return;

        foreach (var arbiter in Rigid.Contacts)
            Report(arbiter);
    }

    /// <summary>
    /// Records a contact. Also called when a contact begins, because a fast body may touch something and leave it
    /// within the same step.
    /// </summary>
    void Report(Arbiter arbiter)
    {
        ref var data = ref arbiter.Handle.Data;
        var used = data.UsageMask & ContactData.MaskContactAll;
        if (used == 0)
            return;

        if (!shapes.TryGetValue(data.Key.Key1, out var ownCollider))
            return;

        if (!shapes.TryGetValue(data.Key.Key2, out var otherCollider))
            return;

        if (!ReferenceEquals(ownCollider.Body, body))
            (ownCollider, otherCollider) = (otherCollider, ownCollider);

        // Use the first of the four possible contact points that is set.
        ref var contact = ref data.Contact3;
        if ((used & ContactData.MaskContact0) != 0)
            contact = ref data.Contact0;
        else if ((used & ContactData.MaskContact1) != 0)
            contact = ref data.Contact1;
        else if ((used & ContactData.MaskContact2) != 0)
            contact = ref data.Contact2;

        // The library's normal points from the first body to the second. The recorded one points to this body.
        var normal = arbiter.Body1 == Rigid ? -(Vector3)contact.Normal : (Vector3)contact.Normal;
        // Make nearly level ground exactly level, so that game code can test for it.
        if (MathF.Abs(normal.Y) > 0.9998f)
            normal = new Vector3(0, MathF.Sign(normal.Y), 0);

        var point = (Vector3)arbiter.Body1.Position + (Vector3)contact.RelativePosition1;
        Touches.Record(ownCollider, otherCollider, point, normal);
    }
}
