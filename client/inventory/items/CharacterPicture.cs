namespace Ironveil.Client;

/// <summary>Lets the image on its object show the lobby's character, which stands in a picture of its own beside a page.</summary>
public sealed class CharacterPicture : Component
{
    /// <summary>Seconds.</summary>
    const double StillTime = 0.12;

    ViewTexture? view;
    double stillUntil;

    protected override void WhenEnabled() => Get<Image>()!.View = view = UIManager.instance.characterCamera.Get<Camera>()?.Target;

    /// <summary>The character waits a moment, so that a list beside it moves smoothly also without a graphics card.</summary>
    public void HoldStill()
    {
        stillUntil = Clock.Now + StillTime;
        view?.IsStill = true;
    }

    protected override void EveryFrame()
    {
        if (view is not { IsStill: true } || stillUntil == 0 || Clock.Now < stillUntil)
            return;

        (view.IsStill, stillUntil) = (false, 0);
        var image = Get<Image>()!;
        image.View = null;
        image.View = view;
    }

    protected override void WhenDisabled() => view?.IsStill = false;
}
