using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The monthly calendar with a gift for each day on which a player signs in (content/Server/Attendance.csv).
/// </summary>
public sealed class AttendanceArea
{
    const int Done = 0, Refused = -1;

    readonly LocalServer server;
    readonly int[] giftIds = [.. Table.Read("Server/Attendance").Select(row => row.Int("ITEMID"))];

    public AttendanceArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_ATTENDANCE_INFO_REQ, SendCalendar);
        lobby.On(KX_ATTENDANCE_CHECK_REQ, Claim);
    }

    DateOnly Today => server.Loop.Today;

    int[] Calendar => [.. giftIds.Take(DateTime.DaysInMonth(Today.Year, Today.Month))];

    /// <summary>
    /// Answer: int32 days attended, bool already claimed today, int32 count (twice), and for each day int32 number,
    /// kind, item.
    /// </summary>
    void SendCalendar(Player player, Packet packet) => player.Send(KX_ATTENDANCE_INFO_ACK, p =>
    {
        p.Write(player.Account.Events.MonthOf(Today).Attended);
        p.Write(player.Account.Events.DayOf(Today).HasAttended);
        p.WriteInts(Calendar.Length, Calendar.Length);
        foreach (var (i, item) in Calendar.Index())
            p.WriteInts(i + 1, 0, item);
    });

    /// <summary>
    /// Request: int32 number of the gift, which must be the next one, and int32 month, which isn't read. Answer: int32
    /// result and, if successful, int32 days attended.
    /// </summary>
    void Claim(Player player, Packet packet)
    {
        packet.Read(out int dayNumber);
        var day = player.Account.Events.DayOf(Today);
        var month = player.Account.Events.MonthOf(Today);
        if (day.HasAttended || dayNumber != month.Attended + 1 || dayNumber > Calendar.Length)
        {
            player.Send(KX_ATTENDANCE_CHECK_ACK, p => p.Write(Refused));
            return;
        }

        day.HasAttended = true;
        month.Attended = dayNumber;
        player.Send(KX_ATTENDANCE_CHECK_ACK, p => p.WriteInts(Done, dayNumber));
        var giftId = giftIds[dayNumber - 1];
        var gift = server.Gifts[giftId];
        // Quiet, because the message below announces an item. Deal still sends a changed balance.
        var receipt = server.Transactions.Deal(player.Account, [], [gift], isQuiet: true);
        // A gift that the player has no space for goes to the mailbox.
        if (!receipt.IsDone)
            server.Post.Send(player.Account, MailTitle.Attendance, giftId);
        else if (!gift.IsBalance)
            player.Send(KX_ATTENDANCE_REWARD_ITEM_NOTICE, p => WriteGift(p, player.Account, gift, receipt));
    }

    /// <summary>
    /// The fields of <see cref="Gifts.WriteHeader"/>, for a consumable uint32 total days, and then uint32 days won.
    /// </summary>
    void WriteGift(Packet packet, Account account, Goods gift, Receipt receipt)
    {
        Gifts.WriteHeader(packet, gift, receipt, server.Loop.Now);
        if (gift.Kind == GoodsKind.Consumable)
            packet.Write(account.FindConsumable(gift.Id)!.DaysLeft(server.Loop.Now));

        packet.Write(gift.Days);
    }
}
