using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Handles the mailbox messages.</summary>
public sealed class MailArea
{
    const int Received = 5, Refused = 0;

    /// <summary>The maximum number of mails in the list. The others appear when there is room.</summary>
    const int MaxListed = 200;

    readonly LocalServer server;

    public MailArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_MAIL_CHECK_REQ, (player, _) =>
            player.Send(KX_PLATFORM_MAIL_CHECK_ACK, p => p.Write(server.Post.MailsOf(player.Account).Count)));
        lobby.On(KX_PLATFORM_MAIL_INFO_REQ, List);
        lobby.On(KX_PLATFORM_MAIL_RECIVE_REQ, Receive);
    }

    /// <summary>
    /// Request: text "A". Answer: uint16 count, then for each mail: int32 number, text sender, text title, int32
    /// item, text date sent, text expiry date, int32 count, text duration of the gift in days or an empty text.
    /// </summary>
    void List(Player player, Packet packet)
    {
        var mails = server.Post.MailsOf(player.Account).Take(MaxListed).ToList();
        // Players who own many keys can't take more from a mail. The client checks this, but may not know yet how many
        // they own. So if a mail contains keys, send that number first.
        Transactions.SendBalances(player,
            [.. mails.Select(mail => mail.Gift).Where(gift => gift.Kind == GoodsKind.SupplyKeys)]);
        player.Send(KX_PLATFORM_MAIL_INFO_ACK, p =>
        {
            p.Write((ushort)mails.Count);
            foreach (var mail in mails)
            {
                p.Write(mail.Number);
                p.Write("Ironveil");
                p.Write($"{(int)mail.Title}");
                p.Write(mail.ItemId);
                p.Write(mail.Sent.ToString("O", CultureInfo.InvariantCulture));
                // The client counts whole days up to this date and treats a mail with none left as expired.
                p.Write(mail.Ends.AddDays(1).ToString("O", CultureInfo.InvariantCulture));
                p.Write(mail.Gift.Count);
                p.Write(mail.Gift.Days < ItemRules.Permanent ? $"{mail.Gift.Days}" : "");
            }
        });
    }

    /// <summary>
    /// Request: int32 item, int32 count, int32 number. Answer: the notices of the gift, then int32 result.
    /// </summary>
    void Receive(Player player, Packet packet)
    {
        packet.Read(out int item);
        packet.Read(out int count);
        packet.Read(out int number);
        var mails = server.Post.MailsOf(player.Account);
        var mail = mails.Find(m => m.Number == number && m.ItemId == item && m.Gift.Count == count);
        var isReceived = mail is not null && server.Transactions.Give(player.Account, mail.Gift).IsDone;
        if (isReceived)
            mails.Remove(mail!);

        player.Send(KX_PLATFORM_MAIL_RECIVE_ACK, p => p.Write(isReceived ? Received : Refused));
    }
}
