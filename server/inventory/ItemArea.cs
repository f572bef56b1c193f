using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Handles repairing, selling and dismantling a player's items.</summary>
public sealed class ItemArea
{
    const int Done = 1;

    readonly LocalServer server;
    readonly Dictionary<string, int> resalePrices = Table.Read("WeaponShopList")
        .DistinctBy(r => r["ITEMCODE"])
        .ToDictionary(r => r["ITEMCODE"], r => r.Int("RESELL_PRICE"));
    readonly Dictionary<int, int> gradeBonuses = Table.Read("EnchantInfomation")
        .ToDictionary(r => r.Int("ENCHANT_LEVEL"), r => r.Int("ADD_RESELLPRICE"));

    public ItemArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_REPAIRITEM_REQ, (player, packet) => Repair(player, packet, isRepairAll: false));
        lobby.On(KX_PLATFORM_TOTAL_REPAIR_REQ, (player, packet) => Repair(player, packet, isRepairAll: true));
        lobby.On(KX_SELLITEM_REQ, Sell);
        lobby.On(KX_PLATFORM_DECOMPOSITION_REQ, Dismantle);
    }

    /// <summary>
    /// Request: int32 item. Answer: int8 result, int32 item. To repair all weapons, the client sends one request for
    /// each of them.
    /// </summary>
    void Repair(Player player, Packet packet, bool isRepairAll)
    {
        const sbyte notOwned = -3, notWorn = -4, cantPay = -5, notAWeapon = -9;

        packet.Read(out int serial);
        void Answer(int result) => player.Send(KX_REPAIRITEM_ACK, p =>
        {
            p.Write((sbyte)result);
            // A wrong request can contain a negative number. The client would take it for the reason of a refusal,
            // which some other servers send in this field.
            p.Write(Math.Max(0, serial));
        });

        var account = player.Account;
        var item = account.FindItem(serial);
        if (item is null || server.Catalogue.Find(item) is null)
        {
            Answer(item is null ? notOwned : notAWeapon);
            return;
        }

        if (item.Condition >= ItemRules.FullDurability)
        {
            Answer(notWorn);
            return;
        }

        var coupon = (int)ItemRules.RepairCoupon;
        var takesCoupon = ItemRules.TakesCoupon(item.Condition, isRepairAll)
            && account.FindConsumable(coupon) is not null;
        var money = isRepairAll
            ? Goods.Cash(CashShareOf(account, item))
            : Goods.Sp(ItemRules.RepairSp(item.Condition));
        var price = takesCoupon ? Goods.Consumable(coupon) : money;
        server.Transactions.Deal(account, [price], [], receipt =>
        {
            if (receipt.IsDone)
                item.Condition = ItemRules.FullDurability;

            Answer(receipt.IsDone ? Done : cantPay);
        });

        if (takesCoupon)
            server.Transactions.SendStack(player, coupon);
    }

    /// <summary>The price of one weapon when all are repaired together.</summary>
    int CashShareOf(Account account, Item item)
    {
        var allWear = account.Items
            .Where(i => server.Catalogue.Find(i) is not null)
            .Sum(i => ItemRules.FullDurability - i.Condition);
        return ItemRules.RepairCashShare(allWear, ItemRules.FullDurability - item.Condition);
    }

    /// <summary>
    /// Request: int32 item. Answer: int8 result. A sold item is also removed from the loadouts; the client saves
    /// those later.
    /// </summary>
    void Sell(Player player, Packet packet)
    {
        const sbyte notOwned = -1, notSellable = -2, balanceFull = -3;

        packet.Read(out int serial);
        void Answer(int result) => player.Send(KX_SELLITEM_ACK, p => p.Write((sbyte)result));

        var item = player.Account.FindItem(serial);
        if (item is not { IsPermanent: true } || resalePrices.GetValueOrDefault(item.Code) <= 0)
        {
            Answer(item is null ? notOwned : notSellable);
            return;
        }

        var proceeds = Goods.Sp(ItemRules.Resale(resalePrices[item.Code], gradeBonuses.GetValueOrDefault(item.Grade)));
        server.Transactions.Deal(player.Account, [Goods.OwnedItem(item)], [proceeds],
            receipt => Answer(receipt.IsDone ? Done : balanceFull));
    }

    /// <summary>Request: int32 item. Answer: int32 item, int32 result, int32 coins.</summary>
    void Dismantle(Player player, Packet packet)
    {
        const int notOwned = -1, notPermanent = -2, tooManyCoins = -3;

        packet.Read(out int serial);
        void Answer(int result, int count = 0) =>
            player.Send(KX_PLATFORM_DECOMPOSITION_ACK, p => p.WriteInts(serial, result, count));

        var item = player.Account.FindItem(serial);
        // Expired items can be dismantled too.
        var isRented = item is { IsPermanent: false } && !item.HasExpired(server.Loop.Now);
        if (item is null || isRented)
        {
            Answer(item is null ? notOwned : notPermanent);
            return;
        }

        var coins = server.Catalogue.Find(item) is null
            ? new Goods(GoodsKind.SupplyCoins, ItemRules.CoinsForCostume)
            : new Goods(GoodsKind.SpCapsuleCoins,
                ItemRules.CoinsForWeapon(resalePrices.GetValueOrDefault(item.Code), item.IsPermanent));
        server.Transactions.Deal(player.Account, [Goods.OwnedItem(item)], [coins],
            receipt => Answer(receipt.IsDone ? Done : tooManyCoins, receipt.IsDone ? coins.Count : 0));
    }
}
