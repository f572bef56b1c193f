namespace Ironveil.Client;

/// <summary>The lobby's first page. It stays open below all others and owns the character that they show.</summary>
public class Lobby_MainUI : UIBase
{
    /// <summary>The month packages.</summary>
    public const int MonthPackage1ID = 252633;
    public const int MonthPackage2ID = 252634;

    [Optional] public Image? Rank;
    [Optional] public Image? Emblem;
    [Optional] public Image? Title;
    [Optional] public Image? Peak;
    public Text PlayerName = null!;
    [Optional] public ExperienceUI? ExpUI;
    [Optional] public Text? ChannelText;
    [Optional] public Text? ServerText;
    [NotStored] public LobbyUserData? lobbyUserData;

    /// <summary>The player's character in the lobby.</summary>
    [NotStored] public SceneObject? characterObj;

    /// <summary>The mark on the floor below it.</summary>
    [NotStored] public SceneObject? characterObjBottom;

    /// <summary>The character of another player's profile.</summary>
    [NotStored] public SceneObject? profileCharObj;
    [Optional] public SceneObject? characterLightObj;
    [Optional] public Text? characterNameText;

    /// <summary>Asks for the attendance when the page opens; the answer clears it.</summary>
    public bool attendanceStartCheck = true;

    /// <summary>Asks for the daily missions when the page opens.</summary>
    public bool lobbyMissionCheck = true;

    /// <summary>The player follows an invitation into <see cref="inviteRoomID"/>.</summary>
    [NotStored] public bool inviteGoRoom;
    [NotStored] public ushort inviteRoomID;
    [NotStored] public byte inviteMaxUser;
    [NotStored] public bool requestCheck;

    /// <summary>The own profile was asked for.</summary>
    [NotStored] public bool myProfileOnCheck;
    [Optional] public SceneObject? webShopBox;
    [Optional] public Text? WebShopID;
    [Optional] public Lobby_Survivor_Booster? _Lobby_Survivor_Booster;

    /// <summary>Step of the way into the tutorial's match.</summary>
    [NotStored] public int phase;

    // Half the size that screens are designed for.
    [NotStored] public float BaseX = DesignView.Width / 2;
    [NotStored] public float BaseY = DesignView.Height / 2;

    public static Lobby_MainUI? Instance { get; private set; }

    /// <summary>The player owns the private month package.</summary>
    public bool IsPrivatePKG { get; set; }

    /// <summary>The player owns the general month package.</summary>
    public bool IsGeneralPKG { get; set; }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Instance = this;
        PlayerName.Value = UserInfo.instance.myStats.lobbyuserData.nick;
        UIManager.instance.CloseUI(eUItype.LoadingUI);
    }

    public override void OnUnanswered() => myProfileOnCheck = false;

    /// <summary>Asks who is in the channel.</summary>
    public void GameServer_UserListChannel_Req()
    {
    }

    /// <summary>Shows rank, emblem and title.</summary>
    public void UserInfoSetting()
    {
    }

    public void ViewCharacter(bool destroyCheck)
    {
    }

    public void SpawnCharacter(string objName, bool DestroyCheck, bool profileCheck, string weaponCode, List<string>? itemCode)
    {
    }

    public void WearClothCharacter(KX_CHARACTER character)
    {
    }

    /// <summary>Places the lobby's character for a page.</summary>
    public void CharacterObjSetting(PageState state, bool isMyProfile)
    {
    }

    public float GetXPosition(int ScreenWidth, int ScreenHeight, PageState state) => 0;

    public void CharacterObjOnOff(bool check)
    {
    }

    public void DestroyProfileObj()
    {
    }

    /// <summary>Asks for the discounts and the month packages.</summary>
    public void EventPagePopup()
    {
    }

    public void PopupEventSetting()
    {
    }

    public void EventItem_Req()
    {
    }

    public void MonthPackage_Req(int item_id)
    {
    }

    public void XMas_Attendance_REQ()
    {
    }

    public void LeaveRoom_Req()
    {
    }

    public void EndClientLoading_Req()
    {
    }

    public void GameServer_EmblemState_Req()
    {
    }

    public void FriendList_Req()
    {
    }

    public void ClanInfo_Req()
    {
    }

    public void ClanMemberList_Req()
    {
    }

    /// <summary>Takes worn-out weapons out of the loadouts and saves these.</summary>
    public void WeaponDurationCheck()
    {
    }

    /// <summary>Shows the new name.</summary>
    public void NickNameChenage()
    {
    }

    public void NickNameColorChange()
    {
    }

    public void ToDayAttendanceMessage()
    {
    }

    public void ShowWebShop()
    {
    }

    public void TouchWebShop()
    {
    }

    /// <summary>The next step into the tutorial's match.</summary>
    public void OnClick_GotoTutorialRractice()
    {
    }

    [LeadsTo(typeof(Popup_CreateRoomUI))]
    public void OnClick_MakeRoom()
    {
    }

    [LeadsTo(typeof(EmbleUI))]
    public void OnClick_Emblem()
    {
    }

    [LeadsTo(typeof(EmbleUI))]
    public void OnClick_ProfileEmblem(bool isEmblem)
    {
    }

    [LeadsTo(typeof(Popup_UserProfileUI))]
    public void OnClick_MyProfileOn()
    {
    }

    [LeadsTo(typeof(Popup_UserProfileUI))]
    public void RequestProfile()
    {
    }

    [Later]
    public void OnClick_MyInfo()
    {
    }

    public void OnClick_Quit() => Core.instance.QuitGame();

    public void KickedRoomOut()
    {
    }

    public void QuickJoinCancel()
    {
    }
}
