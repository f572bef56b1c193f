namespace Ironveil.Client;

// Firing.
public partial class Weapon
{
    /// <summary>Handles the fire key in every frame in which the player can act.</summary>
    public virtual void Input()
    {
        var isHeld = InputManager.GetKey(KeyEvent.Fire);
        var isReleased = InputManager.GetKeyUp(KeyEvent.Fire);
        // With these guns, releasing the key ends aim assist, even during the cooldown. Without a cooldown, FireUp is
        // called again below, which changes nothing.
        if (isReleased && _Data._Group is Group.Pistol or Group.SMG or Group.Rifle or Group.SW or Group.Rotary)
            FireUp();

        var isMovingToOrFromAimView = this is Gun { DoAssist: true };
        if (m_fireCooldownRight > 0 || InputBlock.Fire || isMovingToOrFromAimView)
            return;

        var options = Owner?.m_InGameUI.OrNull()?.optionUI.OrNull();
        // In this mode, holding the key opens the scope, and releasing it fires a sniper rifle.
        var opensScopeWhileHeld = options?.SniperMode == 1;
        switch (_Data._Group)
        {
            case Group.Knife:
                var hitsWhileHeld = options?.MeleeMode is null or 0;
                if (hitsWhileHeld ? isHeld : isReleased)
                    FireSendTry();

                break;

            case Group.Pistol or Group.ShotGun or Group.SMG or Group.Rifle or Group.SW or Group.Rotary:
                if (isHeld || InputManager.GetKeyDown(KeyEvent.Fire))
                    FireSendTry();

                // For guns of these groups that have a scope. There are none at the moment.
                if (isHeld && opensScopeWhileHeld)
                    FireDown();

                if (isReleased)
                    FireUp();

                break;

            case Group.Sniper:
                if (opensScopeWhileHeld ? isReleased : isHeld)
                    FireSendTry();

                if (isHeld && opensScopeWhileHeld)
                    FireDown();

                break;

            case Group.Grenade or Group.Grenade1 or Group.Grenade2:
                // If the key was already held when the grenade became ready, it counts as pressed now.
                if (InputManager.GetKeyDown(KeyEvent.Fire) || (isHeld && CurrentMagazine > 0))
                    FireDown();

                if (isReleased)
                    FireUp();

                break;
        }
    }

    /// <summary>Tries to fire. The local player's shot ends their stealth.</summary>
    public virtual void FireSendTry()
    {
        if (Util.IsSurvivorMode() && IsOwn && Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.Stealth))
            Owner.BuffManager.Off_Stealth();

        DoFireSendTry();
    }

    /// <summary>Fires the weapon.</summary>
    public virtual void DoFireSendTry()
    {
    }

    /// <summary>Handles the pressed fire key if it only prepares the shot, such as zooming.</summary>
    public virtual void FireDown()
    {
    }

    /// <summary>Handles the released fire key.</summary>
    public virtual void FireUp()
    {
    }

    /// <summary>Called when the server reports that the owner has fired.</summary>
    public virtual void FireReceive()
    {
    }
}
