namespace Ironveil.Client;

/// <summary>Lets the image on its object show the lobby's character, which stands in a picture of its own beside a page.</summary>
public sealed class CharacterPicture : Component
{
    protected override void WhenEnabled() => Get<Image>()!.View = UIManager.instance.characterCamera.Get<Camera>()?.Target;
}
