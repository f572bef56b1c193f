/*
 * Shows a ClanIntroduction together with the clan's name and master, which that struct doesn't
 * contain. Show sets each text again, so one panel can display one clan after another. ClanTexts
 * words the rank, the limit and the join kind; a rank of 0 becomes "-".
 */
namespace Ironveil.Client;

/// <summary>The information that a clan shows to possible members.</summary>
public sealed class ClanInfo_Text : Component
{
    public Text clan_name = null!;
    public Text clan_master_name = null!;
    public Text clan_introduce = null!;
    public Text clan_reg_date = null!;
    public Text clan_member_count = null!;
    public Text all_point = null!;
    public Text all_rank = null!;
    public Text clan_limit_grade = null!;
    public Text clan_join_kind = null!;

    public void Show(string name, string master, ClanIntroduction clan)
    {
        clan_name.Value = PlayerText.OneLine(name);
        clan_master_name.Value = PlayerText.OneLine(master);
        clan_introduce.Value = PlayerText.OneLine(clan.clan_introduce);
        // Tests the text after OneLine, not the received one. An empty introduction, as
        // ReadInviting leaves it, hides the text, and a later clan with one shows it again.
        clan_introduce.Owner.SetActive(clan_introduce.Value.Length > 0);
        clan_reg_date.Value = PlayerText.OneLine(clan.clan_reg_date);
        clan_member_count.Value = Numbers.Whole(clan.clan_member_count);
        all_point.Value = Numbers.Whole(clan.all_point);
        all_rank.Value = ClanTexts.Rank(clan.all_rank);
        clan_limit_grade.Value = ClanTexts.LimitSentence(clan.clan_limit_grade);
        clan_join_kind.Value = ClanTexts.SetClanJoinKind(clan.clan_join_kind);
    }
}
