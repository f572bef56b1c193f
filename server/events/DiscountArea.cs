namespace Ironveil.Server;

/// <summary>The discount event.</summary>
public sealed class DiscountArea
{
    public DiscountArea(LobbyServer lobby)
    {
        lobby.On(KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ, (player, _) => player.Send(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, p => p.Write((ushort)0)));
    }
}
