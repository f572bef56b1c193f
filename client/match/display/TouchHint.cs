namespace Ironveil.Client;

/// <summary>Explains what fingers do, in the place of a <see cref="KeyCap"/>. Where there are keys, it hides.</summary>
public class TouchHint : Component
{
    protected override void WhenCreated() => Owner.SetActive(Util.IsMobile);
}
