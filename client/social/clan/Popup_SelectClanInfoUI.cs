namespace Ironveil.Client;

/// <summary>The details of a clan in a list, with a button to join.</summary>
public sealed class Popup_SelectClanInfoUI : UIBase
{
    public ClanInfo_Text info = null!;
    public SceneObject Clan_Join_Req_Button = null!;

    string clan = "";

    /// <summary>
    /// The answer doesn't contain the clan's name. It belongs to the clan that the window asked about.
    /// </summary>
    public void Init(ClanIntroduction introduction)
    {
        var window = UIManager.instance.GetUI<LobbyClanUI>(true)!;
        clan = window.SelectedClanName;
        info.Show(clan, window.SelectedMasterName, introduction);
        Clan_Join_Req_Button.SetActive(!LobbyClanUI.Check_HasClan());
    }

    public void OnClick_ClanJoin_Req() => LobbyClanUI.Clan_Join_Req(clan, isInvited: false);

    public void OnClick_Back() => OnClose();
}
