using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// Simulates loose bodies. The simulation contains only what they need: freely falling bodies and solid objects that
/// they can hit, but no triggers and no bones of living characters. It is created when the first body is needed.
/// </summary>
static class Bodies
{
    /// <summary>A character and an object lighter than this, in kilograms, ignore each other.</summary>
    const float MinMass = 0.1f;

    static Jitter2.World? simulation;
    static readonly List<Body> Active = [];
    static readonly List<Fixture> Fixtures = [];

    /// <summary>The collider of each shape in the simulation, by the shape's id.</summary>
    static readonly Dictionary<ulong, Collider> Shapes = [];

    public static Jitter2.World Simulation => simulation!;

    public static void Add(Body body) => Active.Add(body);

    public static void Remove(Body body)
    {
        Active.Remove(body);
        body.Motion?.Remove();
        body.Motion = null;
    }

    public static void Step()
    {
        if (Active.Count == 0 && simulation is null)
            return;

        simulation ??= CreateSimulation();
        Colliders.Refresh();
        var isAwake = UpdateMotions();
        UpdateFixtures(isAwake);
        if (!isAwake)
            return;

        foreach (var body in Active)
            body.Motion?.BeforeStep();

        simulation.Step(Clock.StepDelta, multiThread: false);
        foreach (var body in Active)
            body.Motion?.AfterStep();

        foreach (var body in Active)
            body.Motion?.ReportContacts();
    }

    static Jitter2.World CreateSimulation() => new()
    {
        Gravity = new Vector3(0, -Physics.Gravity, 0),
        BroadPhaseFilter = new CollisionFilter(),
        NarrowPhaseFilter = new ContactFilter(),
    };

    /// <summary>
    /// Creates, replaces and removes simulated bodies so that they match their components, and steers the wheels.
    /// Returns whether any body moves.
    /// </summary>
    static bool UpdateMotions()
    {
        foreach (var body in Active)
            body.SolidColliders = 0;

        foreach (var collider in Colliders.All)
        {
            if (!collider.IsTrigger && collider.Body is { } body)
                body.SolidColliders++;
        }

        var isAwake = false;
        var hasNew = false;
        foreach (var body in Active)
        {
            // A kinematic body without solid colliders can't push anything.
            var isNeeded = body.SolidColliders > 0 || !body.IsKinematic;
            if (body.Motion is { } motion && (!isNeeded || !motion.IsCurrent))
            {
                motion.Remove();
                body.Motion = null;
            }

            if (isNeeded && body.Motion is null)
            {
                body.Motion = new BodyMotion(body, Shapes);
                hasNew = true;
            }

            foreach (var wheel in body.Wheels)
            {
                wheel.Steer();
                if (wheel.MotorTorque != 0)
                    body.Wake();
            }

            isAwake |= body.Motion?.IsAwake == true;
        }

        if (hasNew)
            ConnectJoints();

        return isAwake;
    }

    /// <summary>Called when a body was created or replaced in the simulation, which removes its joints.</summary>
    static void ConnectJoints()
    {
        foreach (var body in Active)
        {
            body.Root = Joint.RootOf(body);
            if (body.Motion is not null && body.Get<Joint>() is { IsActive: true } joint)
                joint.Connect(body);
        }
    }

    /// <summary>
    /// Creates and moves the fixtures that loose bodies collide with. Characters only count while a body moves.
    /// </summary>
    static void UpdateFixtures(bool isAwake)
    {
        foreach (var collider in Colliders.All)
        {
            var isCharacter = collider is CharacterBody;
            var needsFixture = isCharacter ? isAwake : collider.Body == null;
            if (collider.IsTrigger || !needsFixture)
                continue;

            if (collider.Fixture is null)
            {
                collider.Fixture = new Fixture(collider, Shapes);
                Fixtures.Add(collider.Fixture);
            }
            else
            {
                collider.Fixture.Follow(Shapes);
            }
        }

        for (var i = Fixtures.Count - 1; i >= 0; i--)
        {
            if (Fixtures[i].IsNeeded)
                continue;

            Fixtures[i].Remove(Shapes);
            Fixtures[i].Collider.Fixture = null;
            Fixtures.RemoveAt(i);
        }
    }

    /// <summary>Shows all bodies between their last two positions.</summary>
    public static void Interpolate(float fraction)
    {
        foreach (var body in Active)
            body.Motion?.DetectMoves();

        foreach (var body in Active)
            body.Motion?.Interpolate(fraction);
    }

    /// <summary>Called when two colliders start or stop ignoring each other.</summary>
    public static void Wake(Collider one, Collider other)
    {
        one.Body?.Wake();
        other.Body?.Wake();
    }

    public static void Reset()
    {
        foreach (var body in Active)
            body.Motion = null;

        foreach (var fixture in Fixtures)
            fixture.Collider.Fixture = null;

        Active.Clear();
        Fixtures.Clear();
        Shapes.Clear();
        simulation?.Dispose();
        simulation = null;
    }

    sealed class CollisionFilter : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy one, IDynamicTreeProxy other)
        {
            var collider = ColliderOf(one);
            var otherCollider = ColliderOf(other);
            if (collider is null || otherCollider is null || Physics.IsIgnored(collider, otherCollider))
                return false;

            if (collider is CharacterBody)
                return TouchesCharacter(collider, otherCollider);

            if (otherCollider is CharacterBody)
                return TouchesCharacter(otherCollider, collider);

            // Bodies in the same chain of joints don't collide with each other.
            return collider.Body is not { } body || otherCollider.Body is not { } otherBody
                || body.Root != otherBody.Root;
        }

        static Collider? ColliderOf(IDynamicTreeProxy proxy) =>
            proxy is RigidBodyShape shape ? Shapes.GetValueOrDefault(shape.ShapeId) : null;

        static bool TouchesCharacter(Collider character, Collider other)
        {
            if (other.Body is not { Mass: >= MinMass, PassesCharacters: false })
                return false;

            var isPartOfCharacter = other.Transform.IsBelow(character.Transform);
            return !isPartOfCharacter;
        }
    }

    /// <summary>
    /// Ignores contacts that keep a limb in a wall, and those of a vehicle that drives over a fallen figure. The
    /// library's own filter decides about the rest.
    /// </summary>
    sealed class ContactFilter : INarrowPhaseFilter
    {
        readonly TriangleEdgeCollisionFilter next = new();

        public bool Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB,
            ref JVector normal, ref float penetration)
        {
            // The contact pushes the second shape along the normal, and the first one against it.
            var first = shapeA.RigidBody.Tag as BodyMotion;
            var second = shapeB.RigidBody.Tag as BodyMotion;
            if (first?.IsPushedIn(-(Vector3)normal) == true || second?.IsPushedIn(normal) == true)
                return false;

            if (BodyMotion.IsRunOver(first, second, penetration) || BodyMotion.IsRunOver(second, first, penetration))
                return false;

            return next.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration);
        }
    }
}
