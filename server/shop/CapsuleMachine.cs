using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A prize of a machine.</summary>
/// <param name="DrawOdds">The number of capsules that contain it.</param>
/// <param name="ShakeOdds">The same after a shake.</param>
public sealed record Capsule(Goods Goods, int Cid, int DrawOdds, int ShakeOdds)
{
    public bool IsWeapon => Goods.Kind == GoodsKind.Item;

    public bool IsPermanent => Goods.Days >= ItemRules.Permanent;
}

/// <summary>
/// A machine of the table CapsuleShopList. It is refilled after each draw, so the odds displayed by the client are
/// always correct.
/// </summary>
public sealed record CapsuleMachine(int Number, Capsule[] Prizes)
{
    public bool TakesCash => CapsuleRules.TakesCash(Number);

    public int CapsuleCount => Prizes.Sum(prize => prize.DrawOdds);

    /// <summary>In the order of the table. The first row of each machine only contains its name.</summary>
    public static CapsuleMachine[] ReadAll() =>
    [
        .. Table.Read("CapsuleShopList").GroupBy(row => row.Int("MACHIN_NO"))
            .Select(rows => new CapsuleMachine(rows.Key, [.. rows.Skip(1).Select(ReadPrize)])),
    ];

    static Capsule ReadPrize(TableRow row)
    {
        var period = row.Int("PERIOD");
        var days = period > 0 ? period : ItemRules.Permanent;
        var goods = ItemRules.IsWeapon(row["ITEMCODE"])
            ? Goods.Item(row["ITEMCODE"], days)
            : Goods.Timed(row.Int("CID"), days);
        return new Capsule(goods, row.Int("CID"), row.Int("DRAW_ODDS"), row.Int("SHAKE_ODDS"));
    }

    public Goods PriceOf(bool isShake) =>
        new(TakesCash ? GoodsKind.CashCapsuleCoins : GoodsKind.SpCapsuleCoins,
            isShake ? CapsuleRules.ShakeCoins : CapsuleRules.DrawCoins);

    public Capsule Draw(Random random, bool isShake) =>
        random.Draw(Prizes, prize => isShake ? prize.ShakeOdds : prize.DrawOdds);
}
