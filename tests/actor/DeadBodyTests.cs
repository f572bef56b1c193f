using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A practice target that falls down the stairs, far from where it died.</summary>
public class DeadBodyTests : PracticeFixture
{
    static readonly Vector3 TopOfStairs = new(13.9f, 3.1f, 17), Down = new(0, 0, -1);

    readonly Character target;

    public DeadBodyTests() : base(dummies: 1) => target = InGameReceive.Find(Training.FirstId)!;

    /// <summary>Kills the target and waits until the body lies still.</summary>
    void Kill(Vector3 position, Vector3 direction)
    {
        Shoot(position, direction);
        Host.Run(3);
        Assert.False(target.Status.IsAlive);
    }

    void Shoot(Vector3 position, Vector3 direction)
    {
        target.SetPosition(position);
        target.Move!.OtherTick(position, new Vector3(0, 180, 0), dir: default);
        Host.Run(0.5);
        target.Damage(1000, direction, target.m_rigidbodys[0], Own, HitBox.Part.Body, "");
    }

    [Fact]
    public void A_dead_body_is_drawn_where_it_lies()
    {
        Kill(TopOfStairs, Down);
        var pelvis = ModelRenderer.FindBelow(target.Transform, "Bip01 Pelvis")!.Position;
        Assert.True(Vector3.Distance(pelvis, target.Transform.Position) > 2, $"{pelvis} {target.Transform.Position}");

        PlayUntil(() =>
        {
            ShownModels.Update();
            return ShownModels.AreReady;
        });
        var body = target.Owner.GetBelow<Figure>()!.Drawn!;
        for (var yaw = 0; yaw < 360; yaw += 45)
        {
            var rotation = Angles.ToRotation(new Vector3(20, yaw, 0));
            var position = pelvis - Vector3.Transform(Vector3.UnitZ, rotation) * 2;
            var eye = new Eye(position, rotation, fieldOfView: 30, aspect: 1, near: 0.1f, far: 100);
            Assert.True(ModelPainter.IsSeen(body, eye), $"the body is not drawn from {yaw} degrees");
        }
    }

