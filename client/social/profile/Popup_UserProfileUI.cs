using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>The profile of a player: identity, statistics, weapons, and the character with its outfit.</summary>
public sealed partial class Popup_UserProfileUI : UIBase
{
    const int TitleText = 1824;

    /// <summary>The names of the tab objects, by page.</summary>
    static readonly string[] PageNames = ["Intergration", "Weapon", "Equipment", "Clan"];

    /// <summary>The title of the popup.</summary>
    public Text userProfileNick = null!;
    public Text userNickText = null!;
    public Text userClanText = null!;
    public Text userProfileMemo = null!;
    public Text userCharacterText = null!;
    public Image userClassImage = null!;
    public Image userEmblemImage = null!;
    public Image userTitleImage = null!;
    public Image countryImage = null!;

    /// <summary>The pages.</summary>
    public SceneObject[] InfoBox = [];

    /// <summary>The tab of the first page.</summary>
    public Toggle norToggle = null!;

    /// <summary>The tab of the clan page.</summary>
    public SceneObject clanToggleObj = null!;

    /// <summary>The statistics on the first page.</summary>
    public Text[] userIntergration = [];

    /// <summary>The statistics on the clan page.</summary>
    public Text[] userClanInformation = [];

    /// <summary>One row per loadout.</summary>
    public WeaponSlotText[] weaponSlotText = [];
    public Transform equipItemContent = null!;
    public EquipItemObj equipItemObj = null!;
    public SceneObject noEquipment = null!;
    public SceneObject clan_invite_button = null!;
    public SceneObject friend_invite_button = null!;
    public SceneObject ChangeCountryButton = null!;

    /// <summary>Whether this is the player's own profile.</summary>
    [NotStored] public bool isMyProfileCheck;

    /// <summary>The player's name as the server knows it.</summary>
    string nick = "";

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    static Lobby_MainUI? Lobby => Screens.GetUI<Lobby_MainUI>(false);

    /// <summary>Opens the popup to be filled. Returns null if it already shows a profile.</summary>
    public static Popup_UserProfileUI? Open()
    {
        Screens.StopWaiting();
        return Screens.IsOpen<Popup_UserProfileUI>() ? null : Screens.Open<Popup_UserProfileUI>();
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        ChangeCountryButton.SetActive(false);
    }

    public override void OnClose()
    {
        var wasOpen = Owner.IsShown;
        ProfileReset();
        base.OnClose();
        // Closing a group of screens also calls this while the popup is hidden. The lobby must not change then.
        if (!wasOpen || Lobby is not { } lobby)
            return;

        lobby.DestroyProfileObj();
        lobby.PlaceCharacter();
    }

    public void OnClick_Exit() => OnClose();

    void ProfileReset()
    {
        nick = "";
        Text[] texts =
        [
            userNickText, userClanText, userProfileNick, userProfileMemo, .. userIntergration, .. userClanInformation,
        ];
        foreach (var text in texts)
            text.Value = "";

        userClassImage.Sprite = null;
        Rows.Hide(equipItemContent);
        norToggle.IsOn = true;
        OnValue_ChangeTabToggle(norToggle);
    }

    public void OnValue_ChangeTabToggle(Toggle toggle) =>
        Rows.ShowOnly(InfoBox, Math.Max(0, Array.IndexOf(PageNames, toggle.Name)));

    /// <summary>Shows the profile that the player requested.</summary>
    public void SocialUserInfoSetting(ProfileParts parts)
    {
        ShowPlayer(parts.stats!);
        ShowClan(parts.ClanName!);
        ChangeFLag(parts.nCode);
        SocialProfileCharacterSetting(parts);
        // The player can request their own profile again.
        Lobby?.myProfileOnCheck = false;
    }

    void SocialProfileCharacterSetting(ProfileParts parts)
    {
        var loadouts = parts.ware_info!.Select(loadout => CodesOf(loadout.iware.Select(serial => (long)serial)));
        ShowGear(parts.wCountry, [.. loadouts], worn: CodesOf(parts.equip_status!));
        ChangeCountryButton.SetActive(isMyProfileCheck);

        string[] CodesOf(IEnumerable<long> serials) =>
            [.. parts.kx_user_item!.Values.Where(item => serials.Contains(item.iasn)).Select(item => item.itemcode)];
    }

    public void SocialUserInfoSetting_Clan(ClanRecord record) => Fill(userClanInformation,
    [
        Numbers.Whole(record.clan_match_count), Numbers.Whole(record.clan_win), Numbers.Whole(record.clan_lose),
        Numbers.Percent(record.clan_win_rate),
        Numbers.GroupedDecimal(record.clan_fkd), Numbers.Percent(record.clan_correct_rate),
        Numbers.Whole(record.clan_headshot_kill), Numbers.Whole(record.clan_assist),
    ]);

    /// <summary>Shows the profile of a room member.</summary>
    /// <param name="wCountry">The member's character.</param>
    public void UserInfoSetting(ProfileStats stats, string ClanName, ushort wCountry,
        Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware, List<KX_PROFILE_ITEM> profile_Item)
    {
        ShowPlayer(stats);
        ShowClan(ClanName);
        // This answer contains neither the country nor clan matches.
        ChangeFLag(isMyProfileCheck ? User.nCode : 0);
        ProfileCharacterSetting(wCountry, profile_Ware, profile_Item);
    }

