namespace Ironveil.Server;

/// <summary>Repair, sale, use, enchanting and dismantling of what a player owns.</summary>
public sealed class ItemArea
{
    public ItemArea(LobbyServer lobby)
    {
    }
}
