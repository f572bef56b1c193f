namespace Ironveil.Engine;

public sealed class BallCollider : Collider
{
    [Stored] float radius = 0.5f;

    public float Radius
    {
        get => radius;
        set => radius = value;
    }
}
