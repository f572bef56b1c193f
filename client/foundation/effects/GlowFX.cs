namespace Ironveil.Client;

/// <summary>Effects on the surface of a model.</summary>
[Unused]
public static class GlowFX
{
    /// <summary>
    /// Moves the texture of a material. Models are drawn without textures, so this has no visible effect.
    /// </summary>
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
