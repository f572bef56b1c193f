namespace Ironveil.Client;

// What members do to each other: places, kicks, invitations, profiles.
public partial class Lobby_EnterRoomUI
{
    [Optional] public Button? teamChangeButton;
    [NotStored] public Popup_InviteUI? inviteUI;
    [NotStored] public Popup_UserProfileUI? profileUI;
    [NotStored] public Popup_SelectForcedExitUI? forcedExitUI;

    /// <summary>The teams are being mixed.</summary>
    [NotStored] public bool teamChangeCheck;
    [NotStored] public Routine? changeRoutine;
    [NotStored] public Routine? teamOnRoutine;

    /// <summary>Seconds until the teams can be mixed again.</summary>
    public float activationTime = 3;
    [NotStored] public Button? changeButton;
    [NotStored] public Image? buttonColor;

    /// <summary>Asks for another place.</summary>
    public void ChangeSlot(int position)
    {
    }

    /// <summary>A member has another place.</summary>
    public void ChangeSlot_Notice(byte pos, ushort id)
    {
    }

    public void OnClick_ClanTeamChange()
    {
    }

    /// <param name="places">Place by member id.</param>
    public void ClanTeamChagne_Notice(Dictionary<uint, byte> places)
    {
    }

    /// <summary>Selects a member; an empty name selects nobody.</summary>
    public void Recive_Select_Userinfo(string nick)
    {
    }

    [LeadsTo(typeof(Popup_UserProfileUI))]
    public void RequestProfile()
    {
    }

    /// <summary>Shows a member's profile.</summary>
    public void ProfileOn_ACK(byte byteClass, byte byteWinRate, float KillPerDeath, byte byteCorrectShotRate, byte byteAliveRate,
        ushort wCountry, uint dwTotalEscape, int nTotalAssist, float fAssistPerRound, uint dwTotalHeadShot_Kill,
        uint dwTotalFriend_Kill, uint wTotalSuccess_Mission, string ClanName, int nMain_Emblem, int nMain_Title, int nTotalWin,
        int nTotalLose, string strUserProfile, string strClanMark, string strID, ushort wWeaponCount, byte byteCharacterType,
        Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware, List<KX_PROFILE_ITEM> profile_Item)
    {
    }

    [LeadsTo(typeof(Popup_SelectForcedExitUI))]
    public void OnClick_Kick_User()
    {
    }

    public void ForcedLeaveRoom_REQ()
    {
    }

    [LeadsTo(typeof(Popup_InviteUI))]
    public void OnClick_Invite_Req()
    {
    }

    /// <summary>Shows the players of the channel who can be invited.</summary>
    public void InvitePopup_ACK()
    {
    }
}
