namespace Ironveil.Server;

/// <summary>The capsule machines.</summary>
public sealed class CapsuleArea
{
    public CapsuleArea(LobbyServer lobby)
    {
    }
}
