namespace Ironveil.Client;

/// <summary>A grenade button: takes the next grenade that still has rounds.</summary>
public class WeaponeInfo_Grenede : Component, IPointerDown, IPointerUp
{
    /// <summary>Key of the slot that the button stands for.</summary>
    public KeyEvent GrenedeButton;

    /// <summary>Keys of the other grenades, the next one first.</summary>
    [NotStored] public KeyEvent[] otherkeyEvent = [];

    /// <summary>It stands for a grenade.</summary>
    [NotStored] public bool doWork;

    /// <summary>The key that this press holds.</summary>
    [NotStored] public KeyEvent TodoEvent = KeyEvent.None;

    /// <summary>It was never pressed.</summary>
    bool isFirstStep;

    static Inventory? Inventory => Character.MyPlayer.OrNull()?.Inven;

    protected override void WhenCreated() => isFirstStep = true;

    protected override void WhenStarted()
    {
        otherkeyEvent = GrenedeButton switch
        {
            KeyEvent.Weapon4 => [KeyEvent.Weapon5, KeyEvent.Weapon6],
            KeyEvent.Weapon5 => [KeyEvent.Weapon6, KeyEvent.Weapon4],
            KeyEvent.Weapon6 => [KeyEvent.Weapon4, KeyEvent.Weapon5],
            _ => [],
        };
        doWork = otherkeyEvent.Length > 0;
    }

    void IPointerDown.OnPointerDown(PointerEvent pointer) => DoGrenedeButton();

    void IPointerUp.OnPointerUp(PointerEvent pointer) => UpGrenedeButton();

    public void DoGrenedeButton()
    {
        if (!doWork || Inventory is not { } inventory)
            return;

        TodoEvent = isFirstStep ? GrenedeButton : Choose(inventory);
        isFirstStep = false;
        if (TodoEvent != KeyEvent.None)
            InputManager.Get[(int)TodoEvent] = InputManager.GetDown[(int)TodoEvent] = true;
    }

    KeyEvent Choose(Inventory inventory)
    {
        var next = Array.Find(otherkeyEvent, k => InSlot(inventory, k) is { CurrentMagazine: > 0 }) is > 0 and var key ? key : KeyEvent.None;
        if (next != KeyEvent.None && inventory.CurrentWeapon.OrNull()?._Data._Group is Weapon.Group.Grenade or Weapon.Group.Grenade1 or Weapon.Group.Grenade2)
            return next;

        return InSlot(inventory, GrenedeButton) switch
        {
            null => KeyEvent.None,
            { CurrentMagazine: > 0 } => GrenedeButton,
            _ => next,
        };
    }

    static Weapon? InSlot(Inventory inventory, KeyEvent key) => inventory.Weapons[key - KeyEvent.Weapon1].OrNull();

    public void UpGrenedeButton()
    {
        if (TodoEvent == KeyEvent.None)
            return;

        InputManager.Get[(int)TodoEvent] = false;
        InputManager.GetUp[(int)TodoEvent] = true;
    }

    /// <summary>Lets the key go without anybody noticing.</summary>
    public void Release()
    {
        var key = (int)TodoEvent;
        InputManager.Get[key] = InputManager.GetDown[key] = InputManager.GetUp[key] = false;
    }

    protected override void WhenDisabled() => Release();
}
