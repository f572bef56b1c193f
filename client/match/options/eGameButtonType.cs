namespace Ironveil.Client;

/// <summary>
/// The touch buttons of a match, in the order of <see cref="InGameUI.SettingButtons"/>. The names are part of the
/// keys of their settings.
/// </summary>
public enum eGameButtonType
{
    Shot = 0,
    Reload = 1,
    Sit = 2,
    Jump = 3,
    Zoom = 4,
    Interaction = 5,

    /// <summary>The loadout.</summary>
    Set = 6,
    Walk = 7,
    Reverse = 8,
    Move = 9,
    WeaponInfo = 10,
    Main = 11,
    Knife = 12,
    Bomb = 13,
    UseInfo = 14,
    Option = 15,
    Shot2 = 16,
    Potion = 17,
}
