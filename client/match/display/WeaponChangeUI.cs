using System.Numerics;

namespace Ironveil.Client;

/// <summary>Touch buttons for the other gun and the next grenade.</summary>
public class WeaponChangeUI : Component
{
    const int Knife = MatchSlot.Melee;
    const int FirstGrenade = MatchSlot.FirstGrenade;
    const int LastGrenade = MatchSlot.Count - 1;
    const int Grenades = MatchSlot.Count - FirstGrenade;

    /// <summary>A second button for the primary weapon, which is never visible.</summary>
    const int SecondMain = MatchSlot.Count;

    public Image[] ButtonImage = [];

    /// <summary>One button for each slot, and a second one for the primary weapon.</summary>
    public SceneObject[] Buttons = [];

    /// <summary>The frames over the gun button, the second position and the grenade button.</summary>
    public SceneObject[] Select = [];

    /// <summary>The width of the pictures of guns.</summary>
    public float lormal_x = 100;

    /// <summary>The height of the pictures of guns.</summary>
    public float lormal_y = 100;

    /// <summary>The width of the pictures of grenades.</summary>
    public float big_x = 140;

    /// <summary>The height of the pictures of grenades.</summary>
    public float big_y = 140;

    /// <summary>Whether the slot contains a usable weapon.</summary>
    [NotStored] public bool[] UseButton = new bool[SecondMain + 1];

    /// <summary>Whether the frame may be highlighted, by weapon key.</summary>
    [NotStored] public bool[] SelectCanON = new bool[MatchSlot.Count];

    Weapon?[] Weapons = [];

    /// <summary>Whether the player only has a primary weapon, so that there is nothing to change to.</summary>
    bool isOnlyMain;

    /// <summary>The slot of the last selected gun.</summary>
    int lastWeaphone = -1;

    /// <summary>The slot of the last selected grenade.</summary>
    int lastBomb = -1;

    static Weapon?[] PlayerWeapons => Character.MyPlayer.OrNull()?.Inven?.Weapons ?? [];

    protected override void WhenStarted()
    {
        HideFrames();
        Weapons = PlayerWeapons;
        Array.Fill(SelectCanON, true);
    }

    /// <summary>Called when the slots contain other weapons.</summary>
    public void SetWeaponeChange(Weapon?[]? weapons)
    {
        isOnlyMain = false;
        if (weapons is null)
            return;

        for (var slot = 0; slot < SecondMain; slot++)
        {
            var weapon = slot < weapons.Length ? weapons[slot].OrNull() : null;
            UseButton[slot] = weapon is not null && slot != Knife && Inventory.IsAllowed(slot);
            Show(slot, UseButton[slot]);
            if (weapon is not null)
                SetPicture(slot, weapon);
        }

        UseButton[SecondMain] = UseButton[MatchSlot.Primary];
        Show(SecondMain, false);
        if (UseButton[MatchSlot.Primary])
            SetPicture(SecondMain, weapons[MatchSlot.Primary]!);

        lastWeaphone = 0;
        // Use the one before the first grenade, so that the first one comes next.
        var first = Array.FindIndex(UseButton, FirstGrenade, Grenades, isUsable => isUsable);
        if (first >= 0)
            lastBomb = first == FirstGrenade ? LastGrenade : first - 1;

        Weapons = PlayerWeapons;
        Touch_WeaponeSelectButton(MatchSlot.Primary, weapons.ElementAtOrDefault(MatchSlot.Primary));
        var hasOtherWeapon = UseButton.AsSpan(MatchSlot.Secondary, LastGrenade).Contains(true);
        if (!hasOtherWeapon)
        {
            Show(MatchSlot.Primary, false);
            isOnlyMain = true;
            return;
        }

        Show(MatchSlot.Primary, !UseButton[MatchSlot.Secondary]);
        if (UseButton[MatchSlot.Secondary])
            Show(MatchSlot.Secondary, true);

        // Only the first usable grenade has a visible button.
        if (UseButton[MatchSlot.Grenade])
            Show(MatchSlot.Smoke, false);

        if (UseButton[MatchSlot.Grenade] || UseButton[MatchSlot.Smoke])
            Show(MatchSlot.Flash, false);
    }

    void SetPicture(int button, Weapon weapon)
    {
        var image = ButtonImage[button];
        image.Sprite = WeaponPicture.OfShop(weapon.OriginName);
        image.Rect.Size = button is >= FirstGrenade and < SecondMain
            ? new Vector2(big_x, big_y)
            : new Vector2(lormal_x, lormal_y);
    }

