namespace Ironveil.Client;

/// <summary>Lets the glow of a model swing between two colours.</summary>
public sealed class AnimateGlowColor : Component
{
    public Color firstColor = new(0, 0, 1);
    public Color secondColor = new(1, 0, 0);

    /// <summary>Ways from one colour to the other in a second.</summary>
    public float frequence = 2;

    Material? glowMat;

    protected override void WhenStarted() => glowMat = Get<ModelRenderer>()?.OwnMaterials()[0];

    /// <summary>The colour of a glowing material is that of its glow.</summary>
    protected override void EveryFrame()
    {
        var delta = 1 - Math.Abs((float)(Clock.Now * frequence % 2) - 1);
        var glowColor = Color.Lerp(firstColor, secondColor, delta);
        glowMat?.Color = glowColor;
    }
}
