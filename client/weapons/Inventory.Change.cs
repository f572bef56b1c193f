namespace Ironveil.Client;

// Changing weapons.
public partial class Inventory
{
    /// <summary>
    /// The slot whose weapon is drawn once the current one was put away; null if no change is in progress.
    /// </summary>
    int? nextSlot;

    /// <summary>The key of the weapon that the player has requested last.</summary>
    KeyEvent requestedKey;

    /// <summary>Runs in every frame in which the player can act.</summary>
    public void UpdateInput()
    {
        if (InputBlock.Change)
            return;

        // If several keys are pressed in the same frame, the highest number wins.
        for (var key = KeyEvent.Weapon6; key >= KeyEvent.Weapon1; key--)
        {
            if (!InputManager.GetKeyDown(key) || !IsAllowed(key - KeyEvent.Weapon1))
                continue;

            CheckNextWeapon(key);
            return;
        }
    }

    /// <summary>Whether the mode allows the weapon in this slot.</summary>
    public static bool IsAllowed(int slot) =>
        Ingame.Instance.OrNull() is not { } match || match.CurrentGameMode.Info().Slots.Contains(slot);

    /// <summary>Requests the weapon for a key from the server.</summary>
    public void CheckNextWeapon(KeyEvent key)
    {
        var slot = key - KeyEvent.Weapon1;
        if (Weapons[slot] is not { } wanted || wanted == CurrentWeapon)
            return;

        (CurrentWeapon as Gun)?.LowerGun();
        var isEvent = Util.IsEventMode();
        if ((isEvent || slot >= MatchSlot.FirstGrenade) && wanted.CurrentMagazine <= 0)
            return;

        if (isEvent)
            Display?.grenadeModeUI.OrNull()?.OnClick_Grenade(slot);

        if (CurrentWeapon is Sniper { IsZoom: true } rifle)
            rifle.Zoom(false);

        Request(key);
    }

    /// <summary>Asks the server for the weapon of a key until it answers.</summary>
    public void Request(KeyEvent key)
    {
        const int attempts = 4;
        requestedKey = key;
        weaponRequest.Send(m_owner, attempts, () => InGameSend.InputKey(key, down: true, exceptMine: false));
    }

    /// <summary>Called when the server has confirmed the weapon for this key.</summary>
    public void Receive(KeyEvent k)
    {
        // The answer to an earlier request may still arrive.
        if (k == requestedKey)
            weaponRequest.End();

        var slot = k - KeyEvent.Weapon1;
        if (slot is < 0 or >= MatchSlot.Count)
            return;

        if (CurrentWeapon == null)
        {
            SetWeapon(slot);
            return;
        }

        if (Weapons[slot] is not { } wanted)
            return;

        if (nextSlot is not null)
        {
            // The weapon is already being put away. It may be this one that is drawn again.
            nextSlot = slot;
        }
        else if (wanted != CurrentWeapon)
        {
            nextSlot = slot;
            CurrentWeapon.Unequip(DrawNext);
        }
    }

    /// <summary>Finishes a change that is in progress: draws the weapon that was requested last.</summary>
    void DrawNext()
    {
        if (nextSlot is not { } slot)
            return;

        // The loadout may have been changed since, and may have nothing in that slot.
        var isEmpty = Weapons[slot] is null;
        SetWeapon(isEmpty ? Array.FindIndex(Weapons, w => w is not null) : slot);
    }

    /// <summary>
    /// Called when a remote player has used a weapon, and therefore holds it. If it isn't in the hand here, its change
    /// is still in progress or the message about it was lost, so it is drawn at once.
    /// </summary>
    public void ChangeWeapon(string goal) => HoldAtOnce(w => w.OriginName == goal);

    /// <summary>The same for a throw, whose message doesn't say which grenade it is.</summary>
    public void HoldGrenade() => HoldAtOnce(w => w is Grenade);

    void HoldAtOnce(Predicate<Weapon> isUsed)
    {
        if (CurrentWeapon is { } held && isUsed(held))
            return;

        var isNext = nextSlot is { } next && Weapons[next] is { } weapon && isUsed(weapon);
        if (!isNext)
        {
            var slot = Array.FindLastIndex(Weapons, w => w is not null && isUsed(w));
            if (slot < 0)
                return;

            nextSlot = slot;
        }

        DrawNext();
    }

