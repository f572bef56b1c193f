using System.Numerics;

namespace Ironveil.Client;

/// <summary>Rotates about a world axis.</summary>
public sealed class RotateObject : Component
{
    /// <summary>In degrees per second.</summary>
    public float rotateAngle = 10;
    public Vector3 axis = Vector3.UnitY;

    protected override void EveryFrame() => Transform.Rotate(axis, rotateAngle * Clock.Delta);
}

/// <summary>Rotates about its own vertical axis.</summary>
[Unused]
public sealed class Rotateobject : Component
{
    /// <summary>In degrees per second.</summary>
    public float speed;

    protected override void EveryFrame() => Transform.RotateLocal(Vector3.UnitY, speed * Clock.Delta);
}
