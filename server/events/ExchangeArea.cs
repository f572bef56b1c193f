using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The exchange event, which starts again each month: a gift on each of its first days, and items for event coins won
/// in matches (content/Server/Exchange.csv). Everything is sent by mail.
/// </summary>
public sealed class ExchangeArea
{
    const int CoinsPerMatch = 5, MaxMatchesPerDay = 3;
    const int Done = 1, Refused = -1;
    const sbyte AlreadyBought = 15;

    readonly LocalServer server;
    readonly TableRow[] days = [.. Table.Read("XMasAttendanceItem")];
    readonly Dictionary<int, int> prices = Table.Read("Server/Exchange")
        .ToDictionary(row => row.Int("ITEMID"), row => row.Int("COINS"));

    public ExchangeArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_EVENT_ATTENDENCE_INFO_REQ, SendEvent);
        lobby.On(KX_PLATFORM_EVENT_ATTENDENCE_REWARD_REQ, ClaimGift);
        lobby.On(KX_PLATFORM_EVENT_COIN_INFO_REQ, (player, _) => SendCoins(player));
        lobby.On(KX_PLATFORM_EVENT_BUY_ITEM_REQ, Buy);
    }

    DateOnly Today => server.Loop.Today;

    /// <summary>
    /// Gives event coins for a match. The client only hears of them when the player opens the event, because there are
    /// enough popups after a match.
    /// </summary>
    public static void GiveCoins(Player player, MatchResult result)
    {
        var day = player.Account.Events.DayOf(result.Match.Loop.Today);
        if (day.CoinMatches >= MaxMatchesPerDay)
            return;

        var transactions = result.Match.Server.Server.Transactions;
        if (!transactions.Give(player.Account, new Goods(GoodsKind.EventCoins, CoinsPerMatch)).IsDone)
            return;

        day.CoinMatches++;
        player.Account.Events.NewCoins += CoinsPerMatch;
    }

    /// <summary>
    /// Answer: uint16 count, and for each day int32 gifts claimed this month, text today's date in UTC if today's gift
    /// was claimed, int32 day, int32 item, text name, int32 count.
    /// </summary>
    void SendEvent(Player player, Packet packet)
    {
        var events = player.Account.Events;
        var claimDate = events.DayOf(Today).HasEventGift
            ? server.Loop.Now.UtcDateTime.ToString("yyyyMMdd", CultureInfo.InvariantCulture)
            : "";
        player.Send(KX_PLATFORM_EVENT_ATTENDENCE_INFO_ACK, p =>
        {
            p.Write((ushort)days.Length);
            foreach (var (i, day) in days.Index())
            {
                p.Write(events.MonthOf(Today).EventDays);
                p.Write(claimDate);
                p.WriteInts(i + 1, day.Int("ITEMID"));
                p.Write(day["ITEM_NAME"]);
                p.Write(1); // count
            }
        });
        SendCoins(player);
        if (events.NewCoins > 0)
            player.Send(KX_PLATFORM_EVENT_COIN_REWARD_ACK,
                p => p.WriteInts(events.NewCoins, player.Account[GoodsKind.EventCoins]));

        events.NewCoins = 0;
    }

    /// <summary>
    /// Two answers: int32 coins, and uint16 count with the int32 id of each item that was bought this month.
    /// </summary>
    void SendCoins(Player player)
    {
        var bought = player.Account.Events.MonthOf(Today).Exchanged;
        player.Send(KX_PLATFORM_EVENT_COIN_INFO_ACK, p => p.Write(player.Account[GoodsKind.EventCoins]));
        player.Send(KX_PLATFORM_EVENT_BUYITEM_CHECK_ACK, p =>
        {
            p.Write((ushort)bought.Count);
            p.WriteInts([.. bought]);
        });
    }

    /// <summary>Request: no fields. Answer: int32 result, int32 item and two more int32.</summary>
    void ClaimGift(Player player, Packet packet)
    {
        var day = player.Account.Events.DayOf(Today);
        var month = player.Account.Events.MonthOf(Today);
        if (day.HasEventGift || month.EventDays >= days.Length)
        {
            player.Send(KX_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK, p => p.WriteInts(Refused, 0, 0, 0));
            return;
        }

        var item = days[month.EventDays++].Int("ITEMID");
        day.HasEventGift = true;
        server.Post.Send(player.Account, MailTitle.Attendance, item);
        player.Send(KX_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK, p => p.WriteInts(Done, item, 0, 0));
    }

    /// <summary>
    /// Request: int32 item. The client shows the int8 result as an error, so a successful purchase is answered with
    /// the balance only.
    /// </summary>
    void Buy(Player player, Packet packet)
    {
        packet.Read(out int item);
        var bought = player.Account.Events.MonthOf(Today).Exchanged;
        if (bought.Contains(item) || !prices.TryGetValue(item, out var price)
            || !server.Transactions.Pay(player.Account, new Goods(GoodsKind.EventCoins, price)).IsDone)
        {
            player.Send(KX_PLATFORM_EVENT_BUY_ITEM_ACK,
                p => p.Write(bought.Contains(item) ? AlreadyBought : (sbyte)Refused));
            return;
        }

        bought.Add(item);
        server.Post.Send(player.Account, MailTitle.Event, item);
        SendCoins(player);
    }
}
