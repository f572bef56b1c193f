/*
 * Invents a plausible past for bots, so that ranks, careers and clan records agree with each
 * other. CreateAccount calls the account overload of InventHistory for each new bot, which derives
 * points and then statistics from the rank. CreateBots then founds the clans and spreads the other
 * bots over them, and only afterwards derives the clan records from the members' careers. Both
 * overloads share InventStatistics.
 */
using Ironveil.Client;

namespace Ironveil.Server;

// Gives bots a history of matches, and most of them a clan.
public sealed partial class BotPool
{
    /// <summary>The fraction of bots with a clan.</summary>
    const double ClanShare = 0.65;

    /// <summary>The average experience of a match.</summary>
    const int PointsPerMatch = 190;

    /// <summary>The number of all matches for each clan match.</summary>
    const int MatchesPerClanMatch = 25;

    /// <summary>Creates the bots and their clans, once for each database.</summary>
    public void CreateBots()
    {
        // One stored bot is enough to skip all of this.
        if (server.Options.ComputerPlayers == 0 || server.Accounts.All.Any(a => a.IsBot))
            return;

        // The list runs CreateAccount just once per name, although the accounts are enumerated
        // again below. The names only set the count here, as CreateAccount picks its own.
        var accounts = Texts.Names.Select(_ => CreateAccount()).OrderByDescending(a => a.Rank).ToList();
        // Zip pairs the plans with the highest ranks, so the strongest bots become masters, and
        // Skip below passes over exactly these.
        var clans = Texts.Clans
            .Where(c => server.Community.Clans.Find(c.Name) is null)
            .Zip(accounts, CreateClan)
            .ToList();
        foreach (var account in accounts.Skip(clans.Count).Where(_ => server.Random.NextDouble() < ClanShare))
        {
            // If no clan admits the account, PickRandom gets an empty list and returns null, and
            // the bot stays without a clan.
            if (PickRandom(clans.FindAll(c => c.Admits(account))) is { } clan)
                server.Community.Clans.Admit(clan, account);
        }

        clans.ForEach(InventHistory);
    }

    Clan CreateClan(BotTexts.ClanPlan plan, Account master)
    {
        var clan = server.Community.Clans.Create(master, plan.Name,
            server.Loop.Now.AddDays(-server.Random.Next(60, 700)));
        clan.Limit = plan.Limit;
        clan.IsOpen = plan.IsOpen;
        clan.Notice = plan.Notice;
        clan.Call = plan.Call;
        return clan;
    }

    double RandomBetween(double minimum, double maximum) => minimum + (maximum - minimum) * server.Random.NextDouble();

    /// <summary>Adds as many matches as the player's rank requires.</summary>
    void InventHistory(Account account)
    {
        // Rank 0 starts at the points of one match; other ranks start just above the end of the
        // previous one.
        var minPoints = account.Rank == 0 ? PointsPerMatch : Ranks.Ends[account.Rank - 1] + 1;
        var points = (int)RandomBetween(minPoints, Ranks.Ends[account.Rank]);
        var career = InventStatistics(points / PointsPerMatch, account.Rank);
        career.Points = points;
        career.SurvivalPoints = (int)(points * RandomBetween(0, 0.3));
        account.Career = career;
        account.Character!.Exp = points;
    }

    Career InventStatistics(int matches, int rank)
    {
        int Share(int count, double minimum, double maximum) => (int)(count * RandomBetween(minimum, maximum));

        // Kills per death: 0.7 to 1.3 at rank 0, up to 0.6 more towards HighestRank. A skill of 1
        // wins 47% of matches.
        var skill = RandomBetween(0.7, 1.3) + 0.6 * rank / HighestRank;
        var career = new Career { Matches = matches, Deaths = Share(matches, 7, 9), Rounds = Share(matches, 2, 4) };
        career.Wins = (int)(matches * (0.25 + 0.22 * skill));
        career.Losses = matches - career.Wins;
        career.Kills = (int)(career.Deaths * skill);
        career.Assists = Share(career.Kills, 0.2, 0.4);
        career.HeadKills = Share(career.Kills, 0.1, 0.3);
        career.Hits = Share(career.Kills, 5, 7);
        career.GoodHits = Share(career.Hits, 0.4, 0.6);
        career.RoundsSurvived = Share(career.Rounds, 0.25, 0.45);
        career.Missions = Share(career.Rounds, 0.03, 0.1);
        return career;
    }

    void InventHistory(Clan clan)
    {
        foreach (var (index, member) in clan.Members.Index())
        {
            var account = server.Community.Clans.AccountOf(member)!;
            // Integer division: 60 matches give 2 clan matches, fewer than 25 give none and leave
            // all counts at zero.
            var career = InventStatistics(account.Career.Matches / MatchesPerClanMatch, account.Rank);
            account.ClanCareer = career;
            member.Kills = career.Kills;
            member.Deaths = career.Deaths;
            member.Assists = career.Assists;
            member.SniperKills = (int)(career.Kills * RandomBetween(0, 0.4));
            member.GrenadeKills = (int)(career.Kills * RandomBetween(0, 0.08));
            // The remainder, so that the three kinds add up to Kills.
            member.RifleKills = career.Kills - member.SniperKills - member.GrenadeKills;
            // The master is the first member. The next two may invite players.
            if (index is 1 or 2)
                member.Grade = GradeInClan.GRADE_STEP;

            // A clan has at least as many matches as any of its members.
            clan.Games = Math.Max(clan.Games, career.Matches);
        }

        clan.Wins = (int)(clan.Games * RandomBetween(0.4, 0.65));
        clan.Losses = clan.Games - clan.Wins;
        // Needs the kills of all members, so it has to follow the loop.
        clan.Points = clan.Wins * Clans.WinPoints + clan.Losses * Clans.OtherPoints + clan.Members.Sum(m => m.Kills);
    }
}
