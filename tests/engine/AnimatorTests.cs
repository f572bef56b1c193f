using System.Numerics;
using static Ironveil.Client.PlayerAnimator;

namespace Ironveil.Tests;

public class AnimatorTests : EngineFixture
{
    /// <summary>The states that play once.</summary>
    static readonly AnimationType[] Once =
    [
        AnimationType.Reload, AnimationType.Fire, AnimationType.Equip, AnimationType.Unequip, AnimationType.Fire2,
        AnimationType.Idle2, AnimationType.Reload2,
    ];

    sealed class Listener : Component
    {
        public int Calls;

        void OnHalf() => Calls++;
    }

    /// <summary>Only the animated model, because a whole character is controlled by its match.</summary>
    static Animator Man() => SceneObject.Copy(Assets.Load<SceneObject>("Character/Man")!.GetBelow<Animator>()!);

    Animator Custom(string controller, string clips, SceneObject? owner = null)
    {
        File.WriteAllText(Path.Combine(Data, "Own.animator"), controller);
        File.WriteAllText(Path.Combine(Data, "Own.clips"), clips);
        var animator = (owner ?? SceneObject.Create("animated")).Add<Animator>();
        animator.Controller = new AssetSource(Data).Load<AnimatorController>("Own");
        return animator;
    }

    static void Ask(Animator animator, AnimationType type)
    {
        animator.SetInt("AnimationType", (int)type);
        animator.SetTrigger("Trigger");
    }

    /// <summary>Returns whether a state starts and ends. A grenade is held until it is thrown.</summary>
    bool BeginsAndEnds(Animator animator, int layer, AnimationType type, bool isHeld)
    {
        var state = type.ToString();
        Ask(animator, type);
        var begins = Host.RunUntil(() => animator.Current(layer).Is(state), 0.5);
        var ends = Host.RunUntil(() => !animator.Current(layer).Is(state) && !animator.Next(layer).Is(state), 6);
        if (isHeld)
            Ask(animator, AnimationType.Fire2);

        return begins && ends != isHeld
            && Host.RunUntil(() => animator.Current(layer).Is("Idle") && !animator.IsInTransition(layer), 6);
    }