    void Show(int button, bool value)
    {
        Buttons[button].SetActive(value);
        ButtonImage[button].Owner.SetActive(value);
    }

    /// <summary>Called when a weapon is in the hand: its button is replaced by that of the next weapon.</summary>
    /// <param name="a">The slot of the weapon.</param>
    /// <param name="W">Not used.</param>
    public void Touch_WeaponeSelectButton(int a, Weapon? W)
    {
        if (a is < 0 or Knife or >= SecondMain || isOnlyMain)
            return;

        var wasPrimaryShown = Buttons[MatchSlot.Primary].Active;
        var wasSecondaryShown = Buttons[MatchSlot.Secondary].Active;
        var hidden = new bool[Buttons.Length];
        if (a < Knife)
        {
            HideGrenades(lastBomb, hidden);
            var grenades = hidden.AsSpan(FirstGrenade, Grenades);
            if (grenades.Count(true) == 1)
                grenades.Clear();

            hidden[a] = true;
            lastWeaphone = a;
        }
        else
        {
            HideGrenades(a, hidden);
            lastBomb = a;
        }

        UseButton[Knife] = UseButton[SecondMain] = false;
        for (var i = 0; i < Buttons.Length; i++)
        {
            if (hidden[i] || i is Knife or SecondMain)
                Show(i, false);
            else if (UseButton[i])
                Show(i, true);
        }

        if (a >= FirstGrenade)
        {
            Show(MatchSlot.Primary, wasPrimaryShown);
            Show(MatchSlot.Secondary, wasSecondaryShown);
        }
        else if (a == MatchSlot.Secondary
            && !Buttons[MatchSlot.Primary].Active
            && !Buttons[MatchSlot.Secondary].Active)
        {
            Show(MatchSlot.Primary, true);
        }
    }

    /// <summary>
    /// Shows only the button of the next usable grenade, or that of the selected one if there is no other.
    /// </summary>
    void HideGrenades(int selected, bool[] hidden)
    {
        for (var slot = FirstGrenade; slot < SecondMain; slot++)
        {
            if (slot >= Weapons.Length || Weapons[slot].OrNull() is not { CurrentMagazine: <= 0 })
                continue;

            UseButton[slot] = false;
            hidden[slot] = true;
        }

        if (selected < FirstGrenade)
            return;

        // There are three grenades. Show the next usable one and hide the other two.
        var next = NextGrenade(selected);
        var afterNext = NextGrenade(next);
        hidden[selected] |= UseButton[next] || UseButton[afterNext];
        hidden[afterNext] |= UseButton[next];
    }

    static int NextGrenade(int grenade) => grenade == LastGrenade ? FirstGrenade : grenade + 1;

    protected override void EveryFrame()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Ended)
                HideFrames();
        }

        for (var key = KeyEvent.Weapon1; key <= KeyEvent.Weapon6; key++)
        {
            if (InputManager.GetKeyDown(key) && SelectCanON[key - KeyEvent.Weapon1])
            {
                var frame = FrameOf(key);
                if (frame >= 0)
                    TurnOnSelect(frame);
            }

            if (!InputManager.GetKeyUp(key))
                continue;

            if (key == KeyEvent.Weapon1)
                TurnOffSelect(1);

            TurnOffSelect(key switch
            {
                KeyEvent.Weapon1 or KeyEvent.Weapon2 => 0,
                KeyEvent.Weapon3 => 1,
                _ => 2,
            });
        }
    }

    /// <summary>The index of the frame over the button for a weapon key; -1 if that button isn't visible.</summary>
    int FrameOf(KeyEvent key) => key switch
    {
        KeyEvent.Weapon1 => Buttons[0].IsShown ? 0 : Buttons[SecondMain].IsShown ? 1 : -1,
        KeyEvent.Weapon2 => Buttons[0].IsShown || Buttons[1].IsShown ? 0 : -1,
        KeyEvent.Weapon3 => Buttons[Knife].IsShown || Buttons[5].IsShown ? 1 : -1,
        _ => Buttons[key - KeyEvent.Weapon1].IsShown ? 2 : -1,
    };

    void HideFrames()
    {
        foreach (var frame in Select)
            frame.SetActive(false);
    }

    public void OnUseSelect(int a) => SelectCanON[a] = true;

    public void OffSelect(int a) => SelectCanON[a] = false;

    public void TurnOnSelect(int a) => Select[a].SetActive(true);

    public void TurnOffSelect(int a) => Select[a].SetActive(false);
}
