using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A bug report or a refund request.</summary>
public sealed class Inquiry : Row
{
    /// <summary>The number of the sender's account.</summary>
    public int Account { get; set => field = Touch(value); }

    public DateTimeOffset Sent { get; set => field = Touch(value); }

    /// <summary>1 is a bug report, 2 a refund request.</summary>
    public int Kind { get; set => field = Touch(value); }

    public string Reason { get; set => field = Touch(value); } = "";

    public string Device { get; set => field = Touch(value); } = "";

    public int Country { get; set => field = Touch(value); }

    /// <summary>For a refund: date, amount and order number.</summary>
    public string[] Payment { get => Touch(field); set => field = Touch(value); } = [];
}

/// <summary>Stores messages to the support, for the operator of the server.</summary>
public sealed class Inquiries
{
    const int BugReport = 1, Refund = 2;
    const int MaxTextLength = 500;
    const int MaxPerDay = 10;

    readonly LocalServer server;
    readonly RowSet<Inquiry> rowSet;

    public Inquiries(LocalServer server)
    {
        this.server = server;
        rowSet = server.Store.Open<Inquiry>("inquiry");
        server.Accounts.Deleting += account => Of(account).ForEach(rowSet.Remove);
    }

    public List<Inquiry> Of(Account account) => [.. rowSet.All.Where(i => i.Account == account.Number)];

    /// <summary>int32 kind, text reason, text device, int32 country; for a refund three more texts.</summary>
    public void Submit(Player player, Packet packet)
    {
        packet.Read(out int kind);
        var reason = packet.ReadLine(MaxTextLength);
        var device = packet.ReadLine(MaxTextLength);
        packet.Read(out int country);
        var now = server.Loop.Now;
        var isAccepted = kind is BugReport or Refund
            && Of(player.Account).Count(i => now - i.Sent < TimeSpan.FromDays(1)) < MaxPerDay;
        if (isAccepted)
        {
            string[] payment = kind == Refund
                ? [packet.ReadLine(MaxTextLength), packet.ReadLine(MaxTextLength), packet.ReadLine(MaxTextLength)]
                : [];
            rowSet.Add(new Inquiry
            {
                Account = player.Account.Number,
                Sent = now,
                Kind = kind,
                Reason = reason,
                Device = device,
                Country = country,
                Payment = payment,
            });
        }

        player.Send(KX_PLATFORM_INQUIRY_ACK, p => p.Write(isAccepted ? 1 : 0));
    }
}
