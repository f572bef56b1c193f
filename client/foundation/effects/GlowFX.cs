namespace Ironveil.Client;

/// <summary>Effects on the surface of a model.</summary>
public static class GlowFX
{
    /// <summary>Lets the picture of a material drift. Models are drawn without pictures, so nothing of it shows.</summary>
    public sealed class AnimateTexture : Component
    {
        ModelRenderer? _renderer;

        protected override void WhenStarted()
        {
            _renderer = Get<ModelRenderer>();
            _renderer?.OwnMaterials();
        }

        protected override void EveryFrame()
        {
            if (_renderer?.Materials.FirstOrDefault() is not { } material)
                return;

            material.SetNumber("_OffsetX", (float)(Clock.Now * 0.01));
            material.SetNumber("_OffsetY", (float)Math.Sin(Clock.Now * 0.05));
        }
    }
}
