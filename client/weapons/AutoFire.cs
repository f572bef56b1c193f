using System.Numerics;

namespace Ironveil.Client;

/// <summary>Finds the enemy under the crosshair: for weapons that fire by themselves and for help with aiming.</summary>
[Later]
public class AutoFire
{
    /// <summary>Weapons fire by themselves.</summary>
    public bool m_set { get; private set; }

    /// <summary>None while a grenade is held.</summary>
    public Weapon? _Weapon { get; private set; }

    /// <summary>The enemy that the view is drawn to.</summary>
    public static Character? AutoTarget { get; set; }

    /// <summary>On the screen, from the crosshair to the target; length 1, or zero.</summary>
    public static Vector2 TargetVecter { get; private set; }

    static AutoFire() => Host.Forgetting += () =>
    {
        AutoTarget = null;
        TargetVecter = default;
    };

    public void Set(bool value)
    {
        m_set = value;
        if (_Weapon.OrNull()?.Owner?.m_InGameUI.OrNull() is { } display)
            display.aimUI.OrNull()?.AimColorChange(new Color(0, 1, 0));
    }

    /// <summary>Another weapon is held; null for a grenade.</summary>
    public void SetWeapon(Weapon? value) => _Weapon = value;

    /// <summary>Every frame in which the own player may act.</summary>
    public void Update()
    {
    }

    public void Fire()
    {
    }
}
