using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The monthly calendar with a gift for each day on which a player signs in (content/Server/Attendance.csv).
/// </summary>
public sealed class AttendanceArea
{
    const int Done = 0, Refused = -1;

    readonly LocalServer server;
    readonly int[] days = [.. Table.Read("Server/Attendance").Select(row => row.Int("ITEMID"))];

    public AttendanceArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_ATTENDANCE_INFO_REQ, Describe);
        lobby.On(KX_ATTENDANCE_CHECK_REQ, Attend);
    }

    DateOnly Today => server.Loop.Today;

    int[] Calendar => [.. days.Take(DateTime.DaysInMonth(Today.Year, Today.Month))];

    /// <summary>
    /// Answer: int32 days attended, bool already claimed today, int32 count (twice), and for each day int32 number,
    /// kind, item.
    /// </summary>
    void Describe(Player player, Packet packet) => player.Send(KX_ATTENDANCE_INFO_ACK, p =>
    {
        p.Write(player.Account.Events.In(Today).Attended);
        p.Write(player.Account.Events.On(Today).HasAttended);
        p.WriteInts(Calendar.Length, Calendar.Length);
        foreach (var (i, item) in Calendar.Index())
            p.WriteInts(i + 1, 0, item);
    });

    /// <summary>
    /// Request: int32 day, int32 month by the device's clock. Answer: int32 result and, if successful, int32 days
    /// attended.
    /// </summary>
    void Attend(Player player, Packet packet)
    {
        packet.Read(out int number);
        var day = player.Account.Events.On(Today);
        var month = player.Account.Events.In(Today);
        if (day.HasAttended || number != month.Attended + 1 || number > Calendar.Length)
        {
            player.Send(KX_ATTENDANCE_CHECK_ACK, p => p.Write(Refused));
            return;
        }

        day.HasAttended = true;
        month.Attended = number;
        player.Send(KX_ATTENDANCE_CHECK_ACK, p => p.WriteInts(Done, number));
        var gift = server.Gifts[days[number - 1]];
        var receipt = server.Transactions.Deal(player.Account, [], [gift], isQuiet: true);
        if (!receipt.IsDone)
            server.Post.Send(player.Account, MailTitle.Attendance, days[number - 1]);
        else if (!gift.IsBalance)
            player.Send(KX_ATTENDANCE_REWARD_ITEM_NOTICE, p => WriteGift(p, player.Account, gift, receipt));
    }

    /// <summary>After the header: for a consumable uint32 total days, then uint32 days won.</summary>
    void WriteGift(Packet packet, Account account, Goods gift, Receipt receipt)
    {
        Gifts.WriteHead(packet, gift, receipt, server.Loop.Now);
        if (gift.Kind == GoodsKind.Consumable)
            packet.Write(account.FindConsumable(gift.Id)!.DaysLeft(server.Loop.Now));

        packet.Write(gift.Days);
    }
}
