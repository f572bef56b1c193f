namespace Ironveil.Engine;

/// <summary>
/// Ties the body of this object to another one at this object's origin, as a shoulder or a knee does. It holds while
/// both bodies move freely.
/// </summary>
public sealed class Joint : Component
{
    /// <summary>The nearest body above, if not given.</summary>
    [Optional] public Body? To;

    /// <summary>How far the body may swing away from the pose in which it was let go, in degrees.</summary>
    public float Swing = 40;

    /// <summary>How far it may turn about its own length, in degrees.</summary>
    public float Twist = 20;
}
