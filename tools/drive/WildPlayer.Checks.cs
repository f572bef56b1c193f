using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

// What has to work after all those keys.
sealed partial class WildPlayer
{
    /// <summary>The life that is being checked. Each life has its own status.</summary>
    StatusCharacter? life;

    static Weapon? Held => Own?.Inven?.CurrentWeapon.OrNull();

    /// <summary>False if the player has died or the round is over, so that a check means nothing.</summary>
    bool IsSameLife => IsInMatch && Own is { Status.IsAlive: true } own && own.Status.Current == life
        && !InputBlock.All && InGameSend.ReadyToSend;

    /// <summary>Waits until a condition is true. Ends early if the life ends.</summary>
    IEnumerator Expect(Func<bool> condition, string fault, double seconds = 2)
    {
        for (var start = Clock.Now; IsSameLife && !condition();)
        {
            if (Clock.Now > start + seconds)
                Fail(fault);

            // Give a busy machine some real time for the answers before the check fails.
            if (Clock.Now > start + seconds / 2)
                Thread.Sleep(10);

            yield return null;
        }
    }

    /// <summary>Six times Escape close every panel.</summary>
    IEnumerator CloseEverything()
    {
        static bool IsFree() => Input.PointerLocked && Own?._PlayerCamera is { BlockRotate: false };

        for (var presses = 0; presses < 6 && !IsFree(); presses++)
        {
            yield return Tap(Key.Escape);
            yield return Pause(0.2);
        }

        if (IsInMatch && !IsFree())
            Fail("a panel stays open");
    }

    IEnumerator CheckDeath()
    {
        // The next round can be far away.
        if (Ingame.Instance!.CurrentGameMode.HasRounds())
            yield break;

        // In survival, the result appears, or the player is revived by an item.
        for (var start = Clock.Now; IsInMatch && Own is { Status.IsDeath: true };)
        {
            if (!Screens.IsOpen<ResponUI>() && Clock.Now > start + 1 && !Util.IsSurvivorMode())
                Fail("a dead player is not told when the next life starts");

            if (Clock.Now > start + 8)
                Fail("a dead player does not return");

            yield return null;
        }
    }

    IEnumerator CheckLife()
    {
        life = Own!.Status.Current;
        if (!IsSameLife)
            yield break;

        yield return CheckWalking();
        yield return CheckTurning();
        yield return CheckWeaponChange();
        yield return CheckShot();
        yield return CheckReload();
    }

    IEnumerator CheckWalking()
    {
        var start = Own!.Transform.Position;
        var hasMoved = false;
        bool Moves() => hasMoved |= Vector3.Distance(start, Own!.Transform.Position) > 0.3f;
        // There may be a wall on three sides.
        foreach (var key in new[] { Key.W, Key.D, Key.S, Key.A })
        {
            Press(key);
            for (var end = Clock.Now + 0.45; Clock.Now < end && IsSameLife && !Moves();)
                yield return null;

            Release(key);
        }

        if (IsSameLife && !hasMoved && !IsAnybodyNear(start))
            Fail("the player does not walk");
    }

    /// <summary>Whether somebody else may block the only way out of a corner.</summary>
    static bool IsAnybodyNear(Vector3 place) => PoolingManager.Character.GetList()
        .Exists(other => other != Own && other.Status.IsAlive && Vector3.Distance(place, other.Transform.Position) < 2);

    IEnumerator CheckTurning()
    {
        var camera = Own!._PlayerCamera!.Transform;
        var yaw = camera.Euler.Y;
        input.MoveMouse(new Vector2(300, 0));
        yield return Expect(() => MathF.Abs(Angles.Difference(camera.Euler.Y, yaw)) > 5, "the view does not turn");
    }

    /// <summary>The slots that contain a usable weapon other than the one in the hand.</summary>
    static int[] OtherSlots(Inventory inventory) =>
    [
        .. Enumerable.Range(0, MatchSlot.Count).Where(slot => Inventory.IsAllowed(slot)
            && inventory.Weapons[slot] is { } weapon && weapon != inventory.CurrentWeapon
            && (weapon is not Grenade || weapon.CurrentMagazine > 0)),
    ];

