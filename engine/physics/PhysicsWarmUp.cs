using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// While the first scene loads, simulates bodies of every shape with joints in a separate world. This compiles the
/// physics code early, so that the first fall in the game doesn't cause a pause. Only scenes with a map wait for it.
/// </summary>
static class PhysicsWarmUp
{
    const int Steps = 100;

    static Task? warmUp;

    public static Task Prepare(SceneObject[] roots, IProgress<float> progress)
    {
        warmUp ??= Task.Run(Simulate);
        return SceneMap.FindIn(roots).Length > 0 ? warmUp : Task.CompletedTask;
    }

    static void Simulate()
    {
        using var world = new Jitter2.World();
        var plate = world.CreateRigidBody();
        plate.MotionType = MotionType.Static;
        var left = new JVector(-9, 0, -9);
        var far = new JVector(0, 0, 9);
        var right = new JVector(9, 0, -9);
        JTriangle[] bothSides = [new(left, far, right), new(left, right, far)];
        var mesh = new TriangleMesh(bothSides, ignoreDegenerated: true);
        plate.AddShapes(TriangleShape.CreateAllShapes(mesh), MassInertiaUpdateMode.Preserve);
        var block = world.CreateRigidBody();
        block.MotionType = MotionType.Static;
        block.AddShape(new BoxShape(1, 0.5f, 1), MassInertiaUpdateMode.Preserve);

        RigidBody? last = null;
        var shapes = new RigidBodyShape[] { new BoxShape(0.3f), new CapsuleShape(0.1f, 0.3f), new SphereShape(0.1f),
            new TransformedShape(new CapsuleShape(0.1f, 0.3f), JVector.UnitX * 0.1f, JMatrix.Identity) };
        var boxes = shapes.Select(_ => new BoxShape(0.2f));
        foreach (var shape in shapes.Concat(boxes))
        {
            var body = world.CreateRigidBody();
            body.Position = new Vector3(world.RigidBodies.Count * 0.2f - 1, 1, 0);
            body.AddShape(shape, MassInertiaUpdateMode.Preserve);
            body.SetMassInertia(1);
            if (last is not null)
            {
                world.CreateConstraint<BallSocket>(last, body).Initialize(body.Position);
                world.CreateConstraint<ConeLimit>(last, body)
                    .Initialize(JVector.UnitX, JVector.UnitX, AngularLimit.FromDegree(0, 30));
                world.CreateConstraint<TwistAngle>(last, body)
                    .Initialize(JVector.UnitX, JVector.UnitX, AngularLimit.FromDegree(-20, 20));
            }

            last = body;
        }

        // The library has its own code for fast bodies.
        var fast = world.CreateRigidBody();
        fast.AddShape(new SphereShape(0.04f), MassInertiaUpdateMode.Preserve);
        fast.SetMassInertia(1);
        fast.EnableCcd = true;
        for (var i = 0; i < Steps; i++)
        {
            // Throw it at the ground again and again.
            if (i % 10 == 0)
            {
                fast.Position = new JVector(0, 1, 3);
                fast.Velocity = new JVector(0, -12, -9);
            }

            world.Step(Clock.StepDelta, multiThread: false);
        }
    }
}
