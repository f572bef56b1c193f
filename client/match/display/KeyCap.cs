namespace Ironveil.Client;

/// <summary>Names the key of a button. Where fingers press the button itself, it hides.</summary>
public class KeyCap : Component
{
    protected override void WhenCreated() => Owner.SetActive(Util.IsPC);
}
