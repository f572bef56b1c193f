namespace Ironveil.Client;

/// <summary>The row above the clan ranking. Servers send the player's own clan for it.</summary>
public sealed class RANKINGUIINFO : Component
{
    public Text rankingRanking = null!;
    public Text rankingClanName = null!;
    public Text rankingMemberCnt = null!;
    public Text rankingPoint = null!;
    public Text rankingRecord = null!;

    public void Show(ClanRankingItem clan)
    {
        rankingRanking.Value = ClanTexts.Rank(clan.clanRank);
        rankingClanName.Value = PlayerText.OneLine(clan.clanName);
        rankingMemberCnt.Value = Numbers.Whole(clan.clanMemberCnt);
        rankingPoint.Value = Numbers.Whole(clan.clanPoint);
        rankingRecord.Value = ClanTexts.Record(clan.clanWin, clan.clanLose);
    }
}
