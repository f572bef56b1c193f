/*
 * Sends the client the messages that another player's actions cause in a match, runs frames, and
 * checks which weapon that player then holds. The constructor starts a team match and runs it for
 * a second before each test. Change only sends the key; most tests then run frames so that the
 * change can go on or finish.
 */
namespace Ironveil.Tests;

/// <summary>The weapon that the local player sees in another player's hand.</summary>
public class RemoteWeaponTests : ServerMatchFixture
{
    public RemoteWeaponTests() : base(EGameModeType.MODETYPE_TEAMSLAYER)
    {
        Start();
        Host.Run(1);
    }

    static Weapon Held => Other.Inven!.CurrentWeapon!;

    static Weapon In(int slot) => Other.Inven!.Weapons[slot]!;

    static void Change(int slot)
    {
        // The key sent is Weapon1 plus the slot, so slot 0 sends Weapon1 itself.
        const bool isDown = true, exceptMine = false;
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OtherId, (int)KeyEvent.Weapon1 + slot, isDown, exceptMine);
    }

    [Fact]
    public void After_a_quick_change_and_back_it_is_the_same_weapon()
    {
        Change(MatchSlot.Secondary);
        Host.Run(0.1);
        Change(MatchSlot.Primary);
        Host.Run(2);
        Assert.Same(In(MatchSlot.Primary), Held);
    }

    [Fact]
    public void A_shot_during_the_change_is_fired_with_the_new_weapon()
    {
        const int rays = 0;
        Change(MatchSlot.Secondary);
        Host.Run(0.1);
        SendFromMatch(NG_GAME_PROTOCOL_FIRE_ACK, OtherId, In(MatchSlot.Secondary).OriginName, rays);
        // No frame runs between the message and this check, so handling the shot must itself
        // finish the change begun 0.1 s earlier.
        Assert.Same(In(MatchSlot.Secondary), Held);
        Host.Run(0.1);
        Assert.Equal(PlayerAnimator.AnimationType.Fire, Other.AnimatorManager!.GetCurrent());
    }

    [Fact]
    public void A_throw_that_was_too_late_does_not_stop_the_change()
    {
        Change(MatchSlot.Grenade);
        Host.Run(2);
        Change(MatchSlot.Primary);
        SendFromMatch(NG_GAME_PROTOCOL_ANIMATION_ACK, OtherId, (int)PlayerAnimator.AnimationType.Fire,
            (int)PlayerAnimator.ThirdType.Grenade);
        Host.Run(2);
        Assert.Same(In(MatchSlot.Primary), Held);
    }

    [Fact]
    public void With_quick_draw_the_body_is_as_fast_as_the_owner_s_hands()
    {
        Other.Status.Current.IsWeaponChangeSpeedUp = true;
        Change(MatchSlot.Secondary);
        // The change gets only 0.3 s here, where tests without quick draw allow 2 s.
        Host.Run(0.3);
        Assert.Same(In(MatchSlot.Secondary), Held);
    }
}
