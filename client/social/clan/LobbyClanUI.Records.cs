using System.Globalization;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// What the clan has done in its matches, and where that puts it among the others.
public sealed partial class LobbyClanUI
{
    public Text recordRanking = null!;
    public Text recordTotalGames = null!;
    public Text recordWinCnt = null!;
    public Text recordLoseCnt = null!;
    public Text recordKD = null!;
    public Text recordAR = null!;

    /// <summary>The best with the rifle, the sniper rifle and grenades, and at assisting.</summary>
    public Text[] recordKillers = [];
    public Text[] recordKillCnts = [];

    /// <summary>The row above the ranking; servers put the player's own clan there.</summary>
    public ClanRecruitOBJ rankingInfo = null!;
    public Transform rankingContent = null!;

    [NotStored] public readonly PagedList<ClanRankingItem> rankingItemList;

    public void Clan_FightRecord_Req() => GameNet.TCP?.SendEmpty(KX_CLAN_FIGHT_RECORD_REQ);

    public void Clan_FightRecord_Ack(ClanFightRecord record)
    {
        recordRanking.Value = ClanTexts.Place(record.total_rank);
        recordTotalGames.Value = ClanTexts.Games(record.total_all_count);
        recordWinCnt.Value = ClanTexts.Wins(record.total_win_count);
        recordLoseCnt.Value = ClanTexts.Losses(record.total_lose_count);
        recordKD.Value = record.total_fkd.ToString(CultureInfo.InvariantCulture);
        recordAR.Value = record.total_far.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="best">In the order of <see cref="recordKillers"/>; none before the clan's first match.</param>
    public void Clan_Top_Record_User_Notice(List<(string Nickname, uint Count)> best)
    {
        for (var i = 0; i < recordKillers.Length; i++)
        {
            recordKillers[i].Value = i < best.Count ? PlayerText.OneLine(best[i].Nickname) : "-";
            recordKillCnts[i].Value = (i < best.Count ? Figures.Whole(best[i].Count) : "-") + " KILL";
        }
    }

    static void Clan_ClanRanking_List_Req(ushort page)
    {
        Screens.Wait();
        GameNet.TCP?.Send(KX_CLAN_RANK_REQ, p =>
        {
            p.Write(false);
            p.Write((ushort)0);
            p.Write((ushort)0);
            p.Write(page);
            p.Write("");
        });
    }

    void CreateRankingItem()
    {
        var clans = rankingItemList.Items;
        if (clans.Count > 0)
            rankingInfo.ClanRankingInit(clans[0]);

        Rows.Show(rankingContent, itemObj, clans.Where(clan => clan.clanRank != 0).OrderBy(clan => clan.clanRank), (row, clan) => row.ClanRankingInit(clan));
        Screens.StopWaiting();
    }
}
