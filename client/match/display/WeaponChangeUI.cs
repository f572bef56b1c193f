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

    /// <summary>The width of the pictures of guns and of grenades.</summary>
    public float lormal_x = 100;
    public float lormal_y = 100;
    public float big_x = 140;
    public float big_y = 140;

    /// <summary>Whether the slot contains a usable weapon.</summary>
    [NotStored] public bool[] UseButton = new bool[SecondMain + 1];

    /// <summary>Whether the frame may be highlighted, by weapon key.</summary>
    [NotStored] public bool[] SelectCanON = new bool[MatchSlot.Count];

    Weapon?[] Weapons = [];

    /// <summary>Whether the player only has a primary weapon, so that there is nothing to change to.</summary>
    bool isOnlyMain;

    /// <summary>The slots of the gun and the grenade that were selected last.</summary>
    int lastWeaphone = -1;
    int lastBomb = -1;

    static Weapon?[] OwnWeapons => Character.MyPlayer.OrNull()?.Inven?.Weapons ?? [];

    protected override void WhenStarted()
    {
        HideFrames();
        Weapons = OwnWeapons;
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

        UseButton[SecondMain] = UseButton[0];
        Show(SecondMain, false);
        if (UseButton[0])
            SetPicture(SecondMain, weapons[0]!);

        lastWeaphone = 0;
        // Use the one before the first grenade, so that the first one comes next.
        if (Array.FindIndex(UseButton, FirstGrenade, Grenades, u => u) is >= 0 and var first)
            lastBomb = first == FirstGrenade ? LastGrenade : first - 1;

        Weapons = OwnWeapons;
        Touch_WeaponeSelectButton(0, weapons.ElementAtOrDefault(0));
        if (!UseButton.AsSpan(1, LastGrenade).Contains(true))
        {
            Show(0, false);
            isOnlyMain = true;
            return;
        }

        Show(0, !UseButton[1]);
        if (UseButton[1])
            Show(1, true);

        if (UseButton[3])
            Show(4, false);

        if (UseButton[3] || UseButton[4])
            Show(5, false);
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
    public void Touch_WeaponeSelectButton(int a, Weapon? W)
    {
        if (a is < 0 or Knife or >= SecondMain || isOnlyMain)
            return;

        var main = Buttons[0].Active;
        var second = Buttons[1].Active;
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
            Show(0, main);
            Show(1, second);
        }
        else if (a == 1 && !Buttons[0].Active && !Buttons[1].Active)
        {
            Show(0, true);
        }
    }

    /// <summary>
    /// Shows only the button of the next usable grenade, or that of the selected one if there is no other.
    /// </summary>
    void HideGrenades(int chosen, bool[] hidden)
    {
        for (var slot = FirstGrenade; slot < SecondMain; slot++)
        {
            if (slot >= Weapons.Length || Weapons[slot].OrNull() is not { CurrentMagazine: <= 0 })
                continue;

            UseButton[slot] = false;
            hidden[slot] = true;
        }

        if (chosen < FirstGrenade)
            return;

        var next = NextGrenade(chosen);
        var third = NextGrenade(next);
        hidden[chosen] |= UseButton[next] || UseButton[third];
        hidden[third] |= UseButton[next];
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
            if (InputManager.GetKeyDown(key) && SelectCanON[key - KeyEvent.Weapon1]
                && FrameOf(key) is >= 0 and var frame)
                TurnOnSelect(frame);

            if (!InputManager.GetKeyUp(key))
                continue;

            if (key == KeyEvent.Weapon1)
                TurnOffSelect(1);

            TurnOffSelect(key <= KeyEvent.Weapon2 ? 0 : key == KeyEvent.Weapon3 ? 1 : 2);
        }
    }

    /// <summary>The index of the frame over the button for a weapon key; -1 if that button isn't visible.</summary>
    int FrameOf(KeyEvent key) => key switch
    {
        KeyEvent.Weapon1 => Buttons[0].Shown ? 0 : Buttons[SecondMain].Shown ? 1 : -1,
        KeyEvent.Weapon2 => Buttons[0].Shown || Buttons[1].Shown ? 0 : -1,
        KeyEvent.Weapon3 => Buttons[Knife].Shown || Buttons[5].Shown ? 1 : -1,
        _ => Buttons[key - KeyEvent.Weapon1].Shown ? 2 : -1,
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
