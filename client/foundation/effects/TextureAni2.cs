namespace Ironveil.Client;

/// <summary>
/// Shows the textures of a material one after another. Models are drawn without textures, so this has no visible
/// effect.
/// </summary>
[Unused]
public sealed class TextureAni2 : Component
{
    public Sprite[] Texturelist = [];

    /// <summary>Seconds per texture.</summary>
    public float AniSpeed = 1;

    int iIndex;
    float _followTime;

    protected override void WhenStarted() => Get<ModelRenderer>()?.OwnMaterials();

    protected override void EveryFrame()
    {
        if (Get<ModelRenderer>() is not { Enabled: true } renderer || Texturelist.Length == 0)
            return;

        if (_followTime < AniSpeed)
        {
            _followTime += Clock.Delta;
            return;
        }

        iIndex = (iIndex + 1) % Texturelist.Length;
        _followTime = 0;
        renderer.Materials.FirstOrDefault()?.Texture = Texturelist[iIndex];
    }
}
