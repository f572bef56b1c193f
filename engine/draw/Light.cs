namespace Ironveil.Engine;

public enum ShadowKind
{
    None,
    Hard,
    Soft,
}

/// <summary>The sun of a scene, or a light of an effect, which nothing draws.</summary>
public sealed class Light : Component
{
    public bool IsSun = true;
    public Color Color = Color.White;
    public float Intensity = 1;
    public ShadowKind Shadows = ShadowKind.Soft;

    /// <summary>The light that was shown last.</summary>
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
