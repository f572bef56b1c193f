using System.Numerics;

namespace Ironveil.Engine;

public sealed class BoxCollider : Collider
{
    [Stored] Vector3 size = Vector3.One;

    public Vector3 Size
    {
        get => size;
        set => size = value;
    }
}
