namespace Ironveil.Engine;

public enum ShadowKind
{
    None,
    Hard,
    Soft,
}

/// <summary>The sun of a scene.</summary>
public sealed class Light : Component
{
    public Color Color = Color.White;
    public float Intensity = 1;
    public ShadowKind Shadows = ShadowKind.Soft;
}
