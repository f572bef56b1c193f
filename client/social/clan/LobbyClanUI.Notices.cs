using static Ironveil.Client.REWARD_REASON;

namespace Ironveil.Client;

/// <summary>The six messages that make up a member's card.</summary>
public enum IdCardPart
{
    Game,
    Arms,
    EtcInfo,
    MatchTeam,
    ClanGameInfo,
    Weapon,
}

// Messages that the server sends on its own, in any scene: changes of the player's clan status, and the parts of a
// member's card.
public sealed partial class LobbyClanUI
{
    /// <summary>The parts that have arrived, by <see cref="IdCardPart"/>.</summary>
    [NotStored] public readonly bool[] IDCARD_Notice = new bool[6];

    public static void GameServer_Clan_Popup_Notice(Packet packet)
    {
        packet.Read(out ushort kind);
        packet.Read(out string text);
        Screens.GetUI<LobbyClanUI>(true)?.Clan_PopUp((REWARD_REASON)kind, text);
    }

    /// <param name="text">The clan's name, or the digit of the new grade.</param>
    public void Clan_PopUp(REWARD_REASON kind, string text)
    {
        const int disbandedText = 1590, acceptedText = 1591, removedText = 1592;
        const int declinedText = 1593, newRoleText = 1594, leftText = 1595;
        var name = PlayerText.WithoutTags(text);
        switch (kind)
        {
            case RR_JOIN_NOTICE:
                Screens.CloseIfOpen(eUItype.Popup_SelectClanInfoUI);
                ChangeGrade(GradeInClan.GRADE_REGULAR);
                ShowInLobby($"{name} {GetLanguageText(acceptedText)}");
                break;
            case RR_QUIT_NOTICE:
                Clan_Reset();
                ShowInLobby(GetLanguageText(leftText));
                break;
            case RR_CLOSE_NOTICE:
                Clan_Reset();
                ShowInLobby($"{name} {GetLanguageText(disbandedText)}");
                break;
            case RR_KICK_NOTICE:
                Clan_Reset();
                // A space instead of the clan's name, which this message leaves out.
                ShowInLobby(" " + GetLanguageText(removedText));
                break;
            case RR_CHANGEGRADE_NOTICE:
                // Only members, officers and the master have a role; any other digit changes nothing.
                var hasRole = text is "1" or "2" or "3";
                ChangeGrade(hasRole ? (GradeInClan)(text[0] - '0') : User.clan_in_grade);
                ShowInLobby(UIUtil.GetLanguageText(newRoleText, ClanTexts.SetGradeInClan(User.clan_in_grade)));
                break;
            // In spite of its name, the clan has declined the player's application. Unlike the others, this message
            // is shown in every scene.
            case RR_CLANCLOSE_NOTICE:
                ShowMessage(declinedText);
                break;
        }
    }

    static void ShowInLobby(string text)
    {
        if (LoadSceneManager.instance.currentScene == eSceneType.Lobby)
            ShowMessage(text);
    }

    /// <summary>Called when the player is no longer in a clan.</summary>
    public void Clan_Reset()
    {
        Clan.Reset();
        User.clan_name = User.clan_id = "";
        User.hasLostClan = Util.IsClanChannelType();
        Screens.GetOpen<Lobby_EnterRoomUI>()?.UserData_ClanChange(User.nick, "");
        ChangeGrade(GradeInClan.GRADE_NOCLAN);
    }

    void ChangeGrade(GradeInClan grade)
    {
        User.clan_in_grade = grade;
        Screens.GetOpen<LobbyTopUI>()?.chattingObj.ClanChattingOnOff(grade != GradeInClan.GRADE_NOCLAN);
        if (Owner.IsShown)
            Begin();
    }

    /// <summary>
    /// Invites the player with that id in the channel. The server has checked that they have no clan.
    /// </summary>
    public void Clan_Invite(ushort id)
    {
        const int sent = 2325;
        GameNet.TCP?.Send(GameServer_Client_ProtocolList_InGameClan.KX_CLAN_INVITE_REQ, p => p.Write(id));
        Screens.OpenTextUI(Texts.Notice, sent);
    }

    public void Clan_Invite_Ack_OpenPopup(string invite_user_name, string clan_name, ClanIntroduction info)
    {
        Screens.Open<Popup_Clan_Invite>();
        Screens.GetUI<Popup_Clan_Invite>(true)?.Init(invite_user_name, clan_name, info);
    }

    static Popup_UserProfileUI? Card => Screens.GetUI<Popup_UserProfileUI>(true);

    public void Clan_User_IDCARD_Game_Notice(ProfileStats stats, ushort character)
    {
        stats.userNick = SelectedUserName;
        Card?.Popup_Clan_User_IDCARD_Game_Notice(stats, character);
        Permit_Open_IDCARD(IdCardPart.Game);
    }

    public void Clan_User_IDCARD_Game_Arms_Notice(List<string> codes)
    {
        Card?.Popup_Clan_User_IDCARD_Game_Arms_Notice(codes);
        Permit_Open_IDCARD(IdCardPart.Arms);
    }

    public void Clan_User_IDCARD_EtcInfo_Notice(string clan_name)
    {
        Card?.Popup_Clan_User_IDCARD_EtcInfo_Notice(clan_name);
        Permit_Open_IDCARD(IdCardPart.EtcInfo);
    }

    public void Clan_User_IDCARD_ClanGameInfo_Notice(ClanCard record)
    {
        Card?.UserInfoSetting_Clan(record);
        Permit_Open_IDCARD(IdCardPart.ClanGameInfo);
    }

    // Team and weapons aren't displayed, but the card waits for them.
    public void Clan_User_IDCARD_MatchTeam_Notice() => Permit_Open_IDCARD(IdCardPart.MatchTeam);

    public void Clan_User_IDCARD_Weapon_Notice() => Permit_Open_IDCARD(IdCardPart.Weapon);

    /// <summary>Called after a part was added to the profile popup, which opens when all parts have arrived.</summary>
    void Permit_Open_IDCARD(IdCardPart arrived)
    {
        IDCARD_Notice[(int)arrived] = true;
        if (IDCARD_Notice.Contains(false))
            return;

        IDCARD_NOTICE_Init();
        Popup_UserProfileUI.Open()?.ShowCard();
    }

    public void IDCARD_NOTICE_Init() => Array.Clear(IDCARD_Notice);
}
