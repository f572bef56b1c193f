namespace Ironveil.Engine;

/// <summary>
/// A transparent wall of light in a circle around its object's forward axis. It fades out along that axis, scales
/// with its object, and is visible from inside and outside.
/// </summary>
public sealed class Curtain : Component
{
    /// <summary>The radius in metres.</summary>
    public float Radius = 1;

    /// <summary>The height in metres at which the curtain has faded out.</summary>
    public float Height = 2;

    /// <summary>How far it extends in the other direction at full strength, in metres.</summary>
    public float Depth;

    public Color Color = Color.White;

    /// <summary>Distance between the bright vertical lines in metres; 0 for none.</summary>
    public float LineDistance;

    protected internal override void WhenEnabled() => CurtainPainter.Active.Add(this);

    protected internal override void WhenDisabled() => CurtainPainter.Active.Remove(this);
}
