using Ironveil.Client;

namespace Ironveil.Server;

// The results of clan matches.
public sealed partial class Clans
{
    /// <summary>Points for a match. Each kill by a member adds one more.</summary>
    public const int WinPoints = 30, OtherPoints = 10;

    /// <summary>Clans that have played, the best first. Of equal ones, the older comes first.</summary>
    public List<Clan> Ranking() =>
        [.. All.Where(c => c.Games > 0).OrderByDescending(c => c.Points).ThenBy(c => c.Number)];

    /// <summary>Starts at 1; 0 before the first match.</summary>
    public int RankOf(Clan clan) => Ranking().IndexOf(clan) + 1;

    /// <summary>A match counts once for each clan that took part, unless it had members on both sides.</summary>
    public void Record(List<MatchResult> results)
    {
        foreach (var played in results.GroupBy(r => Of(r.Fighter.Player.Account)))
        {
            if (played.Key is not { } clan || played.DistinctBy(r => r.Fighter.Team).Count() > 1)
                continue;

            var outcome = played.First().Outcome;
            clan.Games++;
            clan.Wins += outcome == eResultType.Win ? 1 : 0;
            clan.Losses += outcome == eResultType.Lose ? 1 : 0;
            clan.Points += (outcome == eResultType.Win ? WinPoints : OtherPoints) + played.Sum(r => r.Fighter.Kills);
            foreach (var result in played)
                Record(clan.Find(result.Fighter.Player.Account)!, result.Fighter);
        }
    }

    void Record(ClanMember member, Fighter fighter)
    {
        int KillsWith(params int[] groups) =>
            fighter.KillsWith
                .Where(entry => server.Catalogue.Weapons.Any(w => w.Name == entry.Key && groups.Contains(w.Group)))
                .Sum(entry => entry.Value);

        member.Kills += fighter.Kills;
        member.Deaths += fighter.Deaths;
        member.Assists += fighter.Assists;
        member.RifleKills += KillsWith(WeaponGroups.SubmachineGun, WeaponGroups.Rifle);
        member.SniperKills += KillsWith(WeaponGroups.SniperRifle);
        member.GrenadeKills += KillsWith(WeaponGroups.Grenade);
    }
}
