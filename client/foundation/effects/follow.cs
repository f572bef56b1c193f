namespace Ironveil.Client;

/// <summary>Copies the local position of another object.</summary>
public sealed class @follow : Component
{
    /// <summary>The object to follow.</summary>
    public Transform follower = null!;

    protected override void EveryFrame() => Transform.LocalPosition = follower.LocalPosition;
}
