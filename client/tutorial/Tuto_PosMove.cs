using System.Numerics;

namespace Ironveil.Client;

/// <summary>Slides a picture sideways from its home, left of the middle, and lets it jump back.</summary>
public sealed class Tuto_PosMove : Component
{
    /// <summary>The x at which it jumps back.</summary>
    public float value;

    /// <summary>Sixtieths of a second for a way as long as that from its home to the middle.</summary>
    public float Speed;

    public bool Increase;

    Vector3 home;

    protected override void WhenStarted() => home = Transform.LocalPosition;

    protected override void EveryFrame()
    {
        var at = Transform.LocalPosition;
        var isUnderWay = Increase ? at.X < value : at.X > value;
        Transform.LocalPosition = isUnderWay ? at with { X = at.X + (Increase ? -home.X : home.X) * Tuto_Pace.ShareOf(Speed) } : home;
    }
}
