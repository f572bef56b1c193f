/*
 * Shows who invites the player to which clan, with the clan's figures. Init fills the texts and
 * remembers the clan, and accepting sends a join request for it that is marked as invited.
 */
namespace Ironveil.Client;

/// <summary>An invitation to a clan.</summary>
public sealed class Popup_Clan_Invite : UnrequestedPopup
{
    public Text clan_name = null!;
    public Text invite_user = null!;
    public Text clan_member_count = null!;
    public Text clan_reg_date = null!;
    public Text total_clan_rank = null!;
    public Text total_clan_game = null!;
    public Text total_clan_point = null!;

    /// <summary>
    /// The name as received, because the request identifies the clan by it; the text on screen has
    /// passed through OneLine.
    /// </summary>
    string clan = "";

    public void Init(string inviter, string clanName, ClanIntroduction info)
    {
        ShowQuestion();
        clan = clanName;
        clan_name.Value = PlayerText.OneLine(clanName);
        invite_user.Value = PlayerText.OneLine(inviter);
        clan_member_count.Value = Numbers.Whole(info.clan_member_count);
        clan_reg_date.Value = PlayerText.OneLine(info.clan_reg_date);
        total_clan_rank.Value = Numbers.Whole(info.all_rank);
        // The cast applies before the addition, so the sum is computed as long and can't overflow.
        // 3 wins and 2 losses give 5 games.
        total_clan_game.Value =
            $"{ClanTexts.Games((long)info.all_win + info.all_lose)} {ClanTexts.Record(info.all_win, info.all_lose)}";
        total_clan_point.Value = Numbers.Whole(info.all_point);
    }

    /// <summary>The server's answer closes the popup.</summary>
    public void OnClick_OK()
    {
        if (!IsUnread)
            LobbyClanUI.Clan_Join_Req(clan, isInvited: true);
    }

    public void OnClick_Back() => Decline();
}
