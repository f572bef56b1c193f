namespace Ironveil.Engine;

/// <summary>A text that stands in the world. It faces along the object's forward axis.</summary>
public sealed class WorldText : Component
{
    public string Text = "";
    public float FontSize = 32;
    public Color Color = Color.White;

    [Optional] public Material? Material;
}