    [Fact]
    public void Every_weapon_type_of_a_character_has_every_state_and_each_ends()
    {
        var animator = Man();
        animator.SetFloat("Height", 1);
        var wrong = new List<string>();
        foreach (var hold in Enum.GetValues<ThirdType>())
        {
            animator.SetInt("WeaponType", (int)hold);
            foreach (var type in Once)
            {
                var isHeld = hold == ThirdType.Grenade && type == AnimationType.Fire;
                if (!BeginsAndEnds(animator, layer: 1, type, isHeld))
                    wrong.Add($"{hold} {type}");
            }
        }

        Assert.Empty(wrong);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_first_person_weapon_has_every_state_and_each_ends()
    {
        var weapons = Assets.BuiltIn.Paths.Where(p => p.StartsWith("Weapon/") && p.EndsWith("_1")).ToArray();
        Assert.True(weapons.Length > 20);
        var wrong = new List<string>();
        foreach (var path in weapons)
        {
            var weapon = SceneObject.Copy(Assets.Load<SceneObject>(path)!);
            var animator = weapon.Get<Animator>()!;
            foreach (var type in Once)
            {
                // The left gun of a pair has its own layer.
                var layer = type == AnimationType.Fire2 && animator.LayerCount > 1 ? 1 : 0;
                var isHeld = animator.Controller!.Name == "Grenade" && type == AnimationType.Fire;
                if (!BeginsAndEnds(animator, layer, type, isHeld))
                    wrong.Add($"{path} {type}");
            }

            // The delay of an aimed shot is the length of this clip.
            if (animator.ClipLength("shoot") <= 0)
                wrong.Add(path + " shoot");

            SceneObject.Destroy(weapon);
        }

        Assert.Empty(wrong);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_bolt_action_rifle_operates_its_bolt()
    {
        var animator = SceneObject.Copy(Assets.Load<SceneObject>("Weapon/HERON 50_1")!).Get<Animator>()!;
        Ask(animator, AnimationType.Fire);
        Assert.True(Host.RunUntil(() => animator.Current().Is("Fire"), 1));
        Assert.True(Host.RunUntil(() => animator.Current().Is("Reload2"), 1));
        Assert.True(Host.RunUntil(() => animator.Current().Is("Idle"), 2));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Events_fire_once_per_loop_at_any_frame_rate(int rate)
    {
        var owner = SceneObject.Create("animated");
        var heard = owner.Add<Listener>();
        var animator = Custom("""
            <Animator>
              <Layer trigger="Go" number="What">
                <State name="Rest" clip="round"><Call at="0.5" method="OnHalf"/></State>
                <State name="Once" number="1" clip="once"><Call at="0" method="OnHalf"/><Call at="1" method="OnHalf"/></State>
              </Layer>
            </Animator>
            """, "clip round 0.5 repeats\n0 turn 0 0 0\nclip once 0.21\n0 turn 0 0 0\n1 turn 0 9 0\n", owner);
        Host.Run(2.02, 1f / rate);
        Assert.Equal(4, heard.Calls);

        heard.Calls = 0;
        animator.SetInt("What", 1);
        animator.SetTrigger("Go");
        Host.Run(0.4, 1f / rate);
        Assert.Equal(2, heard.Calls);

        // A clip that is interrupted still raises all of its events.
        heard.Calls = 0;
        animator.SetTrigger("Go");
        animator.Speed = 100;
        Host.Step(1f / rate);
        Assert.Equal(2, heard.Calls);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_transition_reports_the_old_and_the_new_state()
    {
        var animator = Man();
        Host.Step();
        Ask(animator, AnimationType.Reload);
        Host.Step();
        Assert.True(animator.Current(1).Is("Idle") && animator.Next(1).Is("Reload"));
        Assert.True(Host.RunUntil(() => animator.Current(1).Is("Reload") && animator.Next(1).Name is null, 1));
        animator.Play("Reload", 1, 0.9f);
        Assert.Equal(0.9f, animator.Current(1).Time);
    }

    [Fact]
    public void Flags_change_the_state_and_unknown_names_do_nothing()
    {
        var lid = SceneObject.Create("box");
        var part = SceneObject.Create("Lid", lid.Transform);
        var animator = Custom("""
            <Animator>
              <Layer>
                <State name="Off" clip="shut"><Go to="On" when="On"/></State>
                <State name="On" clip="open" then=""><Go to="Off" when="not On"/></State>
              </Layer>
            </Animator>
            """,
            "clip shut 0.2 repeats\n0 Lid.shift 0 0 0\nclip open 0.2\n0 Lid.shift 0 0 0\n1 Lid.shift 0 2 0\n", lid);
        animator.SetBool("Off", true);
        animator.SetFloat("Nothing", 3);
        animator.Play("Nowhere");
        Host.Run(0.5);
        Assert.True(animator.Current().Is("Off"));

        animator.SetBool("On", true);
        Host.Run(0.5);
        Assert.True(animator.Current().Is("On"));
        Assert.Equal(2, part.Transform.LocalPosition.Y, 3);

        animator.SetBool("On", false);
        Host.Run(0.5);
        Assert.Equal(0, part.Transform.LocalPosition.Y, 3);
        Assert.Empty(Errors);
    }

    /// <param name="direction">The share of the running speed; negative for backwards.</param>
    /// <param name="speed">In metres per second.</param>
    [Theory]
    [InlineData(0.5f, 3.5f)]
    [InlineData(1, 7)]
    [InlineData(-0.5f, -3.5f)]
    public void Feet_stay_in_place_on_the_ground_while_the_body_moves(float direction, float speed)
    {
        var animator = Man();
        var body = animator.Transform;
        animator.SetFloat("Height", 1);
        animator.SetFloat("MoveSpeed", direction);
        const float normalSpeed = 4; // of the animation
        animator.SetFloat("MultiMove", MathF.Abs(speed) / normalSpeed);
        Host.Run(1);

        var feet = new[] { "Bip01 L Foot", "Bip01 R Foot" }.Select(n => ModelRenderer.FindBelow(body, n)!).ToArray();
        var standing = 0;
        var slid = 0f;
        var lowest = 1f;
        const float delta = 1 / 120f, highestOnGround = 0.085f;
        var before = new Vector3[2];
        for (var i = 0; i < 240; i++)
        {
            body.Position += new Vector3(0, 0, speed * delta);
            Host.Step(delta);
            for (var k = 0; k < 2; k++)
            {
                var ankle = feet[k].Position;
                lowest = MathF.Min(lowest, ankle.Y);
                if (ankle.Y < highestOnGround && before[k].Y < highestOnGround)
                {
                    standing++;
                    slid += MathF.Abs(ankle.Z - before[k].Z);
                }

                before[k] = ankle;
            }
        }

        Assert.True(standing > 40, $"the feet touch the ground in {standing} of 480 looks");
        Assert.InRange(lowest, 0.05f, 0.09f);
        Assert.InRange(slid / (standing * delta), 0, 0.15f * MathF.Abs(speed));
    }

    [Fact]
    public void Copies_are_animated_independently()
    {
        var (one, other) = (Man(), Man());
        one.SetFloat("Height", 0);
        other.SetFloat("Height", 1);
        Ask(one, AnimationType.Reload);
        Host.Run(0.5);
        Assert.True(one.Current(1).Is("Reload") && other.Current(1).Is("Idle"));
        float HeadOf(Animator animator) => ModelRenderer.FindBelow(animator.Transform, "Bip01 Head")!.Position.Y;
        Assert.InRange(HeadOf(one), 0.9f, 1.2f);
        Assert.InRange(HeadOf(other), 1.4f, 1.6f);
    }

    [Fact]
    public void Both_hands_reach_the_weapon()
    {
        (string Weapon, ThirdType Hold)[] weapons =
        [
            ("KESTREL 7", ThirdType.Rifle), ("HERON 50", ThirdType.Boltaction), ("WREN 9", ThirdType.Pistol),
            ("OSPREY 90", ThirdType.GripRifle),
        ];
        foreach (var (weapon, hold) in weapons)
        {
            var animator = Man();
            animator.SetInt("WeaponType", (int)hold);
            animator.SetFloat("Height", 1);
            Ask(animator, AnimationType.Idle);
            var hand = ModelRenderer.FindBelow(animator.Transform, "Bip01 R Hand")!;
            var held = SceneObject.Copy(Assets.Load<SceneObject>("Weapon/" + weapon)!, hand).Get<HeldItem>()!;
            Host.Run(1);
            Assert.True(held.Transform.Forward.Z > 0.95f, $"{weapon} points forward");
            var left = ModelRenderer.FindBelow(animator.Transform, "Bip01 L Hand")!;
            Assert.True((left.Position - held.LeftHand!.Position).Length() < 0.03f,
                $"{weapon}: the left hand is {(left.Position - held.LeftHand.Position).Length()} m off");
            animator.Owner.SetActive(false);
        }
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        var all = Enumerable.Range(0, 16).Select(_ => Man()).ToArray();
        void Move(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                foreach (var animator in all)
                {
                    animator.SetFloat("MoveSpeed", i % 100 / 100f);
                    if (i % 20 == 0)
                        Ask(animator, AnimationType.Fire);
                }

                Clock.Delta = 1 / 60f;
                Animators.Evaluate();
            }
        }

        Move(100);
        Assert.Equal(0, GarbageOf(() => Move(200)));
    }
}
