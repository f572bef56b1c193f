using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Rays, triggers, and bodies that fall, bounce and hang together.</summary>
public class PhysicsTests : EngineFixture
{
    static readonly List<string> Calls = [];

    public PhysicsTests() => Calls.Clear();

    /// <summary>Records what happens to the colliders of its object.</summary>
    sealed class Listener : Component
    {
        protected internal override void WhenTriggerEntered(Collider other) => Calls.Add($"{Name} met {other.Name}");

        protected internal override void WhileTriggered(Collider other) => Calls.Add($"{Name} with {other.Name}");

        protected internal override void WhenTriggerLeft(Collider other) => Calls.Add($"{Name} left {other.Name}");

        protected internal override void WhenTouched(Contact contact) =>
            Calls.Add($"{Name} touched {contact.Other.Name} {contact.Normal}");

        protected internal override void WhenTouchEnded(Contact contact) =>
            Calls.Add($"{Name} let go of {contact.Other.Name}");
    }

    /// <summary>The layer of the trigger among the targets.</summary>
    const int TriggerLayer = 5;

    static T Make<T>(string name, Vector3 at, Transform? parent = null) where T : Component, new()
    {
        var made = SceneObject.Create(name, parent);
        made.Transform.Position = at;
        return made.Add<T>();
    }

    static BoxCollider Floor()
    {
        var floor = Make<BoxCollider>("floor", new Vector3(0, -0.5f, 0));
        floor.Size = new Vector3(40, 1, 40);
        return floor;
    }

    /// <summary>
    /// Builds targets along x, ten metres apart: box, ball, lying capsule, trigger on its own layer, and a mesh of a
    /// triangle and a box. The first box and the trigger have sides of 1 metre, and the first box is turned by 45
    /// degrees. The ball has a diameter of 1 metre, and the capsule is 2 metres long. The rays cross the triangle at
    /// x = 49.5, and the box of the mesh from 53 to 55.
    /// </summary>
    static void Row()
    {
        Make<BoxCollider>("box", new Vector3(10, 0, 0)).Transform.LocalEuler = new Vector3(0, 45, 0);
        Make<BallCollider>("ball", new Vector3(20, 0, 0));
        Make<CapsuleCollider>("capsule", new Vector3(30, 0, 0)).Axis = 0;
        var trigger = Make<BoxCollider>("trigger", new Vector3(40, 0, 0));
        trigger.IsTrigger = true;
        trigger.Owner.Layer = TriggerLayer;
        var roof = new[] { new Vector3(-1, -1, -1), new Vector3(-1, -1, 1), new Vector3(0, 1, 0) };
        Make<MeshCollider>("mesh", new Vector3(50, 0, 0)).Shape =
            new SolidShape([new SolidBox(new Vector3(4, 0, 0), Quaternion.Identity, Vector3.One)], roof);
    }

    [Theory]
    // Start and end of the ray, the object that it hits and the distance.
    [InlineData(0, 100, "box", 9.2929)]
    [InlineData(10, 100, "ball", 9.5)]
    [InlineData(20, 100, "capsule", 9)]
    [InlineData(30.6, 100, "trigger", 8.9)]
    [InlineData(40, 100, "mesh", 9.5)]
    [InlineData(52, 100, "mesh", 1)]
    [InlineData(54, 100, null, 0)]
    [InlineData(54, 39, "trigger", 13.5)]
    [InlineData(15, 19, null, 0)]
    public void A_ray_hits_the_nearest_front_face_and_ignores_colliders_around_its_start(double from, double to,
        string? met, double distance)
    {
        Row();
        var direction = new Vector3(Math.Sign(to - from), 0, 0);
        var isHit = Physics.Ray(new Vector3((float)from, 0, 0), direction * 3, out var hit, (float)Math.Abs(to - from));
        Assert.Equal(met is not null, isHit);
        if (met is null)
            return;

        Assert.Equal(met, hit.Object.Name);
        Assert.Equal(distance, hit.Distance, 0.001);
        Assert.True(Vector3.Dot(hit.Normal, direction) < -0.4f, $"normal {hit.Normal}");
        Assert.Equal(from + distance * direction.X, hit.Point.X, 0.001);

        // A small ball that flies the same way comes to a stop a little earlier.
        const float radius = 0.05f;
        Assert.True(Physics.Ball(new Vector3((float)from, 0, 0), radius, direction, out var ball));
        Assert.InRange(ball.Distance, distance - 0.25, distance);
    }

