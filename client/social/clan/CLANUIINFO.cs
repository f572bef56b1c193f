using System.Numerics;

namespace Ironveil.Client;

/// <summary>The mark, name and stats of the player's clan, shown beside all clan pages.</summary>
public sealed class CLANUIINFO : Component
{
    public Image clanMark = null!;
    public Text clanName = null!;
    public Text clanMaster = null!;
    public Text clanRanking = null!;
    public Text clanClanPoint = null!;
    public Text clanMemberCnt = null!;
    public Text clanTotalGames = null!;

    public Text clanWinCnt = null!;
    public Text clanLoseCnt = null!;

    /// <param name="sizes">The width of the mark, and the height of each row of stats.</param>
    public void Show(ClanData clan, Sprite? mark, (float Mark, float Row) sizes)
    {
        const float markPadding = 40;
        clanMark.Sprite = mark;
        clanName.Value = PlayerText.OneLine(clan.clan_name);
        clanMaster.Value = PlayerText.OneLine(clan.clan_master_name);
        clanRanking.Value = ClanTexts.Rank(clan.clan_rank);
        clanClanPoint.Value = Numbers.Whole(clan.clan_clanpoint) + " P";
        clanMemberCnt.Value = Numbers.Whole(clan.clan_member_count);
        clanTotalGames.Value = ClanTexts.Games(clan.clan_total_count);
        clanWinCnt.Value = ClanTexts.Wins(clan.clan_win_count);
        clanLoseCnt.Value = ClanTexts.Losses(clan.clan_lose_count);

        clanMark.Rect.Size = new Vector2(sizes.Mark);
        RowOf(clanMark.Transform).Height = sizes.Mark + markPadding;
        // The row of each is its parent. Wins and losses share a row, in which a list contains both texts.
        Transform[] stats =
        [
            clanRanking.Transform, clanClanPoint.Transform, clanMemberCnt.Transform, clanTotalGames.Transform,
            clanWinCnt.Transform.Parent!,
        ];
        foreach (var stat in stats)
            RowOf(stat).Height = sizes.Row;
    }

    static UiRect RowOf(Transform part) => (UiRect)part.Parent!;
}
