using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Ironveil.Engine;

/// <summary>
/// Simulates loose bodies. The simulation contains only what they need: freely falling bodies and solid objects that
/// they can hit, but no triggers and no bones of living characters. Without bodies it doesn't exist.
/// </summary>
static class Bodies
{
    /// <summary>A character and an object lighter than this, in kilograms, ignore each other.</summary>
    const float Tiny = 0.1f;

    static Jitter2.World? simulation;
    static readonly List<Body> Live = [];
    static readonly List<Fixture> Fixtures = [];
    static readonly Dictionary<ulong, Collider> Shapes = [];

    public static Jitter2.World Simulation => simulation!;

    public static void Add(Body body) => Live.Add(body);

    public static void Remove(Body body)
    {
        Live.Remove(body);
        body.Motion?.End();
        body.Motion = null;
    }

    public static void Step()
    {
        if (Live.Count == 0 && simulation is null)
            return;

        simulation ??= Make();
        Colliders.Refresh();
        var isAwake = MatchMotions();
        MatchFixtures(isAwake);
        if (!isAwake)
            return;

        foreach (var body in Live)
            body.Motion?.BeforeStep();

        simulation.Step(Clock.StepDelta, false);
        foreach (var body in Live)
            body.Motion?.AfterStep();

        foreach (var body in Live)
            body.Motion?.TellTouches();
    }

    static Jitter2.World Make() => new()
    {
        Gravity = new Vector3(0, -Physics.Gravity, 0),
        BroadPhaseFilter = new Encounters(),
    };

    /// <summary>Applies the velocities set in the components' fields. Returns whether any body moves.</summary>
    static bool MatchMotions()
    {
        foreach (var body in Live)
            body.SolidColliders = 0;

        foreach (var collider in Colliders.All)
        {
            if (!collider.IsTrigger && collider.Body is { } body)
                body.SolidColliders++;
        }

        var (isAwake, hasNew) = (false, false);
        foreach (var body in Live)
        {
            var isWanted = body.SolidColliders > 0 || !body.IsKinematic;
            if (body.Motion is { } motion && (!isWanted || !motion.Fits))
            {
                motion.End();
                body.Motion = null;
            }

            if (isWanted && body.Motion is null)
            {
                body.Motion = new BodyMotion(body, Shapes);
                hasNew = true;
            }

            foreach (var wheel in body.Wheels)
            {
                wheel.Turn();
                if (wheel.MotorTorque != 0)
                    body.Wake();
            }

            isAwake |= body.Motion?.IsAwake == true;
        }

        if (hasNew)
            TieJoints();

        return isAwake;
    }

    static void TieJoints()
    {
        foreach (var body in Live)
        {
            body.Root = Joint.RootOf(body);
            if (body.Motion is not null && body.Get<Joint>() is { IsActive: true } joint)
                joint.Tie(body);
        }
    }

    /// <summary>
    /// Creates and moves the fixtures that loose bodies collide with. Characters only count while a body moves.
    /// </summary>
    static void MatchFixtures(bool isAwake)
    {
        foreach (var collider in Colliders.All)
        {
            var isCharacter = collider is CharacterBody;
            if (collider.IsTrigger || (!isCharacter && collider.Body != null) || (isCharacter && !isAwake))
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

            Fixtures[i].End(Shapes);
            Fixtures[i].Collider.Fixture = null;
            Fixtures.RemoveAt(i);
        }
    }

    public static void Blend(float share)
    {
        foreach (var body in Live)
            body.Motion?.NoteMoves();

        foreach (var body in Live)
            body.Motion?.Blend(share);
    }

    public static void Wake(Collider one, Collider other)
    {
        one.Body?.Wake();
        other.Body?.Wake();
    }

    public static void Reset()
    {
        foreach (var body in Live)
            body.Motion = null;

        foreach (var fixture in Fixtures)
            fixture.Collider.Fixture = null;

        Live.Clear();
        Fixtures.Clear();
        Shapes.Clear();
        simulation?.Dispose();
        simulation = null;
    }

    sealed class Encounters : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy one, IDynamicTreeProxy other)
        {
            if (one is not RigidBodyShape shape || other is not RigidBodyShape otherShape
                || !Shapes.TryGetValue(shape.ShapeId, out var collider)
                || !Shapes.TryGetValue(otherShape.ShapeId, out var otherCollider))
                return false;

            if (Physics.IsIgnored(collider, otherCollider))
                return false;

            if (collider is CharacterBody)
                return Notices(collider, otherCollider);

            if (otherCollider is CharacterBody)
                return Notices(otherCollider, collider);

            return collider.Body is not { } body || otherCollider.Body is not { } otherBody
                || body.Root != otherBody.Root;
        }

        static bool Notices(Collider character, Collider thing) =>
            thing.Body is { Mass: >= Tiny, PassesCharacters: false } && !thing.Transform.IsBelow(character.Transform);
    }
}
