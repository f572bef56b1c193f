using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets the local player take the weapon of a dead character nearby.</summary>
public class PickUpManage
{
    /// <summary>The maximum squared distance in metres to the dead character's hand.</summary>
    const float Reach = 3;

    Character? m_target;

    static Weapon? WeaponOf(Character? character) => character.OrNull()?.Inven?.CurrentWeapon.OrNull();

    public bool IsUI => WeaponOf(m_target) is { Transform.Owner.Shown: true };

    /// <summary>Runs in every frame for the local player.</summary>
    public void Update()
    {
        if (Character.MyPlayer.OrNull() is not { Status.Current.IsWeaponSupport: true } player)
            return;

        m_target = null;
        foreach (var character in PoolingManager.Character.GetList())
        {
            if (character == player || character.isObserver || character.Status.IsAlive
                || character.RightHand.OrNull() is not { } hand)
                continue;

            if (Vector3.DistanceSquared(hand.Position, player.Transform.Position) < Reach)
                m_target = character;
        }

        player.m_InGameUI.OrNull()?.pickupBtn.OrNull()?.SetActive(IsUI);
        if (!IsUI || !InputManager.GetKeyDown(KeyEvent.PickUp))
            return;

        InGameSend.PickUp(m_target!.Id, WeaponOf(m_target)!.OriginName);
        m_target = null;
    }

    /// <summary>Called when the server has confirmed it.</summary>
    /// <param name="target">The character that loses the weapon; null if that player has left.</param>
    public void Set(Character owner, Character? target, string weaponName)
    {
        if (owner.Inven is not { } bag)
            return;

        if (bag.Weapons[MatchSlot.Primary] is { } first && first.OriginName != weaponName)
            bag.Set(weaponName, 0, 0);

        if (bag.CurrentWeapon.OrNull() is { } held && held == bag.Weapons[MatchSlot.Primary])
        {
            held.Remove();
            // A reload ends when its weapon is replaced.
            InputBlock.DoReloading &= !owner.IsMine;
            bag.SetWeapon(0);
            bag.CurrentWeapon.OrNull()?.InitBullet();
        }
        else
        {
            bag.Receive(KeyEvent.Weapon1);
        }

        WeaponOf(target)?.Remove();
        bag.SetUI();
    }
}
