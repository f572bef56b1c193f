namespace Ironveil.Client;

/// <summary>A ticker: moves a text to the left and lets it re-enter from the right.</summary>
[Unused]
public sealed class MoveText : Component
{
    /// <summary>Units per frame.</summary>
    public float speed = 3;
    public float limited_x = 320, rightStart_x = 1600;

    protected override void EveryFrame()
    {
        var next = Transform.Position - Transform.Right * speed;
        Transform.Position = next.X < limited_x ? next with { X = rightStart_x } : next;
    }
}
