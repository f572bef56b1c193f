using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Pays for watched ads. Only the client knows whether one was watched, so it pays little and not often.</summary>
public sealed class AdArea
{
    public const int Pay = 100, MostADay = 10;

    readonly LocalServer server;

    public AdArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_ADMOB_REWARD_REQ, Reward);
    }

    /// <summary>No fields. The new balance is the only answer.</summary>
    void Reward(Player player, Packet packet)
    {
        var day = player.Account.Events.On(server.Loop.Today);
        if (day.PaidAds < MostADay && server.Till.Give(player.Account, Goods.Sp(Pay)).IsDone)
            day.PaidAds++;
    }
}
