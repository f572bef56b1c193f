namespace Ironveil.Client;

/// <summary>A grenade button: takes the next grenade that still has rounds.</summary>
[Later]
public class WeaponeInfo_Grenede : Component
{
    /// <summary>Key of the slot that the button stands for.</summary>
    public KeyEvent GrenedeButton;

    [NotStored] public KeyEvent[] otherkeyEvent = [];
    [NotStored] public bool doWork;
    [NotStored] public KeyEvent TodoEvent = KeyEvent.None;

    public void DoGrenedeButton()
    {
    }

    public void UpGrenedeButton()
    {
    }

    public void Release()
    {
    }
}