    /// <param name="yaw">The direction in which the player looks, in degrees.</param>
    /// <param name="fall">The direction in which the body falls.</param>
    [Theory]
    [InlineData(13.9f, 3.1f, 17, 0, 180)] // down the stairs
    [InlineData(-18.3f, 0.1f, -4.1f, 71, 144)] // against a wall
    [InlineData(-20, 0.1f, -8.1f, 140, 42)] // between two
    public void Dead_players_see_their_own_body_wherever_it_falls(float x, float y, float z, float yaw, float fall)
    {
        Own.SetPosition(new Vector3(x, y, z), new Vector3(0, yaw, 0));
        Host.Run(0.5);
        var direction = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, fall, 0)));
        Own.Damage(1000, direction, Own.m_rigidbodys[0], target, HitBox.Part.Body, "");
        // The view follows with a delay, so wait until the body lies still. After five seconds, the player is back.
        Host.Run(4);
        var camera = Own._PlayerCamera!.Transform;
        var body = Own.m_rigidbodys[0].Transform.Position;
        var cosine = Vector3.Dot(camera.Forward, Vector3.Normalize(body - camera.Position));
        Assert.InRange(float.RadiansToDegrees(MathF.Acos(cosine)), 0, 25);
    }

    /// <summary>
    /// Nobody collides with a net, but it hides what is below. The player turns the view until it would be above the net.
    /// </summary>
    /// <param name="edge">How far east of the body the net begins.</param>
    /// <param name="width">How far it reaches to the east from there.</param>
    /// <param name="lastYaw">The direction from the body to the net, in degrees.</param>
    [Theory]
    [InlineData(0, -19, 270)] // The body lies under its edge.
    [InlineData(0.7f, 19, 90)] // The body lies beside it.
    public void Dead_players_see_their_own_body_near_a_net(float edge, float width, int lastYaw)
    {
        Own.Damage(1000, Down, Own.m_rigidbodys[0], target, HitBox.Part.Body, "");
        Host.Run(1.5);
        var body = Own.m_rigidbodys[0].Transform.Position;
        var middle = body + new Vector3(edge, 2.4f, 0);
        var net = new Blocker
        {
            A = middle + new Vector3(0, 0, -19),
            B = middle + new Vector3(width, 0, 0),
            C = middle + new Vector3(0, 0, 19),
        };
        using var tree = new RayTree([net]);
        var light = new SceneLight(new Daylight(), probes: null, tree);
        SceneRenderer.Map = new MapPicture([], water: null, [], lightTexels: 0, light, lamps: []);
        var steps = new List<float>();
        for (var yaw = lastYaw - 180; yaw <= lastYaw; yaw += 2)
        {
            var last = View.Transform.Position;
            View.RotateValue(0, yaw);
            Host.Step();
            steps.Add(Vector3.Distance(View.Transform.Position, last));
        }

        Host.Run(0.5);
        SceneRenderer.Map = null;
        var toCamera = View.Transform.Position - body;
        Assert.False(tree.IsBlocked(body, Vector3.Normalize(toCamera), toCamera.Length()), "the net hides the body");
        // The first step turns the view to its starting point.
        Assert.InRange(steps.Skip(1).Max(), 0, 0.3f);
    }

    /// <summary>It lies there until the character respawns with it in the hand.</summary>
    [Theory]
    [InlineData("KESTREL 7", 13.9f, 0.1f, 9)]
    [InlineData("KESTREL 7", 13.9f, 1.6f, 14.8f)]
    [InlineData("TWIN WREN 9", 13.9f, 0.1f, 9)]
    [InlineData("TERN", 13.9f, 0.1f, 9)]
    public void The_weapon_of_a_dead_character_lies_flat_on_the_ground(string name, float x, float y, float z)
    {
        target.Inven!.Set(name, MatchSlot.Primary, enchant_grade: 0);
        target.Inven.SetWeapon(MatchSlot.Primary);
        Host.Step();
        List<Transform> Items() => [.. target.Owner.GetAllBelow<HeldItem>().Select(i => i.Transform)];
        var held = Items().ConvertAll(i => i.LocalPosition);
        Assert.Equal(name.StartsWith("TWIN", StringComparison.Ordinal) ? 2 : 1, held.Count);

        Kill(new Vector3(x, y, z), Down);
        foreach (var item in Items())
        {
            // It can lean on a step with its muzzle on the ground. The muzzle is up to 0.58 metres from the grip, and the
            // steepest slope is 0.8.
            Assert.InRange(HeightAboveGround(item.Position), -0.03f, 0.5f);
            Assert.InRange(item.Forward.Y, -0.65f, 0.65f);
            Assert.True(MathF.Abs(item.Right.Y) > 0.7f, "it stands upright");
            // Players can pick it up near the hand that held it. For the second gun of a pair, that is the left one.
            Assert.InRange(Vector3.Distance(item.Position, item.Parent!.Position), 0, 1.5f);
        }

        Host.Run(3);
        Assert.True(target.Status.IsAlive);
        Assert.Equal(held, Items().ConvertAll(i => i.LocalPosition));
    }

    [Fact]
    public void The_weapon_of_a_dead_character_does_not_pass_through_a_wall_in_a_long_frame()
    {
        var wall = SceneObject.Create("wall");
        wall.Layer = Layers.NumberOf("Stone");
        wall.Transform.Position = new Vector3(13.2f, 1, 9);
        wall.Add<BoxCollider>().Size = new Vector3(0.1f, 3, 8);
        Shoot(new Vector3(13.9f, 0.1f, 9), Down);
        Host.Run(0.1);
        Host.Step(1);
        Host.Step();
        var weapon = target.Owner.GetBelow<HeldItem>()!.Transform;
        Assert.True(weapon.Position.X > wall.Transform.Position.X, $"it lies at {weapon.Position}");
    }

    static float HeightAboveGround(Vector3 point)
    {
        const float searchHeight = 0.3f;
        var ground = Layers.Mask("Ground", "Wood", "Metal", "Stone");
        var start = point + new Vector3(0, searchHeight, 0);
        return Physics.Ray(start, -Vector3.UnitY, out var hit, mask: ground) ? hit.Distance - searchHeight : float.MaxValue;
    }
}
