namespace Ironveil.Client;

/// <summary>More about a clan of a list, and the way into it.</summary>
public sealed class Popup_SelectClanInfoUI : UIBase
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
    public SceneObject Clan_Join_Req_Button = null!;

    string clan = "";

    /// <summary>The answer does not name the clan: it is the one that the window has asked about.</summary>
    public void Init(ClanIntroduction info)
    {
        var window = UIManager.instance.GetUI<LobbyClanUI>(true)!;
        clan = window.SelectedClanName;
        clan_name.Value = PlayerText.OneLine(clan);
        clan_master_name.Value = PlayerText.OneLine(window.SelectedMasterName);
        clan_introduce.Value = PlayerText.OneLine(info.clan_introduce);
        clan_reg_date.Value = PlayerText.OneLine(info.clan_reg_date);
        clan_member_count.Value = Figures.Whole(info.clan_member_count);
        all_point.Value = Figures.Whole(info.all_point);
        all_rank.Value = ClanTexts.Place(info.all_rank);
        clan_limit_grade.Value = ClanTexts.LimitSentence(info.clan_limit_grade);
        clan_join_kind.Value = ClanTexts.SetClanJoinKind(info.clan_join_kind);
        Clan_Join_Req_Button.SetActive(!LobbyClanUI.Check_HasClan());
    }

    public void OnClick_ClanJoin_Req() => LobbyClanUI.Clan_Join_Req(clan, isInvited: false);

    public void OnClick_Back() => OnClose();
}
