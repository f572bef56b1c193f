namespace Ironveil.Engine;

public enum ShadowKind
{
    None,
    Hard,
    Soft,
}

/// <summary>The sun of a scene, or a light that belongs to an effect and is not drawn.</summary>
public sealed class Light : Component
{
    public bool IsSun = true;
    public Color Color = Color.White;
    public float Intensity = 1;
    public ShadowKind Shadows = ShadowKind.Soft;

    /// <summary>The sun that was enabled last.</summary>
    internal static Light? Sun { get; private set; }

    protected internal override void WhenEnabled()
    {
        if (IsSun)
            Sun = this;
    }

    protected internal override void WhenDisabled()
    {
        if (Sun == this)
            Sun = null;
    }
}
