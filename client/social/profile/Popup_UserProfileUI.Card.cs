namespace Ironveil.Client;

// A clan member's card fills the popup part by part, also while it is hidden.
public sealed partial class Popup_UserProfileUI
{
    /// <summary>
    /// The positions in <see cref="userIntergration"/> of two values that a card shows in another format than other
    /// profiles.
    /// </summary>
    const int GoodHits = 4, FriendKills = 7;

    ushort cardCharacter;

    /// <param name="country">The member's character.</param>
    public void Popup_Clan_User_IDCARD_Game_Notice(ProfileStats stats, ushort country)
    {
        ShowPlayer(stats);
        userIntergration[GoodHits].Value = Numbers.Whole(stats.byteCorrectShotRate) + "%";
        userIntergration[FriendKills].Value = Numbers.GroupedDecimal(stats.dwTotalFriend_Kill);
        cardCharacter = country;
    }

    /// <summary>Lists only the first outfit item.</summary>
    public void Popup_Clan_User_IDCARD_Game_Arms_Notice(List<string> codes) => ShowEquipment([.. codes.Take(1)]);

    public void Popup_Clan_User_IDCARD_EtcInfo_Notice(string clan_name) => ShowClan(clan_name);

    public void UserInfoSetting_Clan(ClanCard card) => Fill(userClanInformation,
    [
        Numbers.GroupedDecimal((float)card.win_count + card.lose_count), Numbers.Whole(card.win_count),
        Numbers.Whole(card.lose_count), Numbers.Percent(card.win_rate),
        Numbers.GroupedDecimal(card.fkd), Numbers.Percent(card.correct_rate),
        Numbers.Whole(card.headshot_count), Numbers.GroupedDecimal(card.far),
    ]);

    /// <summary>
    /// Called when all parts have arrived and the popup is open. A card has no loadouts, and the other player's
    /// character appears without a weapon and outfit.
    /// </summary>
    public void ShowCard()
    {
        foreach (var row in weaponSlotText)
            row.Show(null);

        ShowCharacter(cardCharacter, "", []);
    }
}
