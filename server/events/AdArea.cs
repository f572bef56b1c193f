using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Pays for watched ads. The server can't check whether an ad was watched, so the amount and the number per day are
/// small.
/// </summary>
public sealed class AdArea
{
    public const int SpPerAd = 100;
    public const int MaxPerDay = 10;

    readonly LocalServer server;

    public AdArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_ADMOB_REWARD_REQ, Reward);
    }

    /// <summary>The request has no fields. The only answer is the new balance.</summary>
    void Reward(Player player, Packet packet)
    {
        var day = player.Account.Events.DayOf(server.Loop.Today);
        if (day.PaidAds < MaxPerDay && server.Transactions.Give(player.Account, Goods.Sp(SpPerAd)).IsDone)
            day.PaidAds++;
    }
}
