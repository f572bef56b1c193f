using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Purchases.</summary>
public sealed class ShopArea
{
    public ShopArea(LobbyServer lobby)
    {
        lobby.On(KX_ENTERFORCESETTING_REQ, (player, _) => player.Send(KX_ENTERFORCESETTING_ACK, p => p.Write((byte)0)));
        lobby.On(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, CheckPackage);
    }

    /// <summary>int32 item.</summary>
    static void CheckPackage(Player player, Packet packet)
    {
        packet.Read(out int item);
        player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => p.WriteInts(0, item));
    }
}
