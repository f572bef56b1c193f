/*
 * Builds the same scene twice, as colliders of the engine and as static bodies of a Jitter2 world,
 * then sends identical rays through both and prints the ratio of the median times. Mirror adds the
 * second copy, so a shape added to only one side would make the comparison unfair.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Ironveil.Tools;

static class RaysBench
{
    /// <summary>
    /// 100,000 shots through a map of boxes with 16 characters of 22 colliders each: the engine's rays, with layers
    /// and all rules, compared with those of the physics library.
    /// </summary>
    public static void Run()
    {
        var host = new HeadlessHost();
        // The fixed seed gives the same boxes and shots in every run. They share one sequence, so
        // an extra call of Between also changes everything drawn after it.
        var random = new Random(3);
        float Between(float from, float to) => from + (to - from) * random.NextSingle();
        var simulation = new Jitter2.World();
        var boxes = new List<SolidBox>();
        for (var i = 0; i < 600; i++)
        {
            var halfSize = new Vector3(Between(0.1f, 2), Between(0.1f, 1.5f), Between(0.1f, 2));
            // Half the height as the centre's Y makes each box stand on the ground at 0.
            var box = new SolidBox(new Vector3(Between(-30, 30), halfSize.Y, Between(-30, 30)),
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, i % 4 * 0.4f), halfSize);
            boxes.Add(box);
            Mirror(new BoxShape(halfSize * 2), box.Centre, box.Rotation);
        }

        SceneObject.Create("map").Add<MeshCollider>().Shape = new SolidShape(boxes, []);
        for (var character = 0; character < 16; character++)
        {
            for (var part = 0; part < 22; part++)
            {
                var bone = SceneObject.Create("bone").Add<CapsuleCollider>();
                bone.Radius = 0.1f;
                bone.Height = 0.4f;
                bone.Transform.Position =
                    new Vector3(character * 3 - 24, 0.2f + part * 0.07f, character % 4 * 5 - 8);
                // The library's length leaves out the round ends, while Height includes them: 0.2
                // + 2 * 0.1 = 0.4.
                Mirror(new CapsuleShape(0.1f, 0.2f), bone.Transform.Position, Quaternion.Identity);
            }
        }

        // Adds the same shape to the physics library.
        void Mirror(RigidBodyShape shape, Vector3 position, Quaternion rotation)
        {
            var body = simulation.CreateRigidBody();
            body.AddShape(shape);
            body.MotionType = MotionType.Static;
            body.Position = position;
            body.Orientation = rotation;
        }

        // Done before the clock starts, because the library's rays query this tree directly and
        // should find it complete and in good order.
        simulation.Step(0.02f, false);
        simulation.DynamicTree.Optimize(10, 1, false);
        var shots = new (Vector3 From, Vector3 Direction)[100_000];
        for (var i = 0; i < shots.Length; i++)
            shots[i] = (new Vector3(Between(-28, 28), 1.6f, Between(-28, 28)),
                Vector3.Normalize(new Vector3(Between(-1, 1), Between(-0.1f, 0.1f), Between(-1, 1))));

        const int runs = 7;
        const float length = 100;
        var engine = Median(runs, () =>
        {
            foreach (var (from, direction) in shots)
                Physics.Ray(from, direction, out _, length);
        });
        var library = Median(runs, () =>
        {
            foreach (var (from, direction) in shots)
                simulation.DynamicTree.RayCast(from, direction, length, null, null, out _, out _, out _);
        });
        Print("rays", engine / library, "x", limit: 1.5);
        // The world holds unmanaged memory, and the colliders would otherwise stay in the scene
        // for whatever runs next.
        simulation.Dispose();
        Scenes.StartEmpty("");
        host.Step();
    }
}
