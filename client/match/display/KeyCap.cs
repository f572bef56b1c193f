namespace Ironveil.Client;

/// <summary>Shows the key of a button. Hidden on devices with touch buttons.</summary>
public class KeyCap : Component
{
    protected override void WhenCreated() => Owner.SetActive(Util.IsPC);
}
