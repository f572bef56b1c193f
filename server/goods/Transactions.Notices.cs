using Ironveil.Client;

namespace Ironveil.Server;

// Messages about changed goods. Only the lobby reads them, so they wait until the player is there.
public sealed partial class Transactions
{
    /// <summary>The kinds of a reward message.</summary>
    const byte ConsumableReward = 0, WeaponReward = 1, ClothesReward = 2;

    /// <summary>Sends the player's balance for each kind among the goods.</summary>
    public static void SendBalances(Player player, params Goods[] goods)
    {
        var account = player.Account;
        bool Has(params GoodsKind[] kinds) => goods.Any(g => kinds.Contains(g.Kind));
        if (Has(GoodsKind.Sp))
            player.NotifyInLobby(KX_GETSALARY_NOTICE, p => p.Write(account.Sp));

        if (Has(GoodsKind.Cash))
            player.NotifyInLobby(KX_CHECKBALANCE_ACK, p => p.Write(account.Cash));

        if (Has(GoodsKind.SpCapsuleCoins, GoodsKind.CashCapsuleCoins))
            player.NotifyInLobby(KX_CAPSULE_COINCOUNT_NOTICE,
                p => p.WriteInts(account.Sp, account[GoodsKind.SpCapsuleCoins], account[GoodsKind.CashCapsuleCoins]));

        if (Has(GoodsKind.SupplyKeys, GoodsKind.SupplyCoins))
            player.NotifyInLobby(KX_SUPPLY_COIN_KEY_COUNT_NOTICE,
                p => p.WriteInts(account[GoodsKind.SupplyKeys], account[GoodsKind.SupplyCoins]));
    }

    /// <summary>
    /// Tells the client how many pieces are left on a stack. No message reduces a stack, so the client deletes it first
    /// and then receives the rest.
    /// </summary>
    public void SendStack(Player player, int cid)
    {
        player.NotifyInLobby(KX_EXPIRATIONOFTERM_ITEMCODE_NOTICE, p =>
        {
            p.Write((ushort)1);
            p.Write(cid);
        });
        if (player.Account.FindConsumable(cid) is { } stack)
            SendConsumable(player, Goods.Consumable(cid, stack.Count));
    }

    void SendGoods(Player player, Goods[] goods, List<Item> items)
    {
        foreach (var item in items.Distinct())
            SendItem(player, item);

        foreach (var given in goods)
        {
            if (given.Kind == GoodsKind.Consumable)
                SendConsumable(player, given);
            else if (given.Kind is GoodsKind.Emblem or GoodsKind.Title)
                SendDecoration(player, given);
        }

        if (goods.Any(g => g.Kind == GoodsKind.Character))
            player.NotifyInLobby(KX_CHARACTERDATAINDB_NOTICE, p => PlayerData.WriteCharacters(p, player.Account));
    }

    /// <summary>int32 days, text code, int32 serial; for a weapon also uint8 value.</summary>
    void SendItem(Player player, Item item)
    {
        var isWeapon = server.Catalogue.Find(item) is not null;
        SendReward(player, isWeapon ? WeaponReward : ClothesReward, p =>
        {
            p.Write(item.DaysLeft(Now));
            p.Write(item.Code);
            p.Write(item.Serial);
            if (isWeapon)
                p.Write((byte)0); // itemvalue
        });
    }

    /// <summary>int32 days, uint32 CID. The client adds one piece per message if the consumable is permanent.</summary>
    void SendConsumable(Player player, Goods goods)
    {
        var owned = player.Account.FindConsumable(goods.Id)!;
        var pieces = goods.Count;
        // Counted pieces are permanent. For a consumable with days left, one message updates the days. A player who
        // already owns it permanently gets none, because it would add a piece.
        if (goods.Days < ItemRules.Permanent)
            pieces = owned.IsPermanent ? 0 : 1;

        for (; pieces > 0; pieces--)
            SendReward(player, ConsumableReward, p => p.WriteInts(owned.DaysLeft(Now), goods.Id));
    }

    /// <summary>uint8 unused, int32 id, int32 days.</summary>
    void SendDecoration(Player player, Goods goods)
    {
        var owned = player.Account.Decorations(goods.Kind).Find(d => d.Id == goods.Id)!;
        player.NotifyInLobby(goods.Kind == GoodsKind.Emblem ? KX_EMBLEM_ACQUIRE_NOTICE : KX_TITLE_ACQUIRE_NOTICE, p =>
        {
            p.Write((byte)0); // unused
            p.WriteInts(owned.Id, owned.DaysLeft(Now));
        });
    }

    /// <summary>uint16 unused, uint8 kind, and the fields of that kind.</summary>
    public static void SendReward(Player player, byte kind, Action<Packet> write) =>
        player.NotifyInLobby(KX_REWARDITEM_NOTICE, p =>
    {
        p.Write((ushort)0); // unused
        p.Write(kind);
        write(p);
    });
}
