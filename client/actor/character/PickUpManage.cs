using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets the local player take the weapon of a dead character nearby.</summary>
public class PickUpManage
{
    /// <summary>The maximum distance to the dead character's hand, squared.</summary>
    const float MaxSquaredDistance = 3;

    readonly RepeatedRequest request = new();

    /// <summary>
    /// The dead characters whose weapons were requested, until the server answers. An answer also counts after the
    /// request was given up, because everybody else already sees the new weapon.
    /// </summary>
    readonly HashSet<ushort> unanswered = [];

    /// <summary>The dead character of the last request. Null if nothing was ever requested.</summary>
    ushort? lastTarget;

    Character? m_target;

    /// <summary>
    /// Whether the local player can pick up weapons. This needs an item from the shop. In the event mode, players buy
    /// their grenades.
    /// </summary>
    public static bool IsPossible =>
        Character.MyPlayer.OrNull() is { Status.Current.IsWeaponSupport: true } && !Util.IsEventMode();

    static Weapon? WeaponOf(Character? character) => character.OrNull()?.Inven?.CurrentWeapon.OrNull();

    public bool IsUI => WeaponOf(m_target) is { Transform.Owner.IsShown: true };

    /// <summary>Runs in every frame for the local player.</summary>
    public void Update()
    {
        if (!IsPossible || Character.MyPlayer.OrNull() is not { } player)
            return;

        m_target = null;
        foreach (var character in PoolingManager.Character.GetList())
        {
            // A grenade would replace the player's gun, and leave the hand empty once it is used up.
            if (character == player || character.isObserver || character.Status.IsAlive
                || character.RightHand.OrNull() is not { } hand || WeaponOf(character) is Grenade)
                continue;

            if (Vector3.DistanceSquared(hand.Position, player.Transform.Position) < MaxSquaredDistance)
                m_target = character;
        }

        player.m_InGameUI.OrNull()?.pickupBtn.OrNull()?.SetActive(IsUI);
        if (!IsUI || !InputManager.GetKeyDown(KeyEvent.PickUp))
            return;

        const int attempts = 3;
        var (target, weapon) = (m_target!.Id, WeaponOf(m_target)!.OriginName);
        // In practice mode, the answer arrives during the next call.
        lastTarget = target;
        unanswered.Add(target);
        request.Send(player, attempts, () => InGameSend.PickUp(target, weapon));
        m_target = null;
    }

    /// <summary>Called when the server has confirmed it.</summary>
    /// <param name="targetId">The character that loses the weapon. That player may have left.</param>
    public void Set(Character owner, ushort targetId, string weaponName)
    {
        if (!Answer(targetId) || owner.Inven is not { } inventory)
            return;

        var target = InGameReceive.Find(targetId);

        // If the message comes late or again, the body has already lost its weapon, or the target may live again and
        // keeps the weapon of the new life.
        var weapon = target.OrNull() is { Status.IsAlive: false } ? WeaponOf(target) : null;
        var taken = weapon is { IsActive: true } ? weapon : null;
        var isKnown = !owner.IsMine && taken is null && WeaponOf(owner)?.OriginName == weaponName;
        if (isKnown)
            return;

        // This only changes the slot, not the weapon in the hand. In survival, it is empty at first.
        if (inventory.Weapons[MatchSlot.Primary]?.OriginName != weaponName)
            inventory.Set(weaponName, MatchSlot.Primary, enchant_grade: 0);

        if (inventory.CurrentWeapon.OrNull() is { } held && held == inventory.Weapons[MatchSlot.Primary])
        {
            // The player already holds this weapon. Draw it again, with full ammunition.
            inventory.SetWeapon(MatchSlot.Primary);
            inventory.CurrentWeapon.OrNull()?.InitBullet();
        }
        else
        {
            // Puts away the weapon in the hand, such as the old primary weapon, and draws the new one.
            inventory.Receive(KeyEvent.Weapon1);
        }

        taken?.Remove();
        inventory.SetUI();
    }

    /// <summary>
    /// Returns whether an answer counts. Only the first one to each request does. If nothing was ever requested, this
    /// is a remote player, or the server has decided something by itself.
    /// </summary>
    bool Answer(ushort target)
    {
        if (lastTarget is null)
            return true;

        if (target == lastTarget)
            request.End();

        return unanswered.Remove(target);
    }
}
