using static Ironveil.Client.PlayerAnimator;

namespace Ironveil.Tests;

/// <summary>Weapons act at certain moments of an animation, given as shares of its length.</summary>
public class CharacterAnimationTests : MatchFixture
{
    /// <summary>The names of the moments that have passed, in order.</summary>
    readonly List<string> heard = [];
    readonly PlayerAnimator animator = new();

    public CharacterAnimationTests()
    {
        var body = PoolingManager.Character.Create("Man", search: true)!;
        animator.Init(null, body.m_animator);
        Host.Run(0.5);
    }

    Action Note(string text) => () => heard.Add(text);

    [Fact]
    public void Clip_events_are_raised_in_order()
    {
        animator.Set(AnimationType.Reload, ThirdType.Rifle);
        animator.Event(AnimationType.Reload, [0.5f, 0.2f, 1], [Note("half"), Note("early"), Note("end")]);
        // The animator changes to the new state in the next frame.
        Assert.Equal(AnimationType.Idle, animator.GetCurrent());
        Host.Run(0.25);
        Assert.Equal(AnimationType.Reload, animator.GetCurrent());
        Assert.Empty(heard);
        Host.Run(5);
        Assert.Equal(["early", "half", "end"], heard);
        Assert.Equal(AnimationType.Idle, animator.GetCurrent());
    }

    [Fact]
    public void A_long_frame_raises_all_events_of_a_clip()
    {
        animator.Set(AnimationType.Fire, ThirdType.Rifle);
        animator.Event(AnimationType.Fire, [0.5f, 0.2f], [Note("first"), Note("second")]);
        // Each frame takes a second. Events of one frame are raised in the order of the list, not of their moments.
        Host.Step(1);
        Host.Step(1);
        Host.Step(1);
        Assert.Equal(["first", "second"], heard);
    }

    [Fact]
    public void Starting_another_animation_cancels_pending_events()
    {
        animator.Set(AnimationType.Equip, ThirdType.Rifle);
        animator.Event(AnimationType.Equip, 1, Note("drawn"));
        Host.Run(0.1);
        animator.Set(AnimationType.Fire, ThirdType.Rifle);
        Host.Run(3);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_state_that_ends_early_still_raises_its_remaining_events()
    {
        animator.Set(AnimationType.Reload, ThirdType.Rifle);
        animator.Event(AnimationType.Reload, 1, Note("loaded"));
        Host.Run(0.3);
        // Leaves the state without Set, which would cancel the event. Layer 1 of the body has the weapon animations.
        animator.m_third!.Play("Idle", layer: 1);
        Host.Run(0.1);
        Assert.Equal(["loaded"], heard);
    }

    [Fact]
    public void Every_weapon_type_has_every_state()
    {
        foreach (var hold in Enum.GetValues<ThirdType>())
        {
            foreach (var type in Enum.GetValues<AnimationType>().Where(t => t != AnimationType.None))
            {
                heard.Clear();
                animator.Set(type, hold);
                animator.Event(type, 0, Note("begun"));
                Host.Run(0.3);
                Assert.True(heard.Count == 1, $"{hold} {type}");
            }
        }
    }
}
