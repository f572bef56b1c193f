using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Each player has a supply box with the contents of the table SupplyBox. Opening it draws one of the remaining
/// prizes, and a coin refills it. Every request contains int32 event, of which there is only one.
/// </summary>
public sealed class SupplyBoxArea
{
    const int Done = 0, Refused = -9;

    static readonly Goods OpeningPrice = new(GoodsKind.SupplyKeys, ItemRules.KeysForBox);
    static readonly Goods RefreshPrice = new(GoodsKind.SupplyCoins);

    readonly LocalServer server;

    /// <summary>The ratings U, R and N are top, rare and normal prizes, which messages number from 1 to 3.</summary>
    readonly Prize[] prizes =
    [
        .. Table.Read("SupplyBox").Select(row => new Prize(row.Int("ITEMID"), row["ITEMCODE"],
            row["RATING"] switch { "U" => 1, "R" => 2, _ => 3 }, row.Int("STOCK"))),
    ];

    public SupplyBoxArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_SUPPLYBOX_ENTER, Enter);
        lobby.On(KX_SUPPLYBOX_LEAVE, (player, _) => player.IsOpeningSupplyBox = false);
        lobby.On(KX_SUPPLYBOX_ITEM_REQ, SendRowIfWaiting);
        lobby.On(KX_SUPPLYBOX_FULLITEM_REQ, SendAllIfWaiting);
        lobby.On(KX_SUPPLYBOX_REFRESH_REQ, Refresh);
        lobby.On(KX_SUPPLYBOX_USE_REQ, Open);
    }

    sealed record Prize(int Id, string Code, ushort Type, int Stock)
    {
        public int RemainingFor(Player player)
        {
            var drawn = player.Account.Events.Drawn.GetValueOrDefault(Id);
            return Math.Max(0, Stock - drawn);
        }
    }

    void Enter(Player player, Packet packet)
    {
        player.IsOpeningSupplyBox = true;
        Transactions.SendBalances(player, OpeningPrice);
    }

    /// <summary>
    /// The client requests both lists after every message about keys, and any answer opens the page of the box. So
    /// only a player who has just selected it gets one.
    /// </summary>
    void SendRowIfWaiting(Player player, Packet packet)
    {
        if (player.IsOpeningSupplyBox)
            SendRow(player);
    }

    void SendAllIfWaiting(Player player, Packet packet)
    {
        if (!player.IsOpeningSupplyBox)
            return;

        // The client requests this list last.
        player.IsOpeningSupplyBox = false;
        SendAll(player);
    }

    /// <summary>
    /// Sends the row of prizes that the box shows: int32 result, int32 count, and for each prize int32 item, int32
    /// left.
    /// </summary>
    void SendRow(Player player) => player.Send(KX_SUPPLYBOX_ITEM_ACK, p =>
    {
        p.WriteInts(Done, prizes.Length);
        foreach (var prize in prizes.OrderBy(prize => Array.IndexOf(player.Account.Events.Row, prize.Id)))
            p.WriteInts(prize.Id, prize.RemainingFor(player));
    });

    /// <summary>int32 count, and for each prize uint16 type, int32 item, int32 left, text code.</summary>
    void SendAll(Player player) => player.Send(KX_SUPPLYBOX_FULLITEM_ACK, p =>
    {
        p.Write(prizes.Length);
        foreach (var prize in prizes)
        {
            p.Write(prize.Type);
            p.WriteInts(prize.Id, prize.RemainingFor(player));
            p.Write(prize.Code);
        }
    });

    /// <summary>Answer: int32 coins paid, then both lists. Only the list of the row can report a refusal.</summary>
    void Refresh(Player player, Packet packet) =>
        server.Transactions.Deal(player.Account, [RefreshPrice], [], receipt =>
    {
        if (!receipt.IsDone)
        {
            player.Send(KX_SUPPLYBOX_ITEM_ACK, p => p.Write(Refused));
            return;
        }

        var events = player.Account.Events;
        events.Drawn.Clear();
        events.Row = [.. prizes.Select(prize => prize.Id)];
        server.Random.Shuffle(events.Row);
        player.Send(KX_SUPPLYBOX_REFRESH_ACK, p => p.Write(RefreshPrice.Count));
        SendAll(player);
        SendRow(player);
    });

    /// <summary>
    /// Answer: int32 result and, with a prize, uint32 keys and int16. Two messages follow. The player needs space for
    /// every possible prize. Otherwise players could keep a stack full to reject a poor prize, and draw again.
    /// </summary>
    void Open(Player player, Packet packet)
    {
        var account = player.Account;
        var canPayAndHoldAll = prizes.All(prize =>
            server.Transactions.Check(account, [OpeningPrice], [server.Gifts[prize.Id]]) == DealFault.None);
        if (!canPayAndHoldAll)
        {
            player.Send(KX_SUPPLYBOX_USE_ACK, p => p.Write(Refused));
            return;
        }

        if (prizes.All(prize => prize.RemainingFor(player) == 0))
        {
            account.Events.Drawn.Clear();
            SendAll(player);
        }

        var drawn = server.Random.Draw(prizes, prize => prize.RemainingFor(player));
        var gift = server.Gifts[drawn.Id];
        account.Events.Drawn[drawn.Id] = account.Events.Drawn.GetValueOrDefault(drawn.Id) + 1;
        server.Transactions.Deal(account, [OpeningPrice], [gift], isQuiet: true, answer: receipt =>
        {
            player.Send(KX_SUPPLYBOX_USE_ACK, p =>
            {
                p.WriteInts(Done, account[GoodsKind.SupplyKeys]);
                p.Write((short)0); // unused
            });
            player.Send(KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, p => p.WriteInts(drawn.Id, drawn.RemainingFor(player)));
            player.Send(KX_SUUPLYBOX_REWARD_ITEM_NOTICE, p => WritePrize(p, account, gift, receipt));
        });
    }

    /// <summary>
    /// After the header: for an item uint16 days won, for a stack uint32 amount, otherwise uint32 total days and days
    /// won.
    /// </summary>
    void WritePrize(Packet packet, Account account, Goods gift, Receipt receipt)
    {
        Gifts.WriteHeader(packet, gift, receipt, server.Loop.Now);
        if (gift.Kind == GoodsKind.Item)
            packet.Write((ushort)gift.Days);
        // A consumable without a time limit is a stack.
        else if (gift.Days >= ItemRules.Permanent)
            packet.Write(gift.Count);
        else
            packet.WriteInts(account.FindConsumable(gift.Id)!.DaysLeft(server.Loop.Now), gift.Days);
    }
}
