using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// Something in the simulation that bodies can hit but not move: a collider that belongs to no body, or a character.
/// </summary>
sealed class Fixture
{
    readonly bool isCharacter;
    RigidBody rigid;

    /// <summary>The collider's change count when this fixture was last updated.</summary>
    int knownChangeCount;

    /// <summary>Half the size of the collider when the rigid body was built.</summary>
    Vector3 builtHalfSize;

    /// <param name="shapes">The collider of each shape in the simulation. This fixture adds its own.</param>
    public Fixture(Collider collider, Dictionary<ulong, Collider> shapes)
    {
        Collider = collider;
        isCharacter = collider is CharacterBody;
        rigid = Build(shapes);
    }

    public Collider Collider { get; }

    public bool IsNeeded => Collider.Slot >= 0 && !Collider.IsTrigger && (isCharacter || Collider.Body == null);

    RigidBody Build(Dictionary<ulong, Collider> shapes)
    {
        var result = Bodies.Simulation.CreateRigidBody();
        result.MotionType = isCharacter ? MotionType.Kinematic : MotionType.Static;
        ref readonly var solid = ref Colliders.SolidOf(Collider);
        knownChangeCount = Collider.ChangeCount;
        builtHalfSize = solid.HalfSize;
        var (centre, rotation) = Collider is MeshCollider
            ? (Vector3.Zero, Quaternion.Identity)
            : (solid.Centre, solid.Rotation);
        result.Position = centre;
        result.Orientation = rotation;
        result.AddShapes(ShapesOf(Collider, centre, rotation), MassInertiaUpdateMode.Preserve);
        foreach (var shape in result.Shapes)
            shapes[shape.ShapeId] = Collider;

        return result;
    }

    /// <summary>Moves to the current position of the collider.</summary>
    public void Follow(Dictionary<ulong, Collider> shapes)
    {
        if (knownChangeCount == Collider.ChangeCount)
        {
            if (isCharacter && rigid.Velocity != JVector.Zero)
                rigid.Velocity = JVector.Zero;

            return;
        }

        knownChangeCount = Collider.ChangeCount;
        ref readonly var solid = ref Colliders.SolidOf(Collider);
        // Building it again is slow, so small changes of size are ignored.
        var hasNewSize = (solid.HalfSize - builtHalfSize).Length() > 0.1f;
        if (Collider is MeshCollider || hasNewSize)
        {
            Remove(shapes);
            rigid = Build(shapes);
            return;
        }

        // A character that moves further than this in one step was teleported, and pushes nothing.
        const float maxStep = 1;
        var movement = solid.Centre - (Vector3)rigid.Position;
        if (isCharacter && movement.Length() < maxStep)
        {
            // With a velocity, it pushes what is in the way.
            rigid.Velocity = movement / Clock.StepDelta;
            return;
        }

        rigid.Position = solid.Centre;
        rigid.Orientation = solid.Rotation;
    }

    public void Remove(Dictionary<ulong, Collider> shapes)
    {
        foreach (var shape in rigid.Shapes)
            shapes.Remove(shape.ShapeId);

        Bodies.Simulation.Remove(rigid);
    }

    /// <summary>The shapes of a collider in the space of a body at that position.</summary>
    public static IEnumerable<RigidBodyShape> ShapesOf(Collider collider, Vector3 origin, Quaternion rotation)
    {
        if (collider is not MeshCollider mesh)
            return [ShapeOf(Colliders.SolidOf(collider), origin, rotation)];

        var result = new List<RigidBodyShape>();
        foreach (var box in mesh.Boxes)
            result.Add(ShapeOf(box, origin, rotation));

        // The triangles of the boxes come first.
        var remaining = mesh.Facets[(mesh.Boxes.Length * Facet.PerBox)..];
        if (remaining.Length == 0)
            return result;

        var inverse = Quaternion.Inverse(rotation);
        var triangles = new JTriangle[remaining.Length];
        for (var i = 0; i < remaining.Length; i++)
        {
            JVector a = Vector3.Transform(remaining[i].A - origin, inverse);
            JVector b = Vector3.Transform(remaining[i].B - origin, inverse);
            JVector c = Vector3.Transform(remaining[i].C - origin, inverse);
            triangles[i] = new JTriangle(a, b, c);
        }

        result.AddRange(TriangleShape.CreateAllShapes(new TriangleMesh(triangles, ignoreDegenerated: true)));
        return result;
    }

    static RigidBodyShape ShapeOf(in Solid solid, Vector3 origin, Quaternion rotation)
    {
        RigidBodyShape shape;
        if (solid.Radius == 0)
            shape = new BoxShape(Vector3.Max(solid.HalfSize * 2, new Vector3(1e-3f)));
        else if (solid.HalfSize == Vector3.Zero)
            shape = new SphereShape(solid.Radius);
        else
            shape = new CapsuleShape(solid.Radius, solid.HalfSize.Length() * 2);

        var inverse = Quaternion.Inverse(rotation);
        var position = Vector3.Transform(solid.Centre - origin, inverse);
        var localRotation = Quaternion.Normalize(inverse * solid.Rotation);
        if (position.Length() < 1e-4f && MathF.Abs(localRotation.W) > 0.99999f)
            return shape;

        return new TransformedShape(shape, position, JMatrix.CreateFromQuaternion(localRotation));
    }
}
