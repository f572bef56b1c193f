/*
 * Builds one catalogue of offers, keyed by ITEMID, from four shop tables. The constructor passes
 * each row to a helper that turns it into goods, and every helper ends in Add, which sets the
 * price and stores the offer. After that the dictionary is only read, through Find and All. A
 * repeated id or an empty package throws, so construction fails rather than leaving a partial
 * catalogue.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// All offers of the shop, read from the same tables as in the client. The contents of packages are in
/// Server/Packages.
/// </summary>
public sealed class Offers
{
    readonly Dictionary<int, Offer> offers = [];
    /// <summary>
    /// Filled before the constructor body runs, which AddCashShopOffer relies on. An id without
    /// rows gives an empty sequence, not an exception.
    /// </summary>
    readonly ILookup<int, Goods> packages = Table.Read("Server/Packages")
        .ToLookup(row => row.Int("ITEMID"), ReadContent);

    public Offers()
    {
        // An ITEMCODE that occurs twice across both tables makes ToDictionary throw.
        var ranks = Table.Read("Weapon")
            .Concat(Table.Read("Equipitems"))
            .ToDictionary(row => row["ITEMCODE"], row => row.Int("RANK"));
        // A code found in neither table gets rank 0.
        void AddArms(TableRow row) =>
            Add(row, OfferKind.Arms, [Goods.Item(row["ITEMCODE"], row.Int("DURATION"))],
                requiredRank: ranks.GetValueOrDefault(row["ITEMCODE"]));

        foreach (var row in Table.Read("CharacterShopList"))
        {
            var isCharacter = row["SET"] == "0";
            if (isCharacter)
                Add(row, OfferKind.Character, [Goods.Character(row.Int("CID"))]);
            else
                AddArms(row);
        }

        Table.Read("WeaponShopList").ForEach(AddArms);
        Table.Read("ItemShopList").ForEach(AddConsumable);
        Table.Read("CashShopList").ForEach(AddCashShopOffer);
    }

    public IReadOnlyCollection<Offer> All => offers.Values;

    public Offer? Find(int id) => offers.GetValueOrDefault(id);

    /// <summary>The contents of a package; for a month package, the items of each day.</summary>
    public Goods[] ContentsOf(int id) => [.. packages[id]];

    /// <summary>
    /// An Item row ignores COUNT. For other kinds, CODE is read as a number, and an empty one
    /// becomes 0.
    /// </summary>
    static Goods ReadContent(TableRow row) => row.Enum<GoodsKind>("KIND") switch
    {
        GoodsKind.Item => Goods.Item(row["CODE"]),
        var kind => new Goods(kind, row.Int("COUNT"), row.Int("CODE", ifEmpty: 0)),
    };

    /// <summary>During a sale, the reduced price is in the column ISSELL.</summary>
    void AddConsumable(TableRow row) => Add(
        row,
        OfferKind.Consumables,
        [new Goods(GoodsKind.Consumable, row.Int("AMOUNT"), row.Int("CID"), Days: row.Int("DURATION"))],
        row["IS_SALE"] == "1" ? "ISSELL" : "PRICE");

    /// <summary>Leaves out cash, because it costs real money, which this server can't accept.</summary>
    void AddCashShopOffer(TableRow row)
    {
        var amount = row.Int("AMOUNT");
        // Rows of other item types add no offer and raise no error.
        switch (row.Enum<eCashItemType>("ITEMTYPE"))
        {
            case eCashItemType.SP:
                Add(row, OfferKind.Sp, [Goods.Sp(amount)]);
                break;
            case eCashItemType.Package:
                var contents = ContentsOf(row.Int("ITEMID"));
                if (contents.Length == 0)
                    throw row.Fault("ITEMID", "the package is empty");

                Add(row, OfferKind.Consumables, contents);
                break;
            case eCashItemType.CapsuleCoin:
                Add(row, OfferKind.CapsuleCoins,
                    [new Goods(IsCash(row) ? GoodsKind.CashCapsuleCoins : GoodsKind.SpCapsuleCoins, amount)]);
                break;
            case eCashItemType.SupplyCoin:
                Add(row, OfferKind.SupplyCoins, [new Goods(GoodsKind.SupplyCoins, amount)]);
                break;
        }
    }

    static bool IsCash(TableRow row) => row["PRICE_TYPE"] is "C" or "c";

    void Add(TableRow row, OfferKind kind, Goods[] goods, string priceColumn = "PRICE", int requiredRank = 0)
    {
        var id = row.Int("ITEMID");
        // With PRICE_TYPE "C", PRICE 1000 and ISSELL 800, a consumable on sale costs 800 cash.
        var price = new Goods(IsCash(row) ? GoodsKind.Cash : GoodsKind.Sp, row.Int(priceColumn));
        // Rows with EXPOSURE "0" are stored too, so users of Find and All must check IsForSale.
        var offer = new Offer(id, kind, price, goods, IsForSale: row["EXPOSURE"] != "0", requiredRank);
        // Ids must be unique across all four tables, because Find gets nothing but the id.
        if (!offers.TryAdd(id, offer))
            throw row.Fault("ITEMID", "another offer has this number");
    }
}
