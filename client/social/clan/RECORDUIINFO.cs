using System.Globalization;

namespace Ironveil.Client;

/// <summary>The results of all matches of the clan, and its best players.</summary>
public sealed class RECORDUIINFO : Component
{
    public Text recordRanking = null!;
    public Text recordTotalGames = null!;
    public Text recordWinCnt = null!;
    public Text recordLoseCnt = null!;

    /// <summary>Kills per death.</summary>
    public Text recordKD = null!;

    /// <summary>The rate of assists.</summary>
    public Text recordAR = null!;

    public Text recordRifleKiller = null!;
    public Text recordRifleKillCnt = null!;
    public Text recordSniperKiller = null!;
    public Text recordSniperKillCnt = null!;
    public Text recordGrenadeKiller = null!;
    public Text recordGrenadeKillCnt = null!;
    public Text recordAssistPlayer = null!;
    public Text recordAssistPlayCnt = null!;

    public void Show(ClanFightRecord record)
    {
        recordRanking.Value = ClanTexts.Rank(record.total_rank);
        recordTotalGames.Value = ClanTexts.Games(record.total_all_count);
        recordWinCnt.Value = ClanTexts.Wins(record.total_win_count);
        recordLoseCnt.Value = ClanTexts.Losses(record.total_lose_count);
        recordKD.Value = record.total_fkd.ToString(CultureInfo.InvariantCulture);
        recordAR.Value = record.total_far.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="best">The best with rifle, sniper rifle and grenades, and the one with most assists.</param>
    public void ShowBest(IReadOnlyList<(string Nickname, string Count)> best)
    {
        (Text Name, Text Count)[] rows =
        [
            (recordRifleKiller, recordRifleKillCnt), (recordSniperKiller, recordSniperKillCnt),
            (recordGrenadeKiller, recordGrenadeKillCnt), (recordAssistPlayer, recordAssistPlayCnt),
        ];
        foreach (var (row, player) in rows.Zip(best))
        {
            row.Name.Value = PlayerText.OneLine(player.Nickname);
            // The number of assists has the same unit.
            row.Count.Value = player.Count + " KILL";
        }
    }
}
