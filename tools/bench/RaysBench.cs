using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Ironveil.Tools;

static class RaysBench
{
    /// <summary>
    /// 100,000 shots through a map of boxes with 16 characters of 12 colliders each: the engine's rays, with layers
    /// and all rules, compared with those of the physics library.
    /// </summary>
    public static void Run()
    {
        var host = new HeadlessHost();
        var random = new Random(3);
        float Any(float from, float to) => from + (to - from) * random.NextSingle();
        var simulation = new Jitter2.World();
        var boxes = new List<SolidBox>();
        for (var i = 0; i < 600; i++)
        {
            var half = new Vector3(Any(0.1f, 2), Any(0.1f, 1.5f), Any(0.1f, 2));
            var box = new SolidBox(new Vector3(Any(-30, 30), half.Y, Any(-30, 30)),
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, i % 4 * 0.4f), half);
            boxes.Add(box);
            Mirror(new BoxShape(half * 2), box.Middle, box.Rotation);
        }

        SceneObject.Create("map").Add<MeshCollider>().Shape = new SolidShape(boxes, []);
        for (var i = 0; i < 16 * 12; i++)
        {
            var bone = SceneObject.Create("bone").Add<CapsuleCollider>();
            bone.Radius = 0.1f;
            bone.Height = 0.4f;
            bone.Transform.Position = new Vector3(i / 12 * 3 - 24, 0.2f + i % 12 * 0.13f, i / 12 % 4 * 5 - 8);
            Mirror(new CapsuleShape(0.1f, 0.2f), bone.Transform.Position, Quaternion.Identity);
        }

        void Mirror(RigidBodyShape shape, Vector3 at, Quaternion turn)
        {
            var body = simulation.CreateRigidBody();
            body.AddShape(shape);
            body.MotionType = MotionType.Static;
            body.Position = at;
            body.Orientation = turn;
        }

        simulation.Step(0.02f, false);
        simulation.DynamicTree.Optimize(10, 1, false);
        var shots = new (Vector3 From, Vector3 Way)[100_000];
        for (var i = 0; i < shots.Length; i++)
            shots[i] = (new Vector3(Any(-28, 28), 1.6f, Any(-28, 28)),
                Vector3.Normalize(new Vector3(Any(-1, 1), Any(-0.1f, 0.1f), Any(-1, 1))));

        var (hits, bareHits) = (0, 0);
        var own = Median(7, () =>
        {
            hits = 0;
            foreach (var (from, way) in shots)
                hits += Physics.Ray(from, way, out _, 100) ? 1 : 0;
        });
        var bare = Median(7, () =>
        {
            bareHits = 0;
            foreach (var (from, way) in shots)
                bareHits += simulation.DynamicTree.RayCast(from, way, 100, null, null, out _, out _, out _) ? 1 : 0;
        });
        Print("rays", own / bare, "x", 1.5);
        simulation.Dispose();
        Scenes.StartEmpty("");
        host.Step();
    }
}
