namespace Ironveil.Client;

/// <summary>Fades the glow of a model between two colours.</summary>
[Unused]
public sealed class AnimateGlowColor : Component
{
    public Color firstColor = new(0, 0, 1);
    public Color secondColor = new(1, 0, 0);

    /// <summary>Fades per second.</summary>
    public float frequence = 2;

    Material? glowMat;

    protected override void WhenStarted() => glowMat = Get<ModelRenderer>()?.OwnMaterials()[0];

    /// <summary>For a glowing material, the colour is that of the glow.</summary>
    protected override void EveryFrame()
    {
        var delta = 1 - Math.Abs((float)(Clock.Now * frequence % 2) - 1);
        var glowColor = Color.Lerp(firstColor, secondColor, delta);
        glowMat?.Color = glowColor;
    }
}
