namespace Ironveil.Client;

/// <summary>Shows the lobby's character in the image on its object, beside a page.</summary>
public sealed class CharacterPicture : Component
{
    /// <summary>In seconds.</summary>
    const double StillTime = 0.12;

    ViewTexture? view;
    double stillUntil;

    protected override void WhenEnabled()
    {
        Get<Image>()!.View = view = UIManager.instance.characterCamera.Get<Camera>()?.Target;
        // It still contains what another page has shown, such as a capsule machine.
        view?.IsComplete = false;
    }

    /// <summary>
    /// Stops the character for a moment, so that a list beside it scrolls smoothly without a graphics card. Does
    /// nothing until the character is visible.
    /// </summary>
    public void HoldStill()
    {
        if (view is not { IsComplete: true })
            return;

        stillUntil = Clock.Now + StillTime;
        view.IsStill = true;
    }

    protected override void EveryFrame()
    {
        // All these pictures share one view. Only the one that has stopped it starts it again.
        if (view is not { IsStill: true } || stillUntil == 0 || Clock.Now < stillUntil)
            return;

        view.IsStill = false;
        stillUntil = 0;
        // The image stops repainting itself while the view is still. Setting the view again starts it.
        var image = Get<Image>()!;
        image.View = null;
        image.View = view;
    }

    protected override void WhenDisabled()
    {
        // A hidden picture gets no frame calls, so it couldn't start the view later.
        view?.IsStill = false;
        // A page below this one has been open all the time. It must not keep what this page has shown.
        view?.IsComplete = false;
    }
}
