namespace Ironveil.Server;

/// <summary>
/// The client's text number for the title of a mail. It also decides in which tables the client looks up the gift.
/// </summary>
public enum MailTitle
{
    Attendance = 201,
    BattlePass = 208,
    Coupon = 210,
    Event = 211,
    Tutorial = 215,
}

public sealed class Mail : SavedObject
{
    public int Number { get; set; }

    public MailTitle Title { get; set; }

    /// <summary>The client's id of the gift.</summary>
    public int ItemId { get; set; }

    public Goods Gift { get; set; }

    public DateOnly Sent { get; set; }

    /// <summary>The mail is deleted at the start of this day.</summary>
    public DateOnly Ends { get; set; }
}

public sealed partial class Account
{
    public List<Mail> Mails { get => Touch(field); set => field = Touch(value); } = [];
}

/// <summary>Sends gifts by mail.</summary>
public sealed class Post(LocalServer server)
{
    const int DaysUntilExpiry = 31;

    /// <summary>In UTC, because the client counts the days until a mail expires in UTC.</summary>
    DateOnly Today => DateOnly.FromDateTime(server.Loop.Now.UtcDateTime);

    /// <param name="itemId">An id of the <see cref="Gifts"/>.</param>
    public void Send(Account account, MailTitle title, int itemId)
    {
        var today = Today;
        MailsOf(account).Add(new Mail
        {
            Number = account.NextSerial(),
            Title = title,
            ItemId = itemId,
            Gift = server.Gifts[itemId],
            Sent = today,
            Ends = today.AddDays(DaysUntilExpiry),
        });
        server.FindPlayer(account)?.NotifyInLobby(KX_PLATFORM_MAIL_CHECK_ACK, p => p.Write(account.Mails.Count));
    }

    /// <summary>Returns the mails, the oldest first, after deleting expired ones.</summary>
    public List<Mail> MailsOf(Account account)
    {
        account.Mails.RemoveAll(mail => mail.Ends <= Today);
        return account.Mails;
    }
}
