namespace Ironveil.Client;

/// <summary>Lets the picture of a material drift. Models are drawn without pictures, so nothing of it shows.</summary>
public sealed class AnimateTexture : Component
{
    Material? material;

    protected override void WhenStarted() => material = Get<ModelRenderer>()?.OwnMaterials()[0];

    protected override void EveryFrame()
    {
        material?.SetNumber("_OffsetX", (float)(Clock.Now * 0.01));
        material?.SetNumber("_OffsetY", (float)Math.Sin(Clock.Now * 0.05));
    }
}
