using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Lends a primary weapon to players who have no working one and can't pay for a repair or a new one. Nobody can play
/// without a primary weapon. Lent weapons can't be sold or dismantled.
/// </summary>
public sealed class WeaponLender
{
    const int LendingDays = 7;

    /// <summary>The client replaces "$$" and a number by that text.</summary>
    const int LentTextId = 5360;

    readonly LocalServer server;

    /// <summary>The price of the cheapest primary weapon that everybody can buy for SP.</summary>
    readonly int cheapestPrice;
    readonly string lentWeapon = StartingKit.Read().Loadouts[0][LoadoutRules.Primary];

    public WeaponLender(LocalServer server)
    {
        this.server = server;
        var forEverybody = Table.Read("Weapon")
            .Where(r => r.Int("SLOT") == 0 && r.Int("RANK") == 0)
            .Select(r => r["ITEMCODE"])
            .ToHashSet();
        cheapestPrice = Table.Read("WeaponShopList")
            .Where(r => r["EXPOSURE"] != "0" && r["PRICE_TYPE"] == "S" && forEverybody.Contains(r["ITEMCODE"]))
            .Min(r => r.Int("PRICE"));
        server.SigningIn += PrepareLoadouts;
        server.Transactions.Paid += LendIfNeeded;
    }

    /// <summary>Puts a lent weapon into the first loadout before the loadouts are sent to the client.</summary>
    void PrepareLoadouts(Account account)
    {
        if (Lend(account) is not { } weapon || account.Loadouts.Count == 0)
            return;

        // If the player still has a lent weapon that is worn out, Give repairs it. It may already be in a loadout.
        if (!account.Loadouts.Exists(l => l.Slots[LoadoutRules.Primary] == weapon.Serial))
            account.Loadouts[0].Slots[LoadoutRules.Primary] = weapon.Serial;
    }

    /// <summary>Lends a weapon during the game, and tells the player.</summary>
    public void LendIfNeeded(Account account)
    {
        if (Lend(account) is not null)
            server.FindPlayer(account)?.NotifyInLobby(KX_ENTIREMSG_NOTICE, p => p.Write($"$${LentTextId}"));
    }

    /// <summary>Gives the player a weapon if they need one. Returns null if they don't.</summary>
    Item? Lend(Account account)
    {
        var canBuyOne = account.Sp >= cheapestPrice;
        if (canBuyOne)
            return null;

        var primaries = account.Items.Where(i => server.Catalogue.Find(i)?.LoadoutSlot == LoadoutRules.Primary);
        var hasUsableOne = primaries.Any(i => i.Condition > 0 || account.Sp >= ItemRules.RepairSp(i.Condition));
        if (hasUsableOne)
            return null;

        return server.Transactions.Give(account, Goods.Item(lentWeapon, LendingDays)).Items.FirstOrDefault();
    }
}
