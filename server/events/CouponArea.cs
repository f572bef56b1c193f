using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Coupon codes from content/Server/Coupons.csv. Each player can use a code once, and only one code of a series.
/// </summary>
public sealed class CouponArea
{
    const int Done = 1, Unknown = -1, Used = -2, Expired = -3, SeriesUsed = -4, Empty = -99;

    readonly LocalServer server;
    readonly Dictionary<string, TableRow> coupons = Table.Read("Server/Coupons").ToDictionary(row => row["CODE"]);

    public CouponArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_COUPON_USE_REQ, Redeem);
    }

    /// <summary>Request: text code. Answer: int32 result.</summary>
    void Redeem(Player player, Packet packet)
    {
        packet.Read(out string typed);
        var code = typed.Trim().ToUpperInvariant();
        var used = player.Account.Events.Coupons;
        var result = coupons.GetValueOrDefault(code) switch
        {
            null => code == "" ? Empty : Unknown,
            _ when used.Contains(code) => Used,
            var row when row["LAST_DAY"] != ""
                && DateOnly.Parse(row["LAST_DAY"], CultureInfo.InvariantCulture) < server.Loop.Today => Expired,
            var row when row["SERIES"] != ""
                && used.Any(other => coupons.GetValueOrDefault(other)?["SERIES"] == row["SERIES"]) => SeriesUsed,
            _ => Done,
        };
        if (result == Done)
        {
            used.Add(code);
            server.Post.Send(player.Account, MailTitle.Coupon, coupons[code].Int("ITEMID"));
        }

        player.Send(KX_PLATFORM_COUPON_USE_ACK, p => p.Write(result));
    }
}
