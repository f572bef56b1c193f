namespace Ironveil.Client;

/// <summary>A ticker: moves left, and comes in again from the right.</summary>
public sealed class MoveText : Component
{
    /// <summary>Units in a frame.</summary>
    public float speed = 3;
    public float limited_x = 320, rightStart_x = 1600;

    protected override void EveryFrame()
    {
        var next = Transform.Position - Transform.Right * speed;
        Transform.Position = next.X < limited_x ? next with { X = rightStart_x } : next;
    }
}
