using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>What loose bodies collide with: a collider that belongs to no body, or a character.</summary>
sealed class Fixture
{
    readonly bool isCharacter;
    RigidBody rigid;
    int seenMoves;
    Vector3 half;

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
        var made = Bodies.Simulation.CreateRigidBody();
        made.MotionType = isCharacter ? MotionType.Kinematic : MotionType.Static;
        ref readonly var solid = ref Colliders.SolidOf(Collider);
        seenMoves = Collider.Moves;
        half = solid.Half;
        var (middle, turn) = Collider is MeshCollider
            ? (Vector3.Zero, Quaternion.Identity)
            : (solid.Middle, solid.Turn);
        made.Position = middle;
        made.Orientation = turn;
        made.AddShapes(ShapesOf(Collider, middle, turn), MassInertiaUpdateMode.Preserve);
        foreach (var shape in made.Shapes)
            shapes[shape.ShapeId] = Collider;

        return made;
    }

    /// <summary>Moves to the current position of the collider.</summary>
    public void Follow(Dictionary<ulong, Collider> shapes)
    {
        if (seenMoves == Collider.Moves)
        {
            if (isCharacter && rigid.Velocity != JVector.Zero)
                rigid.Velocity = JVector.Zero;

            return;
        }

        seenMoves = Collider.Moves;
        ref readonly var solid = ref Colliders.SolidOf(Collider);
        if (Collider is MeshCollider || (solid.Half - half).Length() > 0.1f)
        {
            End(shapes);
            rigid = Build(shapes);
            return;
        }

        var way = solid.Middle - (Vector3)rigid.Position;
        if (isCharacter && way.Length() < 1)
        {
            // With a velocity, it pushes what is in the way.
            rigid.Velocity = way / Clock.StepDelta;
            return;
        }

        rigid.Position = solid.Middle;
        rigid.Orientation = solid.Turn;
    }

    public void End(Dictionary<ulong, Collider> shapes)
    {
        foreach (var shape in rigid.Shapes)
            shapes.Remove(shape.ShapeId);

        Bodies.Simulation.Remove(rigid);
    }

    /// <summary>The shapes of a collider in the space of a body at that position.</summary>
    public static IEnumerable<RigidBodyShape> ShapesOf(Collider collider, Vector3 at, Quaternion turn)
    {
        if (collider is not MeshCollider mesh)
            return [ShapeOf(Colliders.SolidOf(collider), at, turn)];

        var made = new List<RigidBodyShape>();
        foreach (var box in mesh.Boxes)
            made.Add(ShapeOf(box, at, turn));

        var rest = mesh.Facets[(mesh.Boxes.Length * 12)..];
        if (rest.Length == 0)
            return made;

        var back = Quaternion.Inverse(turn);
        var triangles = new JTriangle[rest.Length];
        for (var i = 0; i < rest.Length; i++)
        {
            JVector a = Vector3.Transform(rest[i].A - at, back);
            JVector b = Vector3.Transform(rest[i].B - at, back);
            JVector c = Vector3.Transform(rest[i].C - at, back);
            triangles[i] = new JTriangle(a, b, c);
        }

        made.AddRange(TriangleShape.CreateAllShapes(new TriangleMesh(triangles, true)));
        return made;
    }

    static RigidBodyShape ShapeOf(in Solid solid, Vector3 at, Quaternion turn)
    {
        RigidBodyShape shape = solid.Radius == 0 ? new BoxShape(Vector3.Max(solid.Half * 2, new Vector3(1e-3f)))
            : solid.Half == Vector3.Zero ? new SphereShape(solid.Radius)
            : new CapsuleShape(solid.Radius, solid.Half.Length() * 2);
        var back = Quaternion.Inverse(turn);
        var place = Vector3.Transform(solid.Middle - at, back);
        var turned = Quaternion.Normalize(back * solid.Turn);
        if (place.Length() < 1e-4f && MathF.Abs(turned.W) > 0.99999f)
            return shape;

        return new TransformedShape(shape, place, JMatrix.CreateFromQuaternion(turned));
    }
}
