using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Ironveil.Tools;

static class ShotsBench
{
    /// <summary>A gun that fires without a player, input or server.</summary>
    sealed class ShotProbe : Gun
    {
        readonly Ray[] one = new Ray[1];

        public void Shoot(Ray ray)
        {
            one[0] = ray;
            FireSend(StatusSystem.GunRange, one);
        }
    }

    /// <summary>
    /// 100,000 shots on the practice map with 16 characters: finding out who is hit, or nearly hit, and where,
    /// compared with plain rays of the physics library through the same colliders.
    /// </summary>
    public static void Run()
    {
        const int count = 100_000;
        var host = PracticeRoom.Begin(dummies: 15);
        var random = new Random(3);
        float Any(float from, float to) => from + (to - from) * random.NextSingle();

        Print("shot.garbage", BytesOfShot(host), "bytes", 2048);

        using var simulation = new Jitter2.World();
        foreach (var collider in SceneObject.FindAll<Collider>())
        {
            if ((PersonModel.AttackLayer >> collider.Owner.Layer & 1) != 0)
                Mirror(collider, simulation);
        }

        simulation.Step(0.02f, false);
        simulation.DynamicTree.Optimize(10, 1, false);

        var player = Character.MyPlayer!;
        var gun = SceneObject.Create("gun").Add<ShotProbe>();
        gun.Owner = player;
        TurnOff_UI.EffectOn = false;
        InGameSend.ReadyToSend = false;
        var rays = new Ray[count];
        foreach (ref var ray in rays.AsSpan())
            ray = new Ray(new Vector3(Any(-28, 28), 1.6f, Any(-28, 28)),
                Vector3.Normalize(new Vector3(Any(-1, 1), Any(-0.1f, 0.1f), Any(-1, 1))));

        var hits = 0;
        var shots = Median(9, () =>
        {
            foreach (var ray in rays)
                gun.Shoot(ray);
        });
        var bare = Median(9, () =>
        {
            foreach (var ray in rays)
                hits += simulation.DynamicTree.RayCast(ray.Origin, ray.Direction, 100, null, null, out _, out _, out _)
                    ? 1
                    : 0;
        });
        Print("shots", shots / bare, "x", 1.5);
        Print("shots.time", shots, "ms/100,000", 1000);
        GC.KeepAlive(hits);
        Host.Reset();
    }

    /// <summary>
    /// The bytes that one shot of the local player allocates in total: ray, messages, muzzle flash, sound, shell,
    /// bullet hole and animation.
    /// </summary>
    static double BytesOfShot(HeadlessHost host)
    {
        const int shots = 300;
        var gun = Character.MyPlayer!.Inven!.CurrentWeapon!;
        long Run(bool fires)
        {
            InputManager.Get[(int)KeyEvent.Fire] = fires;
            // The pool fills with bullet holes during the first half minute.
            host.Run(fires ? 35 : 1);
            var before = GC.GetAllocatedBytesForCurrentThread();
            var frames = 0;
            for (var count = 0; fires ? count < shots : frames < 6 * shots; frames++)
            {
                if (gun.CurrentMagazine < 5)
                    gun.InitBullet();

                var rounds = gun.CurrentMagazine;
                host.Step();
                count += rounds - gun.CurrentMagazine;
            }

            return (GC.GetAllocatedBytesForCurrentThread() - before) / frames;
        }

        var idle = Run(fires: false);
        var firing = Run(fires: true);
        return (firing - idle) * 6;
    }

    static void Mirror(Collider collider, Jitter2.World simulation)
    {
        void Add(RigidBodyShape shape, Vector3 at, Quaternion turn)
        {
            var body = simulation.CreateRigidBody();
            body.AddShape(shape, MassInertiaUpdateMode.Preserve);
            body.MotionType = MotionType.Static;
            body.Position = at;
            body.Orientation = turn;
        }

        var place = collider.Transform;
        switch (collider)
        {
            case MeshCollider { Shape: { } shape }:
                foreach (var box in shape.Boxes)
                    Add(new BoxShape(box.Half * 2), place.ToWorld(box.Middle), place.Rotation * box.Rotation);

                var corners = shape.Triangles.ToArray();
                if (corners.Length > 0)
                {
                    var triangles = new List<Jitter2.LinearMath.JTriangle>();
                    for (var i = 0; i < corners.Length; i += 3)
                        triangles.Add(new(corners[i], corners[i + 1], corners[i + 2]));

                    var mesh = new TriangleMesh(triangles);
                    for (var i = 0; i < mesh.Indices.Length; i++)
                        Add(new TriangleShape(mesh, i), place.Position, place.Rotation);
                }

                break;

            case BoxCollider box:
                Add(new BoxShape(Vector3.Abs(box.Size * place.Scale)), place.ToWorld(box.Centre), place.Rotation);
                break;

            case BallCollider ball:
                Add(new SphereShape(ball.Radius * place.Scale.X), place.ToWorld(ball.Centre), place.Rotation);
                break;

            case CapsuleCollider bone:
                var radius = bone.Radius * place.Scale.X;
                var turn = bone.Axis == 0
                    ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2)
                    : Quaternion.Identity;
                Add(new CapsuleShape(radius, MathF.Max(0.01f, bone.Height * place.Scale.X - 2 * radius)),
                    place.ToWorld(bone.Centre), place.Rotation * turn);
                break;
        }
    }
}
