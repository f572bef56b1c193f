namespace Ironveil.Server;

/// <summary>Rankings.</summary>
public sealed class RankingArea
{
    public RankingArea(LobbyServer lobby)
    {
    }
}