    IEnumerator CheckWeaponChange()
    {
        if (Own?.Inven is not { } inventory || OtherSlots(inventory) is not { Length: > 0 } slots)
            yield break;

        // Guns are more interesting for the next checks.
        var slot = chance.Next(3) > 0 ? slots[0] : slots[chance.Next(slots.Length)];
        // A reload or a throw is finished first.
        yield return Expect(() => !InputBlock.Change, "the weapon can't be changed", seconds: 4);
        if (!IsSameLife || inventory.Weapons[slot] is not { } wanted)
            yield break;

        yield return Tap(Key.Digit1 + slot);
        // A lost request is repeated after a moment.
        yield return Expect(() => inventory.CurrentWeapon == wanted, $"{wanted.OriginName} is not drawn", seconds: 4);
        yield return Expect(() => !InputBlock.Fire && !InputBlock.Change, $"{wanted.OriginName} is not ready");
        CheckFit();
    }

    /// <summary>Everything about the player fits the weapon in the hand.</summary>
    void CheckFit()
    {
        if (!IsSameLife || Own is not { _PlayerCamera: { } camera, m_InGameUI: { } display } own
            || Held is not { } held)
            return;

        void Demand(bool holds, string fault)
        {
            if (!holds)
                Fail($"{held.OriginName}: {fault}");
        }

        var shown = camera.Owner.GetAllBelow<Weapon>();
        Demand(shown is [var only] && only == held, "shown: " + string.Join(", ", shown.Select(w => w.name)));
        Demand(held.Get<Animator>() == own.AnimatorManager?.m_first, "the hands have another animator");
        Demand(camera._Recoil.Current == held.RecoilData, "the recoil is that of another weapon");
        Demand(!camera.isZoom && camera.FieldOfView == camera.m_defaultFOV, $"field of view {camera.FieldOfView}");
        Demand(display.aimUI.AimTop.Owner.IsShown, "there is no crosshair");
        var slot = Array.IndexOf(own.Inven!.Weapons, held);
        if (Util.IsEventMode())
            return;

        Demand(display.weaponInfoUI.curWeaponIdx == slot, $"slot {display.weaponInfoUI.curWeaponIdx} is highlighted");
        if (held is Gun)
            Demand(display.weaponInfoUI.BulletCount[slot].Value == held.CurrentMagazine.ToString(),
                $"the display shows {display.weaponInfoUI.BulletCount[slot].Value} rounds");
    }

    IEnumerator CheckShot()
    {
        yield return Expect(() => !InputBlock.Fire, "the hands are blocked", seconds: 4);
        if (Held is not { } weapon || weapon is Gun { CurrentMagazine: 0 })
            yield break;

        var rounds = weapon.CurrentMagazine;
        // Grenades of the event mode are not used up.
        bool HasFired() => Held != weapon || weapon.CurrentMagazine < rounds
            || weapon is Knife { m_fireCooldownRight: > 0 } or Grenade { EventCooltime: > 0 };
        if (weapon is Grenade grenade)
        {
            yield return Expect(() => grenade.EventCooltime <= 0, "the cooldown doesn't end", seconds: 16);
            yield return Tap(Key.MouseLeft);
            yield return Expect(HasFired, $"{weapon.OriginName} is not thrown", seconds: 3);
            yield return Expect(() => !InputBlock.Change, "the weapon can't be changed after a throw", seconds: 3);
            yield break;
        }

        Press(Key.MouseLeft);
        yield return Expect(HasFired, $"{weapon.OriginName} does not fire");
        Release(Key.MouseLeft);
        yield return Expect(() => !InputBlock.Change, $"{weapon.OriginName} blocks the hands after a shot", seconds: 3);
    }

    IEnumerator CheckReload()
    {
        if (Held is not Gun { ExtraBullet: > 0 } gun || gun.CurrentMagazine == gun._Data.Magazine)
            yield break;

        yield return Tap(Key.R);
        yield return Expect(() => gun.m_reloadBlock, $"{gun.OriginName} is not reloaded", seconds: 4);
        yield return Expect(() => gun.CurrentMagazine == gun._Data.Magazine || gun.ExtraBullet == 0,
            $"{gun.OriginName} stays half empty", seconds: 8);
        yield return Expect(() => !InputBlock.Fire && !InputBlock.Reload && !InputBlock.DoReloading,
            $"{gun.OriginName} is blocked after reloading");
    }
}
