namespace Ironveil.Client;

/// <summary>A grenade button, which selects the next grenade that is left.</summary>
public class WeaponeInfo_Grenede : Component, IPointerDown, IPointerUp
{
    /// <summary>The key of the slot that the button belongs to.</summary>
    public KeyEvent GrenedeButton;

    /// <summary>The keys of the other grenades, the next one first.</summary>
    [NotStored] public KeyEvent[] otherkeyEvent = [];

    /// <summary>Whether the key belongs to a grenade slot, as it does in all templates.</summary>
    [NotStored] public bool doWork;

    /// <summary>The key held by the current press.</summary>
    [NotStored] public KeyEvent TodoEvent = KeyEvent.None;

    /// <summary>
    /// Whether it has never been pressed. The first press always selects its own grenade, even if none is left.
    /// </summary>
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

    /// <summary>
    /// Usually the key of the button's own grenade. If a grenade is already in the hand, or the button's own are used
    /// up, it is the key of the next other grenade that is left.
    /// </summary>
    KeyEvent Choose(Inventory inventory)
    {
        var next = otherkeyEvent.FirstOrDefault(
            key => InSlot(inventory, key) is { CurrentMagazine: > 0 }, KeyEvent.None);
        var isGrenadeInHand = inventory.CurrentWeapon.OrNull()?._Data._Group
            is Weapon.Group.Grenade or Weapon.Group.Grenade1 or Weapon.Group.Grenade2;
        if (isGrenadeInHand && next != KeyEvent.None)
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

    /// <summary>Releases the key without an event.</summary>
    public void Release()
    {
        var key = (int)TodoEvent;
        InputManager.Get[key] = InputManager.GetDown[key] = InputManager.GetUp[key] = false;
    }

    protected override void WhenDisabled() => Release();
}
