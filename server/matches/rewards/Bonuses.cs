using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The bonuses, in percent, that a player's items add to the reward of a match.</summary>
public sealed class Bonuses(Catalogue catalogue)
{
    readonly Dictionary<int, (float Points, float Sp)> grades =
        Table.Read("EnchantInfomation").ToDictionary(r => r.Int("ENCHANT_LEVEL"), r => (r.Float("EXP"), r.Float("SP")));

    /// <summary>
    /// The highest bonus that a client can report. Like the client, it counts the enchanted weapons of all loadouts.
    /// </summary>
    public (float Points, float Sp) PercentagesOf(Account account)
    {
        var weapons = account.Loadouts
            .SelectMany(l => l.Slots)
            .Select(s => grades.GetValueOrDefault(account.FindItem(s)?.Grade ?? 0))
            .ToList();
        var hasDoubleSp = account.Has(Perk.DoubleSp);
        var pointPercent = MatchReward.PointPercent(account.Has(Perk.DoublePoints), hasDoubleSp);
        var points = catalogue.BonusOf(account).Points + weapons.Sum(w => w.Points) + pointPercent;
        var sp = weapons.Sum(w => w.Sp) + MatchReward.SpPercent(hasDoubleSp);
        return (points, sp);
    }
}