    /// <summary>Draws the weapon in a slot at once, instead of the one in the hand.</summary>
    /// <param name="value">The slot.</param>
    public void SetWeapon(int value)
    {
        if (value < 0 || Weapons[value] is not { } weapon)
            return;

        Drop();
        // Weapons that aren't in the hand are hidden. The pool could return the same weapon of another slot.
        weapon.Transform.Owner.SetActive(true);
        CurrentWeapon = weapon;
        if (m_owner.IsMine)
        {
            ShowOnDisplay(value, weapon);
            if (m_owner.AnimatorManager is { } animation)
                animation.m_first = weapon.Get<Animator>();

            if (m_owner._PlayerCamera.OrNull() is { } camera)
                camera._Recoil.Current = weapon.RecoilData;
        }

        weapon.Equip();
        m_owner._AutoFire.SetWeapon(weapon is Grenade ? null : weapon);
        if (!m_owner.IsMine)
        {
            // Spectators can turn on outlines that are visible through walls. The model was not in the hand when that
            // changed, so update it now.
            if (Character.MyPlayer.OrNull()?._observerMove.OrNull() is { } spectator)
                m_owner.ChangeShader(spectator.ispPnetration);

            return;
        }

        Display?.SetZommButton();
        Display?.weaponChangeUI.OrNull()?.Touch_WeaponeSelectButton(value, W: null);
    }

    void ShowOnDisplay(int slot, Weapon weapon)
    {
        Display?.zoomBtn.OrNull()?.SetActive(weapon is Sniper && Display.isZoomBtnActive);
        WeaponUI?.OnClick_WeaponTap(slot, weapon, Weapons);
        if (Util.IsEventMode())
            Display?.grenadeModeUI.OrNull()?.OnClick_Grenade(slot);
    }

    /// <summary>
    /// Starts a new life with full ammunition and the first weapon. In survival, players keep what they have.
    /// </summary>
    public void Revive()
    {
        if (m_owner.IsMine)
        {
            // Weapon.Equip allows both again when the weapon has been drawn.
            InputBlock.Fire = InputBlock.Reload = true;
            InputBlock.Change = false;
        }

        Drop();
        var isSurvivor = Util.IsSurvivorMode();
        if (!isSurvivor)
        {
            foreach (var weapon in Weapons)
            {
                if (weapon == null)
                    continue;

                (weapon as Grenade)?.ResetInit();
                weapon.InitBullet();
            }
        }

        Display?.weaponChangeUI.OrNull()?.SetWeaponeChange(Weapons);
        Receive(KeyEvent.Weapon1 + (isSurvivor ? MatchSlot.Melee : MatchSlot.Primary));
    }

    /// <summary>
    /// Called after a ride, which interrupts all actions of the hands. If the weapon was being changed, draws the next
    /// one.
    /// </summary>
    public void DrawAgain()
    {
        var weapon = nextSlot is { } next ? Weapons[next] : CurrentWeapon.OrNull();
        var isUsedUp = weapon is Grenade { CurrentMagazine: <= 0 };
        var slot = weapon is null || isUsedUp ? -1 : Array.IndexOf(Weapons, weapon);
        if (slot < 0)
            slot = MatchSlot.Melee;

        SetWeapon(slot);
        // The others don't know how many grenades are left, and would still see one in the hand.
        if (isUsedUp && m_owner.IsMine)
            Request(KeyEvent.Weapon1 + slot);
    }

    /// <summary>Removes the model of the held weapon. A change that is in progress ends.</summary>
    void Drop()
    {
        CurrentWeapon.OrNull()?.Remove();
        CurrentWeapon = null;
        nextSlot = null;
    }

    /// <summary>
    /// Called for remote players right after <see cref="Revive"/>, which has already drawn a weapon. Shows it again.
    /// </summary>
    public void OtherDeath()
    {
        Drop();
        var slot = Util.IsSurvivorMode() ? MatchSlot.Melee : MatchSlot.Primary;
        CurrentWeapon = Weapons[slot];
        CurrentWeapon.OrNull()?.Transform.Owner.SetActive(true);
    }

    /// <summary>Called when the local player has died and sees their own body.</summary>
    public void DeathMine()
    {
        if (CurrentWeapon.OrNull() is not { } weapon)
            return;

        if (weapon.Third.OrNull() is { } third)
        {
            third.MaterialOrigin(true);
            third.ShowEnchant();
        }

        weapon.MaterialInvisible();
    }

    /// <summary>Hides the weapon while the local player can only watch.</summary>
    public void Hide()
    {
        if (!m_owner.IsMine || CurrentWeapon.OrNull() is not { } weapon)
            return;

        weapon.Third.OrNull()?.MaterialInvisible();
        weapon.MaterialInvisible();
    }
}
