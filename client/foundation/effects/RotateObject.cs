using System.Numerics;

namespace Ironveil.Client;

/// <summary>Turns about an axis of the world.</summary>
public sealed class RotateObject : Component
{
    /// <summary>Degrees a second.</summary>
    public float rotateAngle = 10;
    public Vector3 axis = Vector3.UnitY;

    protected override void EveryFrame() => Transform.Rotate(axis, rotateAngle * Clock.Delta);
}

/// <summary>Turns about its own upright axis.</summary>
public sealed class Rotateobject : Component
{
    /// <summary>Degrees a second.</summary>
    public float speed;

    protected override void EveryFrame() => Transform.RotateLocal(Vector3.UnitY, speed * Clock.Delta);
}
