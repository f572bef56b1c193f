using System.Runtime.CompilerServices;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Everything that the players of all game servers share: friendships, clans, statistics, and the bots'
/// part in them.
/// </summary>
public sealed class Community
{
    /// <summary>
    /// Clan matches that were already counted for their clans. Used as a set that doesn't keep old matches in memory.
    /// </summary>
    readonly ConditionalWeakTable<Match, Match> countedClanMatches = [];

    public Community(LocalServer server)
    {
        Friendships = new Friendships(server);
        Clans = new Clans(server);
        Inquiries = new Inquiries(server);
        SocialBots = new SocialBots(server, Friendships, Clans);
        server.MatchEnded += Record;
    }

    public Friendships Friendships { get; }

    public Clans Clans { get; }

    public Inquiries Inquiries { get; }

    public SocialBots SocialBots { get; }

    /// <summary>
    /// Called when a player reports the end of a match. Bots don't report, so the first report also records their
    /// results.
    /// </summary>
    void Record(Player player, MatchResult result)
    {
        AddToCareer(result);
        var match = result.Match;
        var results = match.Players.Select(f => f.Result).OfType<MatchResult>().ToList();
        foreach (var unpaid in results.Where(r => r is { Fighter.Player.IsBot: true, Paid: null }))
        {
            unpaid.Paid = unpaid.Earned;
            RewardArea.Record(unpaid.Fighter.Player.Account, unpaid, unpaid.Earned.Points);
            AddToCareer(unpaid);
        }

        if (match.Mode == EGameModeType.MODETYPE_CLAN && countedClanMatches.TryAdd(match, match))
            Clans.Record(results);
    }

    static void AddToCareer(MatchResult result)
    {
        var account = result.Fighter.Player.Account;
        account.Career.Add(result);
        if (result.Match.Mode == EGameModeType.MODETYPE_CLAN)
            account.ClanCareer.Add(result);
    }
}
