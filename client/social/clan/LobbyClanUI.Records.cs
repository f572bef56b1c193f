using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// The results of the clan's matches, and the clan ranking.
public sealed partial class LobbyClanUI
{
    public RECORDUIINFO recordInfo = null!;
    public RANKINGUIINFO rankingInfo = null!;
    public Transform rankingContent = null!;

    [NotStored] public readonly PagedList<ClanRankingItem> rankingItemList;

    public void Clan_FightRecord_Req() => GameNet.TCP?.SendEmpty(KX_CLAN_FIGHT_RECORD_REQ);

    public void Clan_FightRecord_Ack(ClanFightRecord record) => recordInfo.Show(record);

    public void Clan_Top_Record_User_Notice(List<(string Nickname, uint Count)> best) =>
        recordInfo.ShowBest([.. best.Select(player => (player.Nickname, Numbers.Whole(player.Count)))]);

    /// <summary>Called when the clan has not played a match yet.</summary>
    public void Clan_Empty_Record()
    {
        const int categories = 4; // rifles, sniper rifles, grenades, assists
        recordInfo.ShowBest([.. Enumerable.Repeat(("-", "-"), categories)]);
    }

    static void Clan_ClanRanking_List_Req(ushort page)
    {
        Screens.Wait();
        GameNet.TCP?.Send(KX_CLAN_RANK_REQ, p =>
        {
            // The local server ignores the unused fields. Other servers may expect exactly these values.
            p.Write(false); // unused
            p.Write((ushort)0); // unused
            p.Write((ushort)0); // unused
            p.Write(page);
            p.Write(""); // unused
        });
    }

    void CreateRankingItem()
    {
        // The first one is the player's own clan, even if it has no rank yet. Each clan is in the list only once,
        // because PagedList drops repeated names.
        var clans = rankingItemList.Items;
        if (clans.Count > 0)
            rankingInfo.Show(clans[0]);

        const int noRank = 0;
        var ranked = clans.Where(clan => clan.clanRank != noRank).OrderBy(clan => clan.clanRank);
        Rows.Show(rankingContent, itemObj, ranked, (row, clan) => row.ClanRankingInit(clan));
        Screens.StopWaiting();
    }
}
