namespace Ironveil.Client;

/// <summary>A panel on top of a page. The back key closes the panel first, and then leaves the page.</summary>
public sealed class PanelOverPage : Component
{
    /// <summary>Runs before the top bar, which handles the back key for pages.</summary>
    protected override int Order => -50;

    protected override void EveryFrame()
    {
        if (UIManager.instance.TopPopup() is not null || !Input.Take(Key.Escape))
            return;

        ButtonAnimation.PlayButtonSound();
        Owner.SetActive(false);
    }
}