    void ProfileCharacterSetting(ushort wCountry, Dictionary<int, List<KX_PROFILE_WARE>> profile_Ware,
        List<KX_PROFILE_ITEM> profile_Item)
    {
        var loadouts = profile_Ware.Values.Select(loadout => loadout.Select(weapon => weapon.itemcode).ToArray());
        ShowGear(wCountry, [.. loadouts], worn: [.. profile_Item.Select(item => item.itemcode)]);
    }

    void ShowPlayer(ProfileStats stats)
    {
        nick = stats.userNick;
        isMyProfileCheck = nick == User.nick;
        userNickText.Value = PlayerText.OneLine(nick);
        userProfileNick.Value = UIUtil.GetLanguageText(TitleText, userNickText.Value);
        userProfileMemo.Value = PlayerText.OneLine(stats.strUserProfile);
        userClassImage.Sprite = GetImage(stats.byteClass, "RankImage", size: 66);
        userEmblemImage.Sprite = GetImage(stats.nMain_Emblem, "EmblemImage", size: 0);
        TitlePlate.Show(userTitleImage, GetImage(stats.nMain_Title, "TitleImage", size: 0));
        Fill(userIntergration, stats.Texts());
        ViewFriendButton();
    }

    void ShowClan(string clanName)
    {
        userClanText.Value = PlayerText.OneLine(clanName);
        userClanText.Owner.Parent!.SetActive(clanName.Length > 0);
        ViewClanButton(clanName);
    }

    static void Fill(Text[] texts, string[] values)
    {
        foreach (var (text, value) in texts.Zip(values))
            text.Value = value;
    }

    public void ChangeFLag(int flag) => countryImage.Sprite = GetFlag(flag);

    /// <param name="loadouts">The codes of the weapons in each loadout.</param>
    /// <param name="worn">The codes of the outfit items.</param>
    void ShowGear(ushort army, string[][] loadouts, string[] worn)
    {
        for (var i = 0; i < weaponSlotText.Length; i++)
            weaponSlotText[i].Show(loadouts.ElementAtOrDefault(i));

        ShowEquipment(worn);
        var weapon = WeaponSlotText.WeaponIn(loadouts.FirstOrDefault() ?? [], WeaponSlotText.MainSlot);
        ShowCharacter(army, weapon ?? "", worn);
    }

    void ShowEquipment(IReadOnlyList<string> worn)
    {
        Rows.Show(equipItemContent, equipItemObj, worn, (row, code) => row.Show(code));
        noEquipment.SetActive(worn.Count == 0);
    }

    /// <summary>
    /// Shows the character. The player's own one is already in the lobby; that of another player is created.
    /// </summary>
    /// <param name="profileWeaponItemCode">The weapon of another player's character.</param>
    /// <param name="profileEquipItemCode">The outfit of another player's character.</param>
    void ShowCharacter(ushort army, string profileWeaponItemCode, string[] profileEquipItemCode)
    {
        string? Force(string column) => CSVManager.instance.GetStringItem(CSVList.Force, "DEFINEID", army, column);

        var model = Force("FORCEFULLNAME") ?? "";
        var name = ToInt(Force("SHOWNAME"));
        userCharacterText.Value = name > 0 ? GetLanguageText(name) : model;
        if (!isMyProfileCheck)
            Lobby?.SpawnCharacter(
                model, DestroyCheck: false, profileCheck: true, profileWeaponItemCode, [.. profileEquipItemCode]);

        Lobby?.CharacterObjSetting(PageState.Profile, isMyProfileCheck);
    }

    /// <summary>Players with a clan have a page about it. Players without one can be invited by an officer.</summary>
    public void ViewClanButton(string clanName)
    {
        var ownClan = UserInfo.instance.myStats.clanData;
        // This compares the names of the clan's members with the popup's title, which is "NAME's profile". No member
        // has such a name, so in practice the code below always runs.
        if (ownClan.clan_member.ContainsKey(userProfileNick.Value))
        {
            Screens.GetOpen<Lobby_EnterRoomUI>()?.UserData_ClanChange(userProfileNick.Value, ownClan.clan_name);
            clan_invite_button.SetActive(false);
            return;
        }

        clanToggleObj.SetActive(clanName.Length > 0);
        clan_invite_button.SetActive(clanName.Length == 0 && User.clan_in_grade >= GradeInClan.GRADE_STEP);
    }

    public void ViewFriendButton() =>
        friend_invite_button.SetActive(nick != User.nick && !User.kx_friend.ContainsKey(nick));

    public void OnClick_Clan_Invite() =>
        GameNet.TCP?.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_CLAN_INVITE_REQ, p => p.Write(nick));

    public void OnClick_Friend_Invite() => Screens.GetUI<LobbyFriendsUI>(true)?.InviteFriend_Req(nick);

    public void Touch_Change_Country()
    {
        Screens.Open<Popup_Country_Change>();
        OnClose();
    }

    /// <summary>The displayed player's id in the room; 0 if they are not there.</summary>
    [Unused]
    public ushort Find_UserId() =>
        UserInfo.instance.myStats.gameRoomData.room_userdata.Values.FirstOrDefault(member =>
            member.nickname == nick).id;

    /// <summary>A player's id in the channel; 0 if they are not there.</summary>
    [Unused]
    public ushort Find_UserId(string targetNick) =>
        User.kx_channeluser.Values.LastOrDefault(user => user.nickname == targetNick).id;
}
