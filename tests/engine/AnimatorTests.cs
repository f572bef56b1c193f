using System.Numerics;
using static Ironveil.Client.PlayerAnimator;

namespace Ironveil.Tests;

/// <summary>The animations of characters and weapons, and controllers that a test writes itself.</summary>
public class AnimatorTests : EngineFixture
{
    /// <summary>The layer of a character's animator that moves the arms.</summary>
    const int Arms = 1;

    /// <summary>The states that play once.</summary>
    static readonly AnimationType[] Once =
    [
        AnimationType.Reload, AnimationType.Fire, AnimationType.Equip, AnimationType.Unequip, AnimationType.Fire2,
        AnimationType.Idle2, AnimationType.Reload2,
    ];

    /// <summary>The values of an animator's parameter "Height".</summary>
    const float Crouched = 0, Standing = 1;

    /// <summary>Counts the calls that an animation makes.</summary>
    sealed class Listener : Component
    {
        public int Calls;

        void OnHalf() => Calls++;
    }

    /// <summary>Only the animated model, because a whole character is controlled by its match.</summary>
    static Animator Man() => SceneObject.Copy(Assets.Load<SceneObject>("Character/Man")!.GetBelow<Animator>()!);

    /// <summary>An animator with a controller and clips that the test writes.</summary>
    Animator Custom(string controller, string clips, SceneObject? owner = null)
    {
        File.WriteAllText(Path.Combine(Data, "Own.animator"), controller);
        File.WriteAllText(Path.Combine(Data, "Own.clips"), clips);
        var animator = (owner ?? SceneObject.Create("animated")).Add<Animator>();
        animator.Controller = new AssetSource(Data).Load<AnimatorController>("Own");
        return animator;
    }

    static void Start(Animator animator, AnimationType state)
    {
        animator.SetInt("AnimationType", (int)state);
        animator.SetTrigger("Trigger");
    }

    /// <summary>
    /// Returns whether a state starts and ends. The state Fire of a grenade must not end by itself: the grenade is held
    /// until Fire2 throws it.
    /// </summary>
    bool BeginsAndEnds(Animator animator, int layer, AnimationType state, bool isGrenade)
    {
        const double longestWait = 0.5, longestState = 6;
        var isHeld = isGrenade && state == AnimationType.Fire;
        var name = state.ToString();
        Start(animator, state);
        var begins = Host.RunUntil(() => animator.Current(layer).Is(name), longestWait);
        var ends = Host.RunUntil(() => !animator.Current(layer).Is(name) && !animator.Next(layer).Is(name),
            longestState);
        if (isHeld)
            Start(animator, AnimationType.Fire2);

        // All states must have ended by now, except that of a held grenade. After its throw, it returns to Idle too.
        return begins && ends != isHeld && Host.RunUntil(
            () => animator.Current(layer).Is("Idle") && !animator.IsInTransition(layer), longestState);
    }

