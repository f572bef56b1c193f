/*
 * Handles a player's request to use an upgrade kit on an owned weapon. Each request first passes
 * CheckItem, which only looks for a reason to refuse, and then UseKit, which takes the kit and
 * rolls for the new grade. Both yield a Result, sent to the client as its number. The odds table
 * supplies the chances and also decides which grades can still be enchanted.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Uses upgrade kits on weapons, with the odds of content/Server/EnchantOdds.csv.</summary>
public sealed class EnchantArea
{
    enum Result
    {
        Broken = -4,
        NotPermanent = -3,
        NoKit = -2,
        NotOwned = -1,
        Unchanged = 0,
        Upgraded = 1,
        NotEnchantable = 2,
        WrongKit = 3,
        Downgraded = 4,
        HighestLevel = 5,
    }

    readonly LocalServer server;

    /// <summary>Percentages by the weapon's current level. The highest level has no entry.</summary>
    readonly Dictionary<int, (int Upgrade, int Downgrade)> odds = Table.Read("Server/EnchantOdds")
        .ToDictionary(r => r.Int("LEVEL"), r => (r.Int("RISES"), r.Int("FALLS")));

    public EnchantArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_ENCHANT_REQ, Enchant);
    }

    /// <summary>
    /// Request: int32 item, uint16 kit, uint8 unused. Answer: int32 result, uint8 new level, uint8 unused, int32 item,
    /// int32 unused.
    /// </summary>
    void Enchant(Player player, Packet packet)
    {
        packet.Read(out int serial);
        packet.Read(out ushort kit);
        var item = player.Account.FindItem(serial);
        // Null from CheckItem means no objection, so UseKit runs only then and item can't be null
        // there.
        var result = CheckItem(item, kit) ?? UseKit(player.Account, item!, kit);
        player.Send(KX_ENCHANT_ACK, p =>
        {
            p.Write((int)result);
            p.Write((byte)(item?.Grade ?? 0));
            p.Write((byte)0); // unused
            p.Write(serial);
            p.Write(0); // unused
        });
    }

    Result? CheckItem(Item? item, uint kit)
    {
        if (item is null)
            return Result.NotOwned;

        var requiredKit = ItemRules.KitFor(server.Catalogue.Find(item)?.Class ?? weaponType.None);
        if (requiredKit == 0)
            return Result.NotEnchantable;

        if (requiredKit != kit)
            return Result.WrongKit;

        if (!item.IsPermanent)
            return Result.NotPermanent;

        // UseKit indexes odds by this grade without checking, so it relies on this test.
        if (!odds.ContainsKey(item.Grade))
            return Result.HighestLevel;

        return item.Condition <= 0 ? Result.Broken : null;
    }

    Result UseKit(Account account, Item item, int kit)
    {
        // Paid before the roll, so the kit is spent even if the grade stays unchanged or falls.
        if (!server.Transactions.Pay(account, Goods.Consumable(kit)).IsDone)
            return Result.NoKit;

        var (upgradeChance, downgradeChance) = odds[item.Grade];
        // One roll from 0 to 99 decides everything. With chances 30 and 20, 0-29 upgrades, 30-49
        // downgrades and 50-99 changes nothing.
        var roll = server.Random.Next(100);
        if (roll >= upgradeChance + downgradeChance)
            return Result.Unchanged;

        var isUpgrade = roll < upgradeChance;
        item.Grade += isUpgrade ? 1 : -1;
        return isUpgrade ? Result.Upgraded : Result.Downgraded;
    }
}
