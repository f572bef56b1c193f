namespace Ironveil.Client;

/// <summary>The logical keys of the game. The value is the index in the tables of <see cref="InputManager"/>.</summary>
public enum KeyEvent
{
    Forward = 0,
    Back = 1,
    Right = 2,
    Left = 3,
    Fire = 4,
    Scope = 5,
    Sit = 6, // crouch
    Reload = 7,
    Escape = 8,
    Jump = 9,
    Weapon1 = 10,
    Weapon2 = 11,
    Weapon3 = 12,
    Weapon4 = 13,
    Weapon5 = 14,
    Weapon6 = 15,
    Walk = 16,
    Chatting = 17,
    WeaponData = 18, // choose a loadout
    Ranking = 19, // the scores
    Skill1 = 20, // quick messages
    Skill2 = 21,
    Skill3 = 22,
    Interaction = 23, // plant or defuse
    Confirm = 24,
    Cancel = 25,
    TypeChange = 26, // spectators: the next camera of the map
    Reverse = 27, // quick turn; spectators: show players through walls
    PickUp = 28, // pick up a weapon, leave a vehicle
    Joystick = 29,
    Potion = 30,
    Survivoer_Item1 = 31,
    Survivoer_Item2 = 32,
    Survivoer_Item3 = 33,
    Survivoer_Item4 = 34,
    Survivoer_Item5 = 35,
    Survivoer_Item6 = 36,
    Survivoer_Item7 = 37,
    Survivoer_Item8 = 38,
    GetItem = 39, // survival: take an item, enter a vehicle
    Survivor_Gun_Select_1 = 40,
    Survivor_Gun_Select_2 = 41,
    Survivor_Gun_Select_3 = 42,
    Survivor_Gun_Select_4 = 43,
    Survivor_Gun_Select_5 = 44,
    Survivor_Gun_Select_6 = 45,
    MiniMap = 46,

    /// <summary>No key. For a control on the screen it means the control's default key.</summary>
    None = 47,
}
