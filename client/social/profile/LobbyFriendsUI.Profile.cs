namespace Ironveil.Client;

// Collects the parts of a profile for every screen that requests one, and then opens it.
public sealed partial class LobbyFriendsUI
{
    ProfileParts parts = new();

    /// <summary>
    /// Requests a profile. Parts of an earlier one are dropped, so that two players never get mixed up.
    /// </summary>
    public static void ProfileInfo_Req(string nick)
    {
        Screens.GetUI<LobbyFriendsUI>(false)?.parts = new ProfileParts();
        SendName(GameServer_Client_ProtocolList_Social.KX_USER_PROFILE_REQ, nick);
        Screens.Wait();
    }

    public void ProfileInfoSet(ProfileStats stats, int _nCode)
    {
        parts.stats = stats;
        parts.nCode = _nCode;
        ProfileAllSetting();
    }

    public void ProfileEquipInfo(ushort army, long[] equip_status)
    {
        parts.wCountry = army;
        parts.equip_status = equip_status;
        ProfileAllSetting();
    }

    public void ProfileWeaponInfo(List<KX_WARE> _ware_info)
    {
        parts.ware_info = _ware_info;
        ProfileAllSetting();
    }

    public void ProfileItemInfo(Dictionary<int, KX_ITEM> _kx_user_item)
    {
        parts.kx_user_item = _kx_user_item;
        ProfileAllSetting();
    }

    public void ProfileClanInfo(string clan_name)
    {
        parts.ClanName = clan_name;
        ProfileAllSetting();
    }

    public void ProfileClanRecordInfo(ClanRecord record)
    {
        parts.clanRecord = record;
        ProfileAllSetting();
    }

    void ProfileAllSetting()
    {
        if (!parts.AreComplete)
            return;

        var complete = parts;
        parts = new ProfileParts();
        if (Popup_UserProfileUI.Open() is not { } popup)
            return;

        popup.SocialUserInfoSetting(complete);
        popup.SocialUserInfoSetting_Clan(complete.clanRecord!.Value);
    }
}