    [Fact]
    public void Layer_masks_work_and_moved_or_hidden_colliders_are_found_correctly()
    {
        Row();
        Assert.True(Physics.Ray(Vector3.Zero, Vector3.UnitX, out var hit, mask: 1 << TriggerLayer));
        Assert.Equal((TriggerLayer, "trigger"), (hit.Layer, hit.Object.Name));
        Assert.False(Physics.Ray(Vector3.Zero, Vector3.UnitX, out _, mask: 1 << (TriggerLayer + 1)));

        // The trigger moves from 40 to 3 metres. Its front is half a metre nearer.
        var holder = SceneObject.Create("holder");
        hit.Object.Transform.SetParent(holder.Transform);
        holder.Transform.Position = new Vector3(-37, 0, 0);
        Assert.True(Physics.Ray(Vector3.Zero, Vector3.UnitX, out hit));
        Assert.Equal(2.5f, hit.Distance, 0.001f);

        holder.SetActive(false);
        Assert.True(Physics.Ray(Vector3.Zero, Vector3.UnitX, out hit));
        Assert.Equal("box", hit.Object.Name);

        // Around the middle between ball and capsule.
        var found = new List<Collider>();
        Assert.Equal(2, Physics.Overlap(new Vector3(25, 0, 0), 4.6f, found));
        Assert.Equal(["ball", "capsule"], found.Select(c => c.Name).Order());
    }

    [Fact]
    public void Triggers_notify_both_objects_of_enter_stay_and_exit()
    {
        var water = Make<BoxCollider>("water", new Vector3(0, 0, 0));
        water.IsTrigger = true;
        water.Size = new Vector3(4, 1, 4);
        water.Add<Listener>();

        // Something fixed in the water doesn't count.
        Make<BoxCollider>("rock", Vector3.Zero);
        var man = Make<CharacterBody>("man", new Vector3(5, 0, 0));
        man.Add<Listener>();
        var bone = Make<CapsuleCollider>("bone", new Vector3(5, 0, 0), man.Transform);
        bone.IsTrigger = true;
        bone.Add<Body>().IsKinematic = true;

        Host.Step(0.02f);
        Assert.Empty(Calls);

        man.Transform.Position = Vector3.Zero;
        Host.Step(0.02f);
        Assert.Equal(["man met water", "water met bone", "water met man"], Calls.Order());

        Calls.Clear();
        Host.Step(0.02f);
        Assert.Equal(["man with water", "water with bone", "water with man"], Calls.Order());

        Calls.Clear();
        man.Enabled = false;
        bone.Transform.Position = new Vector3(9, 0, 0);
        Host.Step(0.02f);
        Host.Step(0.02f);
        Assert.Equal(["man left water", "water left bone", "water left man"], Calls.Order());
    }

