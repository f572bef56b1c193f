/*
 * Takes a whole profile in one call. The class itself neither reads nor sets isMyProfileCheck,
 * which is false until a caller changes it.
 */
namespace Ironveil.Client;

[Later]
public class Popup_UserProfileUI : UIBase
{
    /// <summary>The profile is the player's own.</summary>
    [NotStored] public bool isMyProfileCheck;

    /// <summary>
    /// Many neighbours share a type, such as dwTotalHeadShot_Kill and dwTotalFriend_Kill, so
    /// swapped arguments still compile.
    /// </summary>
    public void UserInfoSetting(byte byteClass, byte byteWinRate, float KillPerDeath, byte byteCorrectShotRate, byte byteAliveRate,
        ushort wCountry, uint dwTotalEscape, int nTotalAssist, float fAssistPerRound, uint dwTotalHeadShot_Kill,
        uint dwTotalFriend_Kill, uint wTotalSuccess_Mission, string ClanName, int nMain_Emblem, int nMain_Title, int nTotalWin,
        int nTotalLose, string strUserProfile, string strClanMark, string strID, ushort wWeaponCount, byte byteCharacterType,
        Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware, List<KX_PROFILE_ITEM> profile_Item, string userNick)
    {
    }

    public void OnClick_Exit()
    {
    }
}
