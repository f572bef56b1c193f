using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Removes what has expired when a player signs in. Other weapons take the place of expired ones, and a message in the
/// lobby lists what is gone.
/// </summary>
public sealed class Rentals
{
    /// <summary>The client replaces "$$", this number, "$$" and the names by that text.</summary>
    const int ExpiredTextId = 5361;

    readonly LocalServer server;

    /// <summary>The names of items by their ITEMCODE, and those of consumables by their CID.</summary>
    readonly Dictionary<string, string> names = Table.Read("Weapon")
        .Concat(Table.Read("Equipitems"))
        .Select(row => (row["ITEMCODE"], row["NAME"]))
        .Concat(Table.Read("ItemShopList").DistinctBy(row => row["CID"]).Select(row => (row["CID"], row["NAME"])))
        .ToDictionary();

    /// <summary>The codes of what has expired, for players who haven't been told yet.</summary>
    readonly Dictionary<Account, string[]> news = [];

    public Rentals(LocalServer server)
    {
        this.server = server;
        server.PlayerEntered += Tell;
    }

    DateTimeOffset Now => server.Loop.Now;

    public void RemoveExpired(Account account)
    {
        // First, because the weapons of the extra loadouts can replace others.
        RemoveExtraLoadouts(account);
        ReplaceExpiredWeapons(account);
        ArmFirstLoadout(account);
        string[] expired =
        [
            .. account.Items.Where(i => i.HasExpired(Now)).Select(i => i.Code),
            .. account.Consumables.Where(c => c.HasExpired(Now)).Select(c => $"{c.Code}"),
        ];
        if (expired.Length > 0)
            news[account] = expired;

        account.RemoveExpired(Now);
    }

    void RemoveExtraLoadouts(Account account)
    {
        var ownsExtra = account.FindConsumable((int)LoadoutRules.ExtraItem)?.HasExpired(Now) == false;
        if (!ownsExtra && account.Loadouts.Count > LoadoutRules.DefaultCount)
            account.Loadouts.RemoveRange(LoadoutRules.DefaultCount, account.Loadouts.Count - LoadoutRules.DefaultCount);
    }

    void ReplaceExpiredWeapons(Account account)
    {
        // The first loadout comes first, because it is selected after the sign-in.
        foreach (var loadout in account.Loadouts)
        {
            foreach (var slot in LoadoutRules.Slots)
            {
                if (account.FindItem(loadout.Slots[slot]) is { } weapon && weapon.HasExpired(Now))
                    account.Replace(weapon, FindSpare(account, slot, server.Catalogue.Find(weapon)?.Group));
            }
        }
    }

    /// <summary>
    /// No match starts without a working primary weapon in the selected loadout. Earlier versions left the slot empty
    /// when a rented weapon expired.
    /// </summary>
    void ArmFirstLoadout(Account account)
    {
        if (account.Loadouts is not [{ Slots: var slots }, ..])
            return;

        var weapon = account.FindItem(slots[LoadoutRules.Primary]);
        if (weapon is { Condition: > 0 })
            return;

        var group = weapon is null ? null : server.Catalogue.Find(weapon)?.Group;
        if (FindSpare(account, LoadoutRules.Primary, group) is { } spare)
            slots[LoadoutRules.Primary] = spare.Serial;
        else if (weapon is null)
            TakeFromAnotherLoadout(account);
    }

    /// <summary>
    /// Moves a primary weapon into the first loadout. Without this, a player whose working ones are all in other
    /// loadouts couldn't start a match after the sign-in.
    /// </summary>
    static void TakeFromAnotherLoadout(Account account)
    {
        const int primary = LoadoutRules.Primary;
        var other = account.Loadouts.FindLast(l => account.FindItem(l.Slots[primary]) is { Condition: > 0 });
        if (other is null)
            return;

        account.Loadouts[0].Slots[primary] = other.Slots[primary];
        other.Slots[primary] = 0;
    }

    /// <summary>
    /// The best weapon for the slot that works and is in no loadout: if possible of that GROUP and permanent, then the
    /// one with the highest grade, then the newest.
    /// </summary>
    Item? FindSpare(Account account, int slot, int? group) => account.Items
        .Where(i => i.Condition > 0 && !i.HasExpired(Now)
            && server.Catalogue.Find(i)?.LoadoutSlot == slot
            && !account.Loadouts.Exists(l => l.Slots.Contains(i.Serial)))
        .MaxBy(i => (server.Catalogue.Find(i)!.Group == group, i.IsPermanent, i.Grade, i.Serial));

    void Tell(Player player)
    {
        if (!news.Remove(player.Account, out var expired))
            return;

        // The player may still own another one, or may have been lent it again.
        var gone = expired
            .Where(code => !player.Account.Items.Exists(item => item.Code == code))
            .Select(code => names.GetValueOrDefault(code, code))
            .ToArray();
        if (gone.Length > 0)
            player.NotifyInLobby(KX_ENTIREMSG_NOTICE, p => p.Write($"$${ExpiredTextId}$${string.Join(", ", gone)}"));
    }
}