    [Fact]
    public void Every_weapon_type_of_a_character_has_every_state_and_each_ends()
    {
        var animator = Man();
        animator.SetFloat("Height", Standing);
        var wrong = new List<string>();
        foreach (var hold in Enum.GetValues<ThirdType>())
        {
            animator.SetInt("WeaponType", (int)hold);
            foreach (var state in Once)
            {
                if (!BeginsAndEnds(animator, Arms, state, isGrenade: hold == ThirdType.Grenade))
                    wrong.Add($"{hold} {state}");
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
            foreach (var state in Once)
            {
                // The left gun of a pair has its own layer.
                var layer = state == AnimationType.Fire2 && animator.LayerCount > 1 ? 1 : 0;
                if (!BeginsAndEnds(animator, layer, state, isGrenade: animator.Controller!.Name == "Grenade"))
                    wrong.Add($"{path} {state}");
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
        Start(animator, AnimationType.Fire);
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
                <State name="Once" number="1" clip="once">
                  <Call at="0" method="OnHalf"/><Call at="1" method="OnHalf"/>
                </State>
              </Layer>
            </Animator>
            """, "clip round 0.5 repeats\n0 turn 0 0 0\nclip once 0.21\n0 turn 0 0 0\n1 turn 0 9 0\n", owner);
        // The first clip takes half a second and calls the method once per loop.
        Host.Run(2.02, 1f / rate);
        Assert.Equal(4, heard.Calls);

        // The second clip calls it when it begins and when it ends.
        heard.Calls = 0;
        animator.SetInt("What", 1);
        animator.SetTrigger("Go");
        Host.Run(0.4, 1f / rate);
        Assert.Equal(2, heard.Calls);

        // A clip that begins and ends within one frame still raises all of its events.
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
        Start(animator, AnimationType.Reload);
        Host.Step();
        Assert.True(animator.Current(Arms).Is("Idle") && animator.Next(Arms).Is("Reload"));
        Assert.True(Host.RunUntil(() => animator.Current(Arms).Is("Reload") && animator.Next(Arms).Name is null, 1));
        const float time = 0.9f;
        animator.Play("Reload", Arms, time);
        Assert.Equal(time, animator.Current(Arms).Time);
    }

    [Fact]
    public void Flags_change_the_state_and_unknown_names_do_nothing()
    {
        var box = SceneObject.Create("box");
        var part = SceneObject.Create("Lid", box.Transform);
        var animator = Custom("""
            <Animator>
              <Layer>
                <State name="Off" clip="shut"><Go to="On" when="On"/></State>
                <State name="On" clip="open" then=""><Go to="Off" when="not On"/></State>
              </Layer>
            </Animator>
            """,
            "clip shut 0.2 repeats\n0 Lid.shift 0 0 0\nclip open 0.2\n0 Lid.shift 0 0 0\n1 Lid.shift 0 2 0\n", box);

        // There is a state "Off", but no such flag.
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

    /// <param name="moveSpeed">0.5 for walking, 1 for running, and negative for moving backwards.</param>
    /// <param name="speed">In metres per second.</param>
    [Theory]
    [InlineData(0.5f, 3.5f)]
    [InlineData(1, 7)]
    [InlineData(-0.5f, -3.5f)]
    public void Feet_stay_in_place_on_the_ground_while_the_body_moves(float moveSpeed, float speed)
    {
        // The walking animation is made for this speed, and plays faster or slower for others.
        const float usualSpeed = 4;
        var animator = Man();
        var body = animator.Transform;
        animator.SetFloat("Height", Standing);
        animator.SetFloat("MoveSpeed", moveSpeed);
        animator.SetFloat("MultiMove", MathF.Abs(speed) / usualSpeed);
        Host.Run(1);

        var feet = new[] { "Bip01 L Foot", "Bip01 R Foot" }.Select(n => ModelRenderer.FindBelow(body, n)!).ToArray();
        // A foot stands on the ground while its ankle is below this height in two frames.
        const float ankleHeight = 0.085f, delta = 1 / 120f;
        const int frames = 240;
        var framesOnGround = 0;
        var slid = 0f;
        var lowest = 1f;
        var before = Array.ConvertAll(feet, foot => foot.Position);
        for (var i = 0; i < frames; i++)
        {
            body.Position += new Vector3(0, 0, speed * delta);
            Host.Step(delta);
            for (var foot = 0; foot < feet.Length; foot++)
            {
                var ankle = feet[foot].Position;
                lowest = MathF.Min(lowest, ankle.Y);
                if (ankle.Y < ankleHeight && before[foot].Y < ankleHeight)
                {
                    framesOnGround++;
                    slid += MathF.Abs(ankle.Z - before[foot].Z);
                }

                before[foot] = ankle;
            }
        }

        // While it stands, a foot slides at 15 % of the body's speed at most.
        Assert.True(framesOnGround > 40, $"the two feet touch the ground in only {framesOnGround} frames");
        Assert.InRange(lowest, 0.05f, 0.09f);
        Assert.InRange(slid / (framesOnGround * delta), 0, 0.15f * MathF.Abs(speed));
    }

    [Fact]
    public void Copies_are_animated_independently()
    {
        var one = Man();
        var other = Man();
        one.SetFloat("Height", Crouched);
        other.SetFloat("Height", Standing);
        Start(one, AnimationType.Reload);
        Host.Run(0.5);
        Assert.True(one.Current(Arms).Is("Reload") && other.Current(Arms).Is("Idle"));
        float HeadOf(Animator animator) => ModelRenderer.FindBelow(animator.Transform, "Bip01 Head")!.Position.Y;
        Assert.InRange(HeadOf(one), 0.9f, 1.2f);
        Assert.InRange(HeadOf(other), 1.4f, 1.6f);
    }

    [Theory]
    [InlineData("KESTREL 7", ThirdType.Rifle)]
    [InlineData("HERON 50", ThirdType.Boltaction)]
    [InlineData("WREN 9", ThirdType.Pistol)]
    [InlineData("OSPREY 90", ThirdType.GripRifle)]
    public void Both_hands_reach_the_weapon(string weapon, ThirdType hold)
    {
        var animator = Man();
        animator.SetInt("WeaponType", (int)hold);
        animator.SetFloat("Height", Standing);
        Start(animator, AnimationType.Idle);
        var hand = ModelRenderer.FindBelow(animator.Transform, "Bip01 R Hand")!;
        var held = SceneObject.Copy(Assets.Load<SceneObject>("Weapon/" + weapon)!, hand).Get<HeldItem>()!;
        Host.Run(1);
        Assert.True(held.Transform.Forward.Z > 0.95f, "the weapon doesn't point forward");
        var left = ModelRenderer.FindBelow(animator.Transform, "Bip01 L Hand")!;
        var gap = (left.Position - held.LeftHand!.Position).Length();
        Assert.True(gap < 0.03f, $"the left hand is {gap} m off");
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        var men = Enumerable.Range(0, 16).Select(_ => Man()).ToArray();

        // All men speed up again and again, and fire every twenty frames.
        void Move(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                foreach (var animator in men)
                {
                    animator.SetFloat("MoveSpeed", i % 100 / 100f);
                    if (i % 20 == 0)
                        Start(animator, AnimationType.Fire);
                }

                Clock.Delta = 1 / 60f;
                Animators.Evaluate();
            }
        }

        Move(100);
        Assert.Equal(0, GarbageOf(() => Move(200)));
    }
}
