namespace Ironveil.Client;

/// <summary>
/// Explains a touch gesture in the place of a <see cref="KeyCap"/>. Hidden on devices with a keyboard.
/// </summary>
public class TouchHint : Component
{
    protected override void WhenCreated() => Owner.SetActive(Util.IsMobile);
}
