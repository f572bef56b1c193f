namespace Ironveil.Client;

// A clan member's card fills the popup part by part, also while it is hidden.
public sealed partial class Popup_UserProfileUI
{
    /// <param name="country">The member's character.</param>
    public void Popup_Clan_User_IDCARD_Game_Notice(ProfileFigures figures, ushort country)
    {
        ShowPlayer(figures);
        userIntergration[4].Value = Figures.Whole(figures.byteCorrectShotRate) + "%";
        userIntergration[7].Value = Figures.Fine(figures.dwTotalFriend_Kill);
        cardCharacter = country;
    }

    ushort cardCharacter;

    /// <summary>The card shows only the first outfit item.</summary>
    public void Popup_Clan_User_IDCARD_Game_Arms_Notice(List<string> codes) => ShowEquipment([.. codes.Take(1)]);

    public void Popup_Clan_User_IDCARD_EtcInfo_Notice(string clan_name) => ShowClan(clan_name);

    public void UserInfoSetting_Clan(ClanCard card) => Fill(userClanInformation,
    [
        Figures.Fine((float)card.win_count + card.lose_count), Figures.Whole(card.win_count),
        Figures.Whole(card.lose_count), Figures.Percent(card.win_rate),
        Figures.Fine(card.fkd), Figures.Percent(card.correct_rate),
        Figures.Whole(card.headshot_count), Figures.Fine(card.far),
    ]);

    /// <summary>Called when all parts have arrived and the popup is open.</summary>
    public void ShowCard()
    {
        foreach (var row in weaponSlotText)
            row.Show(null);

        ShowCharacter(cardCharacter, "", []);
    }
}
