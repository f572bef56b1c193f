using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The touch buttons for quickly changing the weapon. There is a button for every slot, but only two are visible: that
/// of the gun that isn't in the hand, and that of the next grenade. The grenades take turns.
/// </summary>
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

    /// <summary>The frames that highlight a pressed button, indexed by the constants below.</summary>
    public SceneObject[] Select = [];

    const int GunFrame = 0, SecondFrame = 1, GrenadeFrame = 2, NoFrame = -1;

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
    [Unused] int lastWeaphone = -1;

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
        // As if the grenade before the first usable one had been thrown, so that the first usable one comes next.
        var first = Array.FindIndex(UseButton, FirstGrenade, Grenades, isUsable => isUsable);
        if (first >= 0)
            lastBomb = first == FirstGrenade ? LastGrenade : first - 1;

        Weapons = PlayerWeapons;
        Touch_WeaponeSelectButton(MatchSlot.Primary, weapons.ElementAtOrDefault(MatchSlot.Primary));
        var hasOtherWeapon = UseButton.AsSpan(MatchSlot.Secondary..MatchSlot.Count).Contains(true);
        if (!hasOtherWeapon)
        {
            Show(MatchSlot.Primary, false);
            isOnlyMain = true;
            return;
        }

        // The primary weapon is in the hand. Its button only stays if there is no secondary weapon to change to.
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

        if (a < Knife)
            ChangeToGun(a);
        else
            ChangeToGrenade(a);
    }

    void ChangeToGun(int slot)
    {
        var hidden = new bool[Buttons.Length];
        HideGrenades(lastBomb, hidden);
        // If the player's only grenade is used up, its button stays visible, because ShowAllExcept doesn't change a
        // button that is neither marked nor usable. If another grenade is left, its button appears in the same place.
        var grenades = hidden.AsSpan(FirstGrenade, Grenades);
        var isPlaceTaken = Enumerable.Range(FirstGrenade, Grenades).Any(i => UseButton[i] && !hidden[i]);
        if (grenades.Count(true) == 1 && !isPlaceTaken)
            grenades.Clear();

        hidden[slot] = true;
        lastWeaphone = slot;
        ShowAllExcept(hidden);

        // There is always a button for a gun, even if the player has no primary weapon.
        var isGunShown = Buttons[MatchSlot.Primary].Active || Buttons[MatchSlot.Secondary].Active;
        if (slot == MatchSlot.Secondary && !isGunShown)
            Show(MatchSlot.Primary, true);
    }

    /// <summary>The button for the gun stays as it is.</summary>
    void ChangeToGrenade(int slot)
    {
        var wasPrimaryShown = Buttons[MatchSlot.Primary].Active;
        var wasSecondaryShown = Buttons[MatchSlot.Secondary].Active;
        var hidden = new bool[Buttons.Length];
        HideGrenades(slot, hidden);
        lastBomb = slot;
        ShowAllExcept(hidden);
        Show(MatchSlot.Primary, wasPrimaryShown);
        Show(MatchSlot.Secondary, wasSecondaryShown);
    }

    /// <summary>
    /// Hides the marked buttons and that of the knife, and shows those of all other usable weapons. The button of a
    /// weapon that can't be used stays as it is, unless it is marked.
    /// </summary>
    void ShowAllExcept(bool[] hidden)
    {
        UseButton[Knife] = UseButton[SecondMain] = false;
        for (var i = 0; i < Buttons.Length; i++)
        {
            if (hidden[i] || i is Knife or SecondMain)
                Show(i, false);
            else if (UseButton[i])
                Show(i, true);
        }
    }

    /// <summary>
    /// Marks the grenades whose buttons must be hidden: all except the next usable one, or except the selected one if
    /// there is no other.
    /// </summary>
    void HideGrenades(int selected, bool[] hidden)
    {
        // Grenades that are used up lose their buttons.
        for (var slot = FirstGrenade; slot < SecondMain; slot++)
        {
            if (slot >= Weapons.Length || Weapons[slot].OrNull() is not { CurrentMagazine: <= 0 })
                continue;

            UseButton[slot] = false;
            hidden[slot] = true;
        }

        if (selected < FirstGrenade)
            return;

        // There are three grenades: the selected one and these two.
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
                if (frame != NoFrame)
                    TurnOnSelect(frame);
            }

            if (!InputManager.GetKeyUp(key))
                continue;

            // Needed only if the button SecondMain were visible; see FrameOf.
            if (key == KeyEvent.Weapon1)
                TurnOffSelect(SecondFrame);

            TurnOffSelect(key switch
            {
                KeyEvent.Weapon1 or KeyEvent.Weapon2 => GunFrame,
                KeyEvent.Weapon3 => SecondFrame,
                _ => GrenadeFrame,
            });
        }
    }

    /// <summary>
    /// The frame to highlight for a weapon key. Keys whose buttons are in the same place share a frame. The knife's
    /// visible button isn't one of the <see cref="Buttons"/>, so its frame is only highlighted while the button of the
    /// last grenade is visible.
    /// </summary>
    int FrameOf(KeyEvent key)
    {
        bool IsShown(int button) => Buttons[button].IsShown;
        switch (key)
        {
            case KeyEvent.Weapon1 when IsShown(MatchSlot.Primary):
            case KeyEvent.Weapon2 when IsShown(MatchSlot.Primary) || IsShown(MatchSlot.Secondary):
                return GunFrame;
            case KeyEvent.Weapon1 when IsShown(SecondMain):
            case KeyEvent.Weapon3 when IsShown(Knife) || IsShown(LastGrenade):
                return SecondFrame;
            case >= KeyEvent.Weapon4 when IsShown(key - KeyEvent.Weapon1):
                return GrenadeFrame;
            default:
                return NoFrame;
        }
    }

    void HideFrames()
    {
        foreach (var frame in Select)
            frame.SetActive(false);
    }

    /// <summary>Allows the highlight for a weapon key.</summary>
    /// <param name="a">The index of the key, starting at 0 for the first weapon.</param>
    [Unused]
    public void OnUseSelect(int a) => SelectCanON[a] = true;

    /// <summary>Forbids the highlight for a weapon key.</summary>
    /// <param name="a">The index of the key, starting at 0 for the first weapon.</param>
    [Unused]
    public void OffSelect(int a) => SelectCanON[a] = false;

    /// <param name="a">The index of the frame.</param>
    public void TurnOnSelect(int a) => Select[a].SetActive(true);

    /// <param name="a">The index of the frame.</param>
    public void TurnOffSelect(int a) => Select[a].SetActive(false);
}
