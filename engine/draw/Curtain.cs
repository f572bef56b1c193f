namespace Ironveil.Engine;

/// <summary>
/// A see-through wall of light in a circle round its object's forward axis, which fades away along that axis. It takes
/// its object's scale, and is seen from within as from without.
/// </summary>
public sealed class Curtain : Component
{
    /// <summary>Metres: across, along the axis until it has faded, and the other way, where it is as dense as at its foot.</summary>
    public float Radius = 1;
    public float Height = 2;
    public float Depth;

    public Color Color = Color.White;

    /// <summary>Metres between the bright lines that rise in it; 0 for none.</summary>
    public float Lines;

    protected internal override void WhenEnabled() => CurtainPainter.Shown.Add(this);

    protected internal override void WhenDisabled() => CurtainPainter.Shown.Remove(this);
}
