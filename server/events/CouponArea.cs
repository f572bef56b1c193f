/*
 * Redeems coupon codes typed by players. Redeem normalises the text, and Check compares it with
 * the coupon table and the codes saved in the player's account. Only Done changes anything: the
 * code is recorded, which blocks its reuse, and the item is mailed.
 */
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
    /// <summary>
    /// A duplicate CODE throws here. Codes must be upper-case in the table, because Redeem converts
    /// the input before the lookup.
    /// </summary>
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
        var usedCodes = player.Account.Events.Coupons;
        var result = Check(code, usedCodes);
        if (result == Done)
        {
            usedCodes.Add(code);
            server.Post.Send(player.Account, MailTitle.Coupon, coupons[code].Int("ITEMID"));
        }

        player.Send(KX_PLATFORM_COUPON_USE_ACK, p => p.Write(result));
    }

    int Check(string code, List<string> usedCodes)
    {
        if (!coupons.TryGetValue(code, out var coupon))
            return code == "" ? Empty : Unknown;

        if (usedCodes.Contains(code))
            return Used;

        var lastDay = coupon["LAST_DAY"];
        // A code still works on its LAST_DAY; an empty cell means no expiry.
        if (lastDay != "" && DateOnly.Parse(lastDay, CultureInfo.InvariantCulture) < server.Loop.Today)
            return Expired;

        var series = coupon["SERIES"];
        // A used code no longer in the table yields null, which matches no series.
        var isSeriesUsed = series != ""
            && usedCodes.Exists(other => coupons.GetValueOrDefault(other)?["SERIES"] == series);
        return isSeriesUsed ? SeriesUsed : Done;
    }
}
