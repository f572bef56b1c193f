using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Nobody gets rich by buying or renting something and then selling or dismantling it.</summary>
public class MoneyLoopTests : EngineFixture
{
    readonly Offers offers = new();
    readonly Dictionary<string, int> resalePrices = Table.Read("WeaponShopList")
        .DistinctBy(row => row["ITEMCODE"])
        .ToDictionary(row => row["ITEMCODE"], row => row.Int("RESELL_PRICE"));

    static bool IsPermanent(Goods goods) => goods.Days >= ItemRules.Permanent;

    int ResaleOf(Goods goods) => goods.Kind == GoodsKind.Item ? resalePrices.GetValueOrDefault(goods.Code) : 0;

    /// <summary>The coins for dismantling. That is also possible with a rented item, once it has expired.</summary>
    int CoinsOf(Goods goods, GoodsKind coin = GoodsKind.SpCapsuleCoins) => goods.Kind switch
    {
        GoodsKind.Item when ItemRules.IsWeapon(goods.Code) =>
            coin == GoodsKind.SpCapsuleCoins ? ItemRules.CoinsForWeapon(ResaleOf(goods), IsPermanent(goods)) : 0,
        GoodsKind.Item => coin == GoodsKind.SupplyCoins ? ItemRules.CoinsForCostume : 0,
        _ => 0,
    };

    /// <summary>The SP that players can buy for one cash, at the best rate.</summary>
    double SpForCash => offers.All.Where(o => o.Kind == OfferKind.Sp)
        .Max(o => (double)o.Goods[0].Count / o.Price.Count);

    double PriceInSp(Offer offer) => offer.Price.Count * (offer.Price.Kind == GoodsKind.Cash ? SpForCash : 1);

    [Fact]
    public void Nothing_sells_for_more_than_it_costs()
    {
        foreach (var offer in offers.All.Where(o => o.IsForSale))
        {
            // Only permanent weapons can be sold.
            var resale = offer.Goods.Where(IsPermanent).Sum(ResaleOf);
            Assert.True(resale < PriceInSp(offer), $"offer {offer.Id} costs {PriceInSp(offer)} SP and sells for {resale}");
        }
    }

    /// <summary>Dismantling something cheap is no replacement for buying coins.</summary>
    [Theory]
    [InlineData(GoodsKind.SpCapsuleCoins)]
    [InlineData(GoodsKind.SupplyCoins)]
    public void Dismantled_items_give_few_coins_for_their_price(GoodsKind coin)
    {
        const double minShareOfPrice = 0.3;
        var shopPrice = offers.All.Where(o => o.Goods[0].Kind == coin).Min(o => PriceInSp(o) / o.Goods[0].Count);
        foreach (var offer in offers.All.Where(o => o.IsForSale))
        {
            var coins = offer.Goods.Sum(g => CoinsOf(g, coin));
            Assert.True(PriceInSp(offer) >= coins * shopPrice * minShareOfPrice,
                $"offer {offer.Id} costs {PriceInSp(offer)} SP and gives {coins} coins");
        }
    }

    /// <summary>
    /// A draw from a capsule machine pays back less than its coins cost, even for players who get them in the cheapest
    /// way, and sell or dismantle each prize.
    /// </summary>
    [Fact]
    public void Capsule_coins_cannot_be_turned_into_money()
    {
        var coinPrice = offers.All
            .Where(o => o.IsForSale && o.Goods.Sum(g => CoinsOf(g)) > 0)
            .Min(o => PriceInSp(o) / o.Goods.Sum(g => CoinsOf(g)));
        foreach (var machine in CapsuleMachine.ReadAll())
        {
            foreach (var isShake in (bool[])[false, true])
            {
                int OddsOf(Capsule prize) => isShake ? prize.ShakeOdds : prize.DrawOdds;
                var value = machine.Prizes.Sum(prize => OddsOf(prize)
                    * Math.Max(prize.IsPermanent ? ResaleOf(prize.Goods) : 0, CoinsOf(prize.Goods) * coinPrice));
                value /= machine.Prizes.Sum(OddsOf);
                Assert.True(value < machine.PriceOf(isShake).Count * coinPrice, $"machine {machine.Number} pays {value} SP");
            }
        }
    }
}
