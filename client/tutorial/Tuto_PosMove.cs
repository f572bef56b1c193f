using System.Numerics;

namespace Ironveil.Client;

/// <summary>Moves a picture sideways from its start position, left of the centre, and then puts it back.</summary>
public sealed class Tuto_PosMove : Component
{
    /// <summary>The x position at which it goes back.</summary>
    public float value;

    /// <summary>How long it takes from the start position to the centre, in 1/60 seconds.</summary>
    public float Speed;

    /// <summary>Whether it moves to the right. All templates set this, so nothing moves to the left.</summary>
    public bool Increase;

    Vector3 home;

    protected override void WhenStarted() => home = Transform.LocalPosition;

    protected override void EveryFrame()
    {
        var position = Transform.LocalPosition;
        var isMoving = Increase ? position.X < value : position.X > value;
        if (!isMoving)
        {
            Transform.LocalPosition = home;
            return;
        }

        // The start position is left of the centre, so its x is negative.
        var distance = Increase ? -home.X : home.X;
        Transform.LocalPosition = position with { X = position.X + distance * Tuto_Pace.ShareOf(Speed) };
    }
}
