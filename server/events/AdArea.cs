using Ironveil.Client;

namespace Ironveil.Server;

public sealed partial class Account
{
    public AdRecord Ads { get => Use(field); set => field = Use(value); } = new();
}

/// <summary>The films that a player was paid for on one day.</summary>
public sealed class AdRecord : Kept
{
    public DateOnly Day { get; set; }

    public int Paid { get; set; }
}

/// <summary>Pays for films. Only the client knows whether one was watched, so it pays little and not often.</summary>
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
        var (account, today) = (player.Account, server.Loop.Today);
        if (account.Ads.Day != today)
            account.Ads = new AdRecord { Day = today };

        if (account.Ads.Paid < MostADay && server.Till.Give(account, Goods.Sp(Pay)).IsDone)
            account.Ads.Paid++;
    }
}
