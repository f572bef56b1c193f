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

    /// <summary>The light that was shown last.</summary>
    internal static Light? Sun { get; private set; }

    protected internal override void WhenEnabled() => Sun = this;

    protected internal override void WhenDisabled()
    {
        if (Sun == this)
            Sun = null;
    }
}
