using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// All payments and gifts go through here. It checks everything first, then changes everything, and then tells the
/// player if they are online.
/// </summary>
public sealed partial class Transactions(LocalServer server)
{
    /// <summary>Messages have one byte for the size of a stack.</summary>
    public const int MaxInStack = 255;

    public const int MaxItems = 2000;

    /// <summary>The client treats larger numbers of keys or coins as 0.</summary>
    const int MaxCoins = 30000;

    const int MaxMoney = 999_999_999;

    DateTimeOffset Now => server.Loop.Now;

    /// <summary>Raised after an account has paid and the player was told.</summary>
    public event Action<Account>? Paid;

    public Receipt Give(Account account, params Goods[] goods) => Deal(account, [], goods);

    public Receipt Pay(Account account, params Goods[] price) => Deal(account, price, []);

    /// <summary>Takes the price and gives the goods, or does neither.</summary>
    /// <param name="answer">
    /// Always called, and before the other messages are sent, for an answer that must come first.
    /// </param>
    /// <param name="isQuiet">
    /// Whether the answer contains the given items, so that only the balances get their own messages.
    /// </param>
    public Receipt Deal(Account account, Goods[] price, Goods[] goods,
        Action<Receipt>? answer = null, bool isQuiet = false)
    {
        var items = new List<Item>();
        var receipt = new Receipt(Check(account, price, goods), items);
        if (receipt.IsDone)
        {
            foreach (var item in price)
                Remove(account, item);

            foreach (var item in goods)
                Add(account, item, items);
        }

        answer?.Invoke(receipt);
        if (receipt.IsDone && server.FindPlayer(account) is { } player)
        {
            if (!isQuiet)
                SendGoods(player, goods, items);

            SendBalances(player, [.. price, .. goods]);
        }

        if (receipt.IsDone && price.Length > 0)
            Paid?.Invoke(account);

        return receipt;
    }

    /// <summary>Returns what <see cref="Deal"/> would return, without changing anything.</summary>
    public DealFault Check(Account account, Goods[] price, Goods[] goods)
    {
        if (price.Any(p => p.Count < 0) || !goods.All(IsValid))
            return DealFault.Unknown;

        if (price.Any(p => TotalAmount(price, p) > AmountOwned(account, p)))
            return DealFault.CantPay;

        if (goods.Any(g => g.Kind == GoodsKind.Character && AmountOwned(account, g) + TotalAmount(goods, g) > 1))
            return DealFault.AlreadyOwned;

        return goods.Any(ExceedsLimit) ? DealFault.Full : DealFault.None;

        bool ExceedsLimit(Goods added)
        {
            if (added.Kind == GoodsKind.Item)
                return account.Items.Count + TotalAmount(goods, added) > MaxItems;

            // Anything that is owned for a limited time is not counted.
            var newAmount = AmountOwned(account, added) - TotalAmount(price, added) + TotalAmount(goods, added);
            return added.Days >= ItemRules.Permanent && newAmount > MaxAmount(added.Kind);
        }
    }

    /// <summary>
    /// The number of pieces of a kind. Items to give all have the id 0, so different ones are counted together.
    /// </summary>
    static long TotalAmount(Goods[] all, Goods kind) =>
        all.Where(g => g.Kind == kind.Kind && g.Id == kind.Id).Sum(g => (long)g.Count);

    static int MaxAmount(GoodsKind kind) => kind switch
    {
        GoodsKind.Sp or GoodsKind.Cash => MaxMoney,
        GoodsKind.Consumable => MaxInStack,
        _ => MaxCoins,
    };

    bool IsValid(Goods goods) => goods is { Count: >= 0, Days: > 0 } && goods.Kind switch
    {
        GoodsKind.Item => goods.Count == 1 && server.Catalogue.Contains(goods.Code),
        GoodsKind.Consumable => goods is { Id: > 0, Count: > 0 },
        GoodsKind.Character => server.Catalogue.Armies.Contains(goods.Id),
        GoodsKind.Emblem => server.Catalogue.Emblems.Contains(goods.Id),
        GoodsKind.Title => server.Catalogue.Titles.Contains(goods.Id),
        _ => goods.IsBalance,
    };

    static int AmountOwned(Account account, Goods goods) => goods.Kind switch
    {
        GoodsKind.Item => account.FindItem(goods.Id) is null ? 0 : 1,
        GoodsKind.Consumable => account.FindConsumable(goods.Id)?.Count ?? 0,
        GoodsKind.Character => account.Characters.Count(c => c.Army == goods.Id),
        _ => goods.IsBalance ? account[goods.Kind] : 0,
    };

    static void Remove(Account account, Goods price)
    {
        if (price.IsBalance)
        {
            account[price.Kind] -= price.Count;
        }
        else if (price.Kind == GoodsKind.Item && account.FindItem(price.Id) is { } item)
        {
            account.Remove(item);
        }
        else if (price.Kind == GoodsKind.Consumable && account.FindConsumable(price.Id) is { } stack)
        {
            stack.Count -= price.Count;
            if (stack.Count == 0)
                account.Consumables.Remove(stack);
        }
    }

    void Add(Account account, Goods goods, List<Item> items)
    {
        switch (goods.Kind)
        {
            case GoodsKind.Item:
                var item = AddOrExtend(account.Items, i => i.Code == goods.Code && !i.IsPermanent, goods.Days,
                    () => new Item { Serial = account.NextSerial(), Code = goods.Code });
                item.Condition = ItemRules.FullDurability;
                items.Add(item);
                break;
            case GoodsKind.Consumable:
                AddConsumable(account, goods);
                break;
            case GoodsKind.Character:
                account.Characters.Add(new OwnedCharacter { Serial = account.NextSerial(), Army = goods.Id });
                break;
            case GoodsKind.Emblem or GoodsKind.Title:
                AddOrExtend(account.Decorations(goods.Kind), d => d.Id == goods.Id, goods.Days,
                    () => new Decoration { Id = goods.Id });
                break;
            default:
                account[goods.Kind] += goods.Count;
                break;
        }
    }

    void AddConsumable(Account account, Goods goods)
    {
        // Must be read first: AddOrExtend makes a stack of a consumable that was owned for some days. Its one piece isn't
        // added to the new ones.
        var ownsStack = account.FindConsumable(goods.Id) is { IsPermanent: true };
        var consumable = AddOrExtend(account.Consumables, c => c.Code == goods.Id, DaysOf(goods),
            () => new Consumable { Code = (uint)goods.Id });

        // Only the pieces of a stack are counted. A consumable for some days is one piece, however often it is given.
        if (goods.Days < ItemRules.Permanent)
            consumable.Count = Math.Max(consumable.Count, 1);
        else if (ownsStack)
            consumable.Count += goods.Count;
        else
            consumable.Count = goods.Count;
    }

    /// <summary>For how long a consumable is given: the days of all pieces together.</summary>
    static int DaysOf(Goods goods) => goods.Days >= ItemRules.Permanent
        ? goods.Days
        : (int)Math.Min((long)goods.Days * goods.Count, ItemRules.Permanent - 1);

    /// <summary>Extends something that the player owns for a limited time, or adds it first.</summary>
    T AddOrExtend<T>(List<T> owned, Predicate<T> matches, int days, Func<T> create)
        where T : Term
    {
        if (owned.Find(matches) is not { } term)
        {
            term = create();
            term.Ends = Now;
            owned.Add(term);
        }

        term.Extend(days, Now);
        return term;
    }
}
