using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Uses upgrade kits on weapons, with the odds of content/Server/EnchantOdds.csv.</summary>
public sealed class EnchantArea
{
    enum Result
    {
        IsBroken = -4,
        IsTimed = -3,
        NoKit = -2,
        NotOwned = -1,
        Stays = 0,
        Rises = 1,
        NotEnchantable = 2,
        WrongKit = 3,
        Falls = 4,
        IsAtTop = 5,
    }

    readonly LocalServer server;

    /// <summary>Percentages by the weapon's current level. The highest level has no entry.</summary>
    readonly Dictionary<int, (int Rises, int Falls)> odds = Table.Read("Server/EnchantOdds")
        .ToDictionary(r => r.Int("LEVEL"), r => (r.Int("RISES"), r.Int("FALLS")));

    public EnchantArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_ENCHANT_REQ, Enchant);
    }

    /// <summary>
    /// Request: int32 item, uint16 kit, uint8. Answer: int32 result, uint8 new level, uint8, int32 item, int32.
    /// </summary>
    void Enchant(Player player, Packet packet)
    {
        packet.Read(out int serial);
        packet.Read(out ushort kit);
        var item = player.Account.FindItem(serial);
        var result = Refusal(item, kit)
            ?? (server.Transactions.Pay(player.Account, Goods.Consumable(kit)).IsDone ? Try(item!) : Result.NoKit);
        player.Send(KX_ENCHANT_ACK, p =>
        {
            p.Write((int)result);
            p.Write((byte)(item?.Grade ?? 0));
            p.Write((byte)0);
            p.WriteInts(serial, 0);
        });
    }

    Result? Refusal(Item? item, uint kit)
    {
        if (item is null)
            return Result.NotOwned;

        var fitting = ItemRules.KitFor(server.Catalogue.Find(item)?.Class ?? weaponType.None);
        return fitting == 0 ? Result.NotEnchantable
            : fitting != kit ? Result.WrongKit
            : !item.IsForEver ? Result.IsTimed
            : !odds.ContainsKey(item.Grade) ? Result.IsAtTop
            : item.Condition <= 0 ? Result.IsBroken
            : null;
    }

    Result Try(Item item)
    {
        var (rises, falls) = odds[item.Grade];
        var drawn = server.Chance.Next(100);
        if (drawn >= rises + falls)
            return Result.Stays;

        item.Grade += drawn < rises ? 1 : -1;
        return drawn < rises ? Result.Rises : Result.Falls;
    }
}
