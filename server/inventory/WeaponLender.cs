using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Lends a primary weapon to players who have no working one and can neither repair nor buy one, since nobody can
/// play without it. Lent weapons can't be sold or dismantled.
/// </summary>
public sealed class WeaponLender
{
    const int Days = 7;
    const int LentText = 5360;

    readonly LocalServer server;

    /// <summary>The price of the cheapest primary weapon that everybody can buy for SP.</summary>
    readonly int cheapest;
    readonly string lent = StartingKit.Read().Loadouts[0][LoadoutRules.Primary];

    public WeaponLender(LocalServer server)
    {
        this.server = server;
        var forEverybody = Table.Read("Weapon")
            .Where(r => r.Int("SLOT") == 0 && r.Int("RANK") == 0)
            .Select(r => r["ITEMCODE"])
            .ToHashSet();
        cheapest = Table.Read("WeaponShopList")
            .Where(r => r["EXPOSURE"] != "0" && r["PRICE_TYPE"] == "S" && forEverybody.Contains(r["ITEMCODE"]))
            .Min(r => r.Int("PRICE"));
        server.SigningIn += Welcome;
        server.Transactions.Paid += LendIfNeeded;
    }

    /// <summary>Loadouts can still be corrected before they are sent to the client.</summary>
    void Welcome(Account account)
    {
        var ownsExtra = account.FindConsumable((int)LoadoutRules.ExtraItem) is not null;
        if (!ownsExtra && account.Loadouts.Count > LoadoutRules.DefaultCount)
            account.Loadouts.RemoveRange(LoadoutRules.DefaultCount, account.Loadouts.Count - LoadoutRules.DefaultCount);

        if (Lend(account) is { } weapon && account.Loadouts is [var first, ..]
            && !account.Loadouts.Exists(l => l.Slots[LoadoutRules.Primary] == weapon.Serial))
            first.Slots[LoadoutRules.Primary] = weapon.Serial;
    }

    public void LendIfNeeded(Account account)
    {
        if (Lend(account) is not null)
            server.FindPlayer(account)?.NotifyInLobby(KX_ENTIREMSG_NOTICE, p => p.Write($"$${LentText}"));
    }

    Item? Lend(Account account)
    {
        var primaries = account.Items.Where(i => server.Catalogue.Find(i)?.LoadoutSlot == LoadoutRules.Primary);
        if (account.Sp >= cheapest
            || primaries.Any(i => i.Condition > 0 || account.Sp >= ItemRules.RepairSp(i.Condition)))
            return null;

        return server.Transactions.Give(account, Goods.Item(lent, Days)).Items.FirstOrDefault();
    }
}