    [Fact]
    public void A_thrown_ball_bounces_and_comes_to_rest()
    {
        Floor();
        var wall = Make<BoxCollider>("wall", new Vector3(6, 0, 0));
        wall.Size = new Vector3(0.05f, 8, 8);
        var ball = Make<BallCollider>("ball", new Vector3(0, 1, 0));
        ball.Radius = 0.1f;
        var body = ball.Add<Body>();
        body.Bounce = 0.3f;
        body.IsFast = true;
        body.SpinDrag = 10;
        ball.Add<Listener>();
        body.Velocity = new Vector3(25, 2, 0);
        var farthest = 0f;
        Assert.True(Host.RunUntil(
            () =>
            {
                farthest = MathF.Max(farthest, ball.Transform.Position.X);
                return body.Velocity == Vector3.Zero;
            },
            seconds: 20));

        // It reached the wall, but didn't pass it, and lies on the floor.
        Assert.InRange(farthest, 5, 5.9f);
        Assert.Equal(ball.Radius, ball.Transform.Position.Y, 0.02f);
        Assert.Contains("ball touched floor " + Vector3.UnitY, Calls);
        Assert.Contains(Calls, c => c.StartsWith("ball touched wall <-1,"));

        // It falls again after it was moved by code.
        ball.Transform.Position = new Vector3(0, 3, 0);
        Host.Run(0.4);
        Assert.InRange(ball.Transform.Position.Y, 1.5f, 2.9f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Ignored_pairs_pass_through_each_other()
    {
        var floor = Floor();
        var ball = Make<BallCollider>("ball", new Vector3(0, 2, 0));
        ball.Add<Body>();
        Physics.Ignore(ball, floor);
        Host.Run(2);
        Assert.True(ball.Transform.Position.Y < -5);
    }

    Body FigurePart(string name, float height, Transform? on = null)
    {
        var collider = Make<BoxCollider>(name, new Vector3(0, height, 0), on);
        collider.Size = new Vector3(0.4f, 0.6f, 0.3f);
        return collider.Add<Body>();
    }

    /// <summary>The hull of a van, from 0.55 to 1.45 metres above the ground.</summary>
    Body Van(float z)
    {
        var hull = Make<BoxCollider>("van", new Vector3(0, 1, z));
        hull.Size = new Vector3(2, 0.9f, 4.8f);
        var van = hull.Add<Body>();
        van.Mass = 1500;
        van.UseGravity = false;
        van.PassesCharacters = true;
        return van;
    }

    [Fact]
    public void A_vehicle_does_not_drag_a_fallen_figure_along()
    {
        Floor();
        var trunk = FigurePart("trunk", 0.7f);
        FigurePart("arm", 1.3f, trunk.Transform).Add<Joint>();
        var van = Van(-6);
        van.Velocity = new Vector3(0, 0, 16);
        Host.Run(1);
        Assert.InRange(van.Transform.Position.Z, 8, 12);
        Assert.InRange(trunk.Transform.Position.Z, -1, 1);
    }

    /// <summary>The vehicle has run over somebody and hit a wall.</summary>
    [Fact]
    public void A_fallen_figure_does_not_hang_on_a_vehicle_that_stops_over_it()
    {
        Floor();
        var trunk = FigurePart("trunk", 1);
        FigurePart("arm", 1.7f, trunk.Transform).Add<Joint>();
        var van = Van(0);
        van.Velocity = new Vector3(0, 0, 16);
        Host.Run(0.05);
        van.Velocity = default;
        Host.Run(2);
        Assert.InRange(trunk.Transform.Position.Y, 0, 0.4f);
    }

    /// <summary>The limbs of a living character can reach into the vehicle on which it stands.</summary>
    [Fact]
    public void A_figure_that_falls_on_a_parked_vehicle_stays_on_it()
    {
        Floor();
        Van(0);
        const float roof = 1.45f, halfHeight = 0.3f, overlap = 0.15f;
        var trunk = FigurePart("trunk", roof + halfHeight - overlap);
        FigurePart("arm", roof + 3 * halfHeight - overlap, trunk.Transform).Add<Joint>();
        Host.Run(2);
        Assert.InRange(trunk.Transform.Position.Y, roof, roof + 0.5f);
    }

    /// <summary>The arm and the leg of a living character can reach through a thin wall.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(0.1f)]
    [InlineData(0.18f)]
    public void A_ragdoll_falls_in_one_piece_and_lies_still(float? wallX)
    {
        Floor();
        if (wallX is { } x)
            Make<BoxCollider>("wall", new Vector3(x, 0, 0)).Size = new Vector3(0.05f, 4, 4);

        var all = new List<Body>();

        // A bone that hangs on another one. Its middle is above or below the joint.
        Body Bone(string name, Vector3 at, Body? on, float radius, float height, float middle)
        {
            var bone = Make<CapsuleCollider>(name, at, on?.Transform);
            bone.Radius = radius;
            bone.Height = height;
            bone.Centre = new Vector3(0, middle, 0);
            bone.IsTrigger = true;
            var body = bone.Add<Body>();
            body.IsKinematic = true;
            body.Mass = 5;
            if (on is not null)
                bone.Add<Joint>();

            all.Add(body);
            return body;
        }

        var pelvis = Bone("pelvis", new Vector3(0, 1, 0), null, 0.14f, 0.3f, 0);
        var spine = Bone("spine", new Vector3(0, 1.1f, 0), pelvis, 0.15f, 0.5f, 0.25f);
        Bone("head", new Vector3(0, 1.6f, 0), spine, 0.11f, 0.22f, 0.1f);
        foreach (var side in new[] { -0.1f, 0.1f })
        {
            var thigh = Bone("thigh", new Vector3(side, 0.95f, 0), pelvis, 0.07f, 0.45f, -0.22f);
            Bone("calf", new Vector3(side, 0.5f, 0), thigh, 0.06f, 0.45f, -0.2f);
            var arm = Bone("arm", new Vector3(side * 2, 1.5f, 0), spine, 0.05f, 0.3f, -0.15f);
            Bone("hand", new Vector3(side * 2, 1.2f, 0), arm, 0.045f, 0.28f, -0.13f);
        }

        var lengths = all.ConvertAll(b => b.Transform.LocalPosition.Length());
        Host.Run(0.5);
        Assert.Equal(1, pelvis.Transform.Position.Y);

        // From now on the bones fall.
        foreach (var body in all)
        {
            body.IsKinematic = false;
            body.Get<Collider>()!.IsTrigger = false;
        }

        spine.Push(new Vector3(0, 0, 15));
        Assert.True(Host.RunUntil(() => all.All(b => b.Velocity == Vector3.Zero), seconds: 10));
        // All bones are near the floor, and as far from their joints as before.
        Assert.All(all, b => Assert.InRange(b.Transform.Position.Y, 0, 0.6f));
        for (var i = 1; i < all.Count; i++)
            Assert.Equal(lengths[i], all[i].Transform.LocalPosition.Length(), 0.03f);

        Assert.Empty(Errors);
    }

    [Fact]
    public void Moving_queries_and_physics_steps_allocate_nothing()
    {
        Floor();
        const int manCount = 16, bonesPerMan = 12;
        var men = Enumerable.Range(0, manCount)
            .Select(i => Make<CharacterBody>("man", new Vector3(i, 1, 0)))
            .ToArray();
        foreach (var man in men)
        {
            for (var i = 0; i < bonesPerMan; i++)
            {
                var bone = Make<CapsuleCollider>("bone", man.Transform.Position, man.Transform);
                bone.IsTrigger = true;
                bone.Add<Body>().IsKinematic = true;
            }
        }

        void Work()
        {
            foreach (var man in men)
            {
                man.Move(new Vector3(0.01f, -0.1f, 0.02f));
                Physics.Ray(man.Transform.Position, Vector3.UnitX, out _);
                Physics.Ball(man.Transform.Position, 0.1f, Vector3.UnitZ, out _);
            }

            Physics.Step();
        }

        Assert.Equal(0, GarbageOf(Work, times: 50));
    }
}
