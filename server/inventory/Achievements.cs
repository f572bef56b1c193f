/*
 * Adds what a player did in a match to the running totals in the account's Feats, and gives the
 * emblems and titles whose goals are then reached. The goals are read from two tables once, on
 * construction. After that MatchEnded drives everything: Count asks ProgressIn for the gain of
 * each feat, and passes due decorations to Transactions, which also tells the player.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What is counted for emblems and titles.</summary>
public enum Feat
{
    Matches,
    NightMatches,
    Wins,
    WinsAlive,
    FirstPlaces,
    RoundsWon,
    Missions,
    Kills,
    HeadKills,
    Assists,
    Deaths,
}

/// <summary>
/// Gives emblems and titles when a player reaches their GOAL in a match. Those without a FEAT are given elsewhere.
/// </summary>
public sealed class Achievements
{
    /// <summary>Hours in the local time of this machine.</summary>
    const int NightBegins = 22, NightEnds = 5;

    readonly LocalServer server;
    readonly (Feat Feat, int Goal, Goods Decoration)[] goals =
        [.. Read("EmblemList", GoodsKind.Emblem), .. Read("TitleList", GoodsKind.Title)];

    public Achievements(LocalServer server)
    {
        this.server = server;
        server.MatchEnded += Count;
    }

    static IEnumerable<(Feat, int, Goods)> Read(string table, GoodsKind kind) =>
        Table.Read(table)
            .Where(r => r["FEAT"] != "")
            .Select(r => (r.Enum<Feat>("FEAT"), r.Int("GOAL"), new Goods(kind, Id: r.Int("ID"))));

    void Count(Player player, MatchResult result)
    {
        if (result.Match.Mode.IsPractice())
            return;

        var account = player.Account;
        // Stores an entry for every feat, even when the gain is 0, so the lookup by feat in the
        // next loop can't miss a key.
        foreach (var feat in Enum.GetValues<Feat>())
            account.Feats[feat] = account.Feats.GetValueOrDefault(feat) + ProgressIn(result, feat);

        foreach (var (feat, goal, decoration) in goals)
        {
            // A decoration owned only for some days is given again, now with the default permanent
            // term. Once it is permanent, this check stops a repeat after each match, since a
            // total that jumps from 49 to 52 passes a goal of 50 and stays above it.
            var isOwned = account.Decorations(decoration.Kind).Exists(d => d.Id == decoration.Id && d.IsPermanent);
            if (account.Feats[feat] >= goal && !isOwned)
                server.Transactions.Give(account, decoration);
        }
    }

    int ProgressIn(MatchResult result, Feat feat)
    {
        var fighter = result.Fighter;
        var hasWon = result.Outcome == eResultType.Win;
        // A feat whose condition fails falls through to 0. Night spans midnight, hence "or": hours
        // 22, 23 and 0 to 4 count, 5 doesn't.
        return feat switch
        {
            Feat.Matches => 1,
            Feat.NightMatches when server.Loop.Now.ToLocalTime().Hour is >= NightBegins or < NightEnds => 1,
            Feat.Wins when hasWon => 1,
            Feat.WinsAlive when hasWon && fighter.Deaths == 0 && fighter.Kills > 0 => 1,
            Feat.FirstPlaces when result.Rank == 1 && fighter.Kills > 0 => 1,
            Feat.RoundsWon => fighter.RoundsWon,
            Feat.Missions => fighter.Missions,
            Feat.Kills => fighter.Kills,
            Feat.HeadKills => fighter.HeadKills,
            Feat.Assists => fighter.Assists,
            Feat.Deaths => fighter.Deaths,
            _ => 0,
        };
    }
}
