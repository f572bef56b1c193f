namespace Ironveil.Server;

/// <summary>The client's text for a mail. It also decides in which tables the client looks for the gift's name.</summary>
public enum MailTitle
{
    Attendance = 201,
    BattlePass = 208,
    Coupon = 210,
    Event = 211,
    Tutorial = 215,
}

public sealed class Mail : Kept
{
    public int Number { get; set; }

    public MailTitle Title { get; set; }

    /// <summary>What the client calls the gift.</summary>
    public int ItemId { get; set; }

    public Goods Gift { get; set; }

    public DateOnly Sent { get; set; }

    /// <summary>It is gone when this day begins.</summary>
    public DateOnly Ends { get; set; }
}

public sealed partial class Account
{
    public List<Mail> Mails { get => Use(field); set => field = Use(value); } = [];
}

/// <summary>Puts gifts into mailboxes.</summary>
public sealed class Post(LocalServer server)
{
    const int DaysKept = 31;

    /// <param name="itemId">Of the <see cref="Gifts"/>.</param>
    public void Send(Account account, MailTitle title, int itemId)
    {
        var today = server.Loop.Today;
        MailsOf(account).Add(new Mail { Number = account.NextSerial(), Title = title, ItemId = itemId, Gift = server.Gifts[itemId], Sent = today, Ends = today.AddDays(DaysKept) });
        server.FindPlayer(account)?.TellInLobby(KX_PLATFORM_MAIL_CHECK_ACK, p => p.Write(account.Mails.Count));
    }

    /// <summary>The oldest first. Those whose time has run out go now.</summary>
    public List<Mail> MailsOf(Account account)
    {
        account.Mails.RemoveAll(mail => mail.Ends <= server.Loop.Today);
        return account.Mails;
    }
}
