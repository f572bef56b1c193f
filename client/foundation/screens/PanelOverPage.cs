namespace Ironveil.Client;

/// <summary>A panel that lies over a page: the back key closes it, and the next one leaves the page.</summary>
public sealed class PanelOverPage : Component
{
    /// <summary>Before the top bar, which leaves the page.</summary>
    protected override int Order => -50;

    protected override void EveryFrame()
    {
        if (UIManager.instance.TopPopup() is not null || !Input.Take(Key.Escape))
            return;

        ButtonAnimation.PlayButtonSound();
        Owner.SetActive(false);
    }
}
