namespace Ironveil.Client;

/// <summary>The details of a clan in a list, with a button to join.</summary>
public sealed class Popup_SelectClanInfoUI : UIBase
{
    public ClanInfo_Text info = null!;

    /// <summary>The buttons to join and to close the popup.</summary>
    public SceneObject Clan_Join_Req_Button = null!;

    /// <summary>Closes the popup of a player who already has a clan.</summary>
    public SceneObject onlyButton = null!;

    string clan = "";

    /// <summary>
    /// Shows the server's answer. It doesn't contain the names of the clan and its master, so they come from the
    /// window that sent the request.
    /// </summary>
    public void Init(ClanIntroduction introduction)
    {
        var window = UIManager.instance.GetUI<LobbyClanUI>(true)!;
        clan = window.SelectedClanName;
        info.Show(clan, window.SelectedMasterName, introduction);
        var hasClan = LobbyClanUI.Check_HasClan();
        Clan_Join_Req_Button.SetActive(!hasClan);
        onlyButton.SetActive(hasClan);
    }

    public void OnClick_ClanJoin_Req() => LobbyClanUI.Clan_Join_Req(clan, isInvited: false);

    public void OnClick_Back() => OnClose();
}
