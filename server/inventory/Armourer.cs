using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Nobody can play without a primary weapon: who has none that works, and can neither repair nor buy one, is lent one.
/// What is only lent can't be sold or dismantled.
/// </summary>
public sealed class Armourer
{
    const int Days = 7;
    const int LentText = 5360;

    readonly LocalServer server;

    /// <summary>The price of the cheapest primary weapon that the shop has for SP and for everybody.</summary>
    readonly int cheapest;
    readonly string lent = StartingKit.Read().Loadouts[0][LoadoutRules.Primary];

    public Armourer(LocalServer server)
    {
        this.server = server;
        var forEverybody = Table.Read("Weapon").Where(r => r.Int("SLOT") == 0 && r.Int("RANK") == 0).Select(r => r["ITEMCODE"]).ToHashSet();
        cheapest = Table.Read("WeaponShopList")
            .Where(r => r["EXPOSURE"] != "0" && r["PRICE_TYPE"] == "S" && forEverybody.Contains(r["ITEMCODE"]))
            .Min(r => r.Int("PRICE"));
        server.SigningIn += Welcome;
        server.Till.Paid += LookAfter;
    }

    /// <summary>Before the client has its loadouts, they can still be put right.</summary>
    void Welcome(Account account)
    {
        if (account.FindConsumable((int)LoadoutRules.ExtraItem) is null && account.Loadouts.Count > LoadoutRules.Plain)
            account.Loadouts.RemoveRange(LoadoutRules.Plain, account.Loadouts.Count - LoadoutRules.Plain);

        if (Lend(account) is { } weapon && account.Loadouts is [var first, ..] && !account.Loadouts.Exists(l => l.Slots[LoadoutRules.Primary] == weapon.Serial))
            first.Slots[LoadoutRules.Primary] = weapon.Serial;
    }

    public void LookAfter(Account account)
    {
        if (Lend(account) is not null)
            server.FindPlayer(account)?.TellInLobby(KX_ENTIREMSG_NOTICE, p => p.Write($"$${LentText}"));
    }

    Item? Lend(Account account)
    {
        var primaries = account.Items.Where(i => server.Catalogue.Find(i)?.LoadoutSlot == LoadoutRules.Primary);
        if (account.Sp >= cheapest || primaries.Any(i => i.Condition > 0 || account.Sp >= ItemRules.RepairSp(i.Condition)))
            return null;

        return server.Till.Give(account, Goods.Item(lent, Days)).Items.FirstOrDefault();
    }
}
