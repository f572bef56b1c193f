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

    /// <summary>Turns the player round.</summary>
    Reverse = 8,
    Move = 9,

    /// <summary>The panel with the weapon and its ammunition.</summary>
    WeaponInfo = 10,
    Main = 11,
    Knife = 12,

    /// <summary>Grenades.</summary>
    Bomb = 13,

    /// <summary>The panel with the player's name and hit points.</summary>
    UseInfo = 14,
    Option = 15,

    /// <summary>A second fire button, for the other thumb.</summary>
    Shot2 = 16,
    Potion = 17,
}
