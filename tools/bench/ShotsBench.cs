/*
 * Measures what a shot allocates and how long it takes to find what it hits. BytesOfShot plays the
 * room without and then with the fire key held, and takes the difference. Run then copies the
 * colliders that stop shots into a separate world of the physics library, and sends the same rays
 * through ShotProbe and through that world. The allocation must be measured first, because Run
 * switches effects and sending off for the timing.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Ironveil.Tools;

/// <summary>Measures the time and the memory that shots need.</summary>
static class ShotsBench
{
    /// <summary>A gun that fires without a player, input or server.</summary>
    sealed class ShotProbe : Gun
    {
        /// <summary>
        /// Reused for each shot, so that the probe adds no array of its own.
        /// </summary>
        readonly Ray[] rays = new Ray[1];

        public void Shoot(Ray ray)
        {
            rays[0] = ray;
            FireSend(StatusSystem.GunRange, rays);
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
        float Between(float from, float to) => from + (to - from) * random.NextSingle();

        Print("shot.garbage", BytesOfShot(host), "bytes", limit: 2048);

        using var simulation = new Jitter2.World();
        foreach (var collider in SceneObject.FindAll<Collider>())
        {
            // Takes the bit of the collider's layer from the mask: for layer 3, a mask of 8 gives
            // 8 >> 3 & 1 = 1.
            var stopsShots = (PersonModel.AttackLayer >> collider.Owner.Layer & 1) != 0;
            if (stopsShots)
                Mirror(collider, simulation);
        }

        simulation.Step(0.02f, false);
        // A tree shaped by the order of adding could slow the library down and flatter the ratio.
        simulation.DynamicTree.Optimize(10, 1, false);

        var player = Character.MyPlayer!;
        var gun = SceneObject.Create("gun").Add<ShotProbe>();
        gun.Owner = player;
        TurnOff_UI.EffectOn = false;
        InGameSend.ReadyToSend = false;
        var rays = new Ray[count];
        // Made before the timing and from a fixed seed, so both sides get the same rays.
        foreach (ref var ray in rays.AsSpan())
            ray = new Ray(new Vector3(Between(-28, 28), 1.6f, Between(-28, 28)),
                Vector3.Normalize(new Vector3(Between(-1, 1), Between(-0.1f, 0.1f), Between(-1, 1))));

        var hits = 0;
        var shots = Median(9, () =>
        {
            foreach (var ray in rays)
                gun.Shoot(ray);
        });
        var library = Median(9, () =>
        {
            foreach (var ray in rays)
            {
                // The direction has length 1, so 100 is the distance that the ray may reach.
                if (simulation.DynamicTree.RayCast(ray.Origin, ray.Direction, 100, null, null, out _, out _, out _))
                    hits++;
            }
        });
        Print("shots", shots / library, "x", limit: 1.5);
        Print("shots.time", shots, "ms/100,000", limit: 1000);
        GC.KeepAlive(hits);
        Host.Reset();
    }

    /// <summary>
    /// The bytes that one shot of the local player allocates in total: ray, messages, muzzle flash, sound, shell,
    /// bullet hole and animation.
    /// </summary>
    static double BytesOfShot(HeadlessHost host)
    {
        // The gun fires every 0.1 seconds, and a frame takes 1/60 second.
        const int shots = 300, framesPerShot = 6;
        var gun = Character.MyPlayer!.Inven!.CurrentWeapon!;
        // The bytes per frame while the player fires or stands still.
        long Run(bool fires)
        {
            InputManager.Get[(int)KeyEvent.Fire] = fires;
            // The pool fills with bullet holes during the first half minute.
            host.Run(fires ? 35 : 1);
            var before = GC.GetAllocatedBytesForCurrentThread();
            var frames = 0;
            var fired = 0;
            // Firing ends after 300 shots, standing still after the 1,800 frames that these should
            // take.
            bool IsFinished() => fires ? fired >= shots : frames >= framesPerShot * shots;
            while (!IsFinished())
            {
                // Refilled before the rounds are read, or the refill would count as negative
                // shots. 20 rounds before the step and 19 after it are one shot.
                if (gun.CurrentMagazine < 5)
                    gun.InitBullet();

                var rounds = gun.CurrentMagazine;
                host.Step();
                fired += rounds - gun.CurrentMagazine;
                frames++;
            }

            return (GC.GetAllocatedBytesForCurrentThread() - before) / frames;
        }

        var idle = Run(fires: false);
        var firing = Run(fires: true);
        // With 500 bytes per idle frame and 800 per firing frame, a shot costs 300 * 6 = 1,800
        // bytes.
        return (firing - idle) * framesPerShot;
    }

    /// <summary>Adds a collider to the physics library.</summary>
    static void Mirror(Collider collider, Jitter2.World simulation)
    {
        void Add(RigidBodyShape shape, Vector3 position, Quaternion rotation)
        {
            var body = simulation.CreateRigidBody();
            body.AddShape(shape, MassInertiaUpdateMode.Preserve);
            body.MotionType = MotionType.Static;
            body.Position = position;
            body.Orientation = rotation;
        }

        var transform = collider.Transform;
        // A collider of another kind, or a mesh without a shape, gets no body here, so the
        // library's rays pass through it.
        switch (collider)
        {
            case MeshCollider { Shape: { } shape }:
                foreach (var box in shape.Boxes)
                {
                    var centre = transform.ToWorld(box.Centre);
                    // The library wants full edge lengths. The box's own rotation applies first,
                    // then the object's.
                    Add(new BoxShape(box.HalfSize * 2), centre, transform.Rotation * box.Rotation);
                }

                var corners = shape.Triangles.ToArray();
                if (corners.Length > 0)
                {
                    var triangles = new List<Jitter2.LinearMath.JTriangle>();
                    for (var i = 0; i < corners.Length; i += 3)
                        triangles.Add(new(corners[i], corners[i + 1], corners[i + 2]));

                    var mesh = new TriangleMesh(triangles);
                    for (var i = 0; i < mesh.Indices.Length; i++)
                        Add(new TriangleShape(mesh, i), transform.Position, transform.Rotation);
                }

                break;

            case BoxCollider box:
                // A mirrored object has a negative scale, which must not make the size negative.
                var size = Vector3.Abs(box.Size * transform.Scale);
                Add(new BoxShape(size), transform.ToWorld(box.Centre), transform.Rotation);
                break;

            case BallCollider ball:
                var ballShape = new SphereShape(ball.Radius * transform.Scale.X);
                Add(ballShape, transform.ToWorld(ball.Centre), transform.Rotation);
                break;

            case CapsuleCollider bone:
                var radius = bone.Radius * transform.Scale.X;
                // The library's capsules stand along Y; a quarter turn about Z lays them along X.
                var rotation = bone.Axis == 0
                    ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2)
                    : Quaternion.Identity;
                // The library's length leaves out the round ends: height 1.8 and radius 0.3 give
                // 1.2. A capsule no taller than its two ends would give zero or less, hence the
                // minimum.
                Add(new CapsuleShape(radius, MathF.Max(0.01f, bone.Height * transform.Scale.X - 2 * radius)),
                    transform.ToWorld(bone.Centre), transform.Rotation * rotation);
                break;
        }
    }
}
