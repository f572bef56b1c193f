/*
 * Holds the device key for each logical key and turns these fields into the array that the rest of
 * the class reads. WhenCreated calls ListKeys once and keeps the result in m_keyList, which KeyOf
 * indexes with the number of a KeyEvent. A field changed after that has no effect until the array
 * is built again. A new logical key needs a field here and an entry in ListKeys at the position of
 * its KeyEvent: Back is entry 1, so GetKey(KeyEvent.Back) reads m_keyList[1].
 */
namespace Ironveil.Client;

// The key bindings.
public partial class InputManager
{
    /// <summary>The keys and mouse buttons for the logical keys, set by the template.</summary>
    public Key Forward;
    public Key Back;
    public Key Right;
    public Key Left;
    public Key Fire;
    public Key Scope;
    public Key Sit;
    public Key Reload;
    public Key Escape;
    public Key Jump;
    /// <summary>
    /// KeyOf tests Weapon1 to Weapon6 as one range and ignores them while a panel is shown.
    /// </summary>
    public Key Weapon1;
    public Key Weapon2;
    public Key Weapon3;
    public Key Weapon4;
    public Key Weapon5;
    public Key Weapon6;
    public Key Walk;
    public Key Chatting;
    public Key WeaponData;
    public Key Ranking;
    public Key Skill1;
    public Key Skill2;
    public Key Skill3;
    public Key Interaction;
    public Key Confirm;
    public Key Cancel;
    public Key TypeChange;
    public Key Reverse;
    public Key PickUp;
    public Key JoyStick;
    public Key Potion;
    public Key Survivoer_Item1;
    public Key Survivoer_Item2;
    public Key Survivoer_Item3;
    public Key Survivoer_Item4;
    public Key Survivoer_Item5;
    public Key Survivoer_Item6;
    public Key Survivoer_Item7;
    public Key Survivoer_Item8;
    public Key GetItem;
    public Key Survivor_Gun_Select_1;
    public Key Survivor_Gun_Select_2;
    public Key Survivor_Gun_Select_3;
    public Key Survivor_Gun_Select_4;
    public Key Survivor_Gun_Select_5;
    public Key Survivor_Gun_Select_6;
    public Key MiniMap;
    public Key None;

    /// <summary>Indexed by <see cref="KeyEvent"/>.</summary>
    Key[] ListKeys() =>
    [
        Forward, Back, Right, Left, Fire, Scope, Sit, Reload, Escape, Jump, Weapon1, Weapon2, Weapon3, Weapon4,
        Weapon5, Weapon6, Walk, Chatting, WeaponData, Ranking, Skill1, Skill2, Skill3, Interaction, Confirm,
        Cancel, TypeChange, Reverse, PickUp, JoyStick, Potion, Survivoer_Item1, Survivoer_Item2, Survivoer_Item3,
        Survivoer_Item4, Survivoer_Item5, Survivoer_Item6, Survivoer_Item7, Survivoer_Item8, GetItem,
        Survivor_Gun_Select_1, Survivor_Gun_Select_2, Survivor_Gun_Select_3, Survivor_Gun_Select_4,
        Survivor_Gun_Select_5, Survivor_Gun_Select_6, MiniMap, None,
    ];
}
