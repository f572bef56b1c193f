using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The lobby's first page. It stays open below all others and owns the character that they show.</summary>
public partial class Lobby_MainUI : UIBase
{
    /// <summary>The month packages.</summary>
    public const int MonthPackage1ID = ItemRules.PrivatePackage;
    public const int MonthPackage2ID = ItemRules.GeneralPackage;

    /// <summary>Everything that only the first page shows.</summary>
    public SceneObject page = null!;

    public Image Rank = null!;
    public Image Emblem = null!;
    public Image Title = null!;
    [Optional] public Image? Peak;
    public Text PlayerName = null!;
    public ExperienceUI ExpUI = null!;
    public Text ChannelText = null!;
    public Text ServerText = null!;
    [NotStored] public LobbyUserData? lobbyUserData;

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

    public static Lobby_MainUI? Instance { get; private set; }

    /// <summary>The player owns the private month package.</summary>
    public bool IsPrivatePKG { get; set; }

    /// <summary>The player owns the general month package.</summary>
    public bool IsGeneralPKG { get; set; }

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static LobbyTopUI? OpenBar => UIManager.instance.IsOpen<LobbyTopUI>() ? UIManager.instance.GetUI<LobbyTopUI>(false) : null;

    protected override void WhenCreated()
    {
        if (Instance == null)
            Instance = this;

        if (Peak is not null)
            Peak.FillAmount = 0.2f;
    }

    /// <summary>Asks the server for everything that the lobby shows, and leads a player who comes from a match back into his room.</summary>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        UIManager.instance.Open<LobbyTopUI>();
        UIManager.instance.GetUI<LoadingUI>(true)?.Transform.SetAsLastSibling();
        webShopBox.OrNull()?.SetActive(false);
        _Lobby_Survivor_Booster.OrNull()?.Init();
        lobbyUserData = User;
        ShowWebShop();
        ShowName();

        GameServer_UserListChannel_Req();
        FriendList_Req();
        ClanInfo_Req();
        ClanMemberList_Req();
        GameServer_EmblemState_Req();
        ExpUI.Init();
        UserInfoSetting();
        GameNet.TCP?.Send(KX_PLATFORM_DEVICENUMBER_REQ, p => p.Write(JavaPlugin.instance.GetUniqueIdntifier()));
        ShowPlace();
        if (OpenBar is { } bar)
            bar.lobbyUI = this;

        if (User.login_client_loading)
        {
            User.login_client_loading = false;
            EndClientLoading_Req();
        }

        ViewCharacter(false);
        if (Tutorial.IsTutorial())
            UIManager.instance.Open<Tutorial_Manager>();

        if (attendanceStartCheck)
            OpenBar?.OnClick_Event(true);

        if (lobbyMissionCheck)
            UIManager.instance.GetUI<Lobby_EventPageUI>(true)?.OnClick_Get_DailyMission_Info();

        WeaponDurationCheck();
        GoOn();
    }

    /// <summary>From here the player stays, leaves the room of a quick match, or goes back into his room.</summary>
    void GoOn()
    {
        if (Room.room_id == 0)
        {
            UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
            UIManager.instance.StopWaiting();
            PopupEventSetting();
            return;
        }

        if (Room.isquick_match)
        {
            EndClientLoading_Req();
            LeaveRoom_Req();
            Room.isquick_match = false;
            UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
            PopupEventSetting();
        }
        else if (Tutorial.IsTutorial())
        {
            LoadSceneManager.instance.tutorialCheck = false;
            UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
            UIManager.instance.StopWaiting();
            return;
        }
        else
        {
            // The shop is open to a room's members too, and this page is a new one that knows of no package.
            AskForMonthPackages();
            UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_GotoWaitingRoom();
        }

        if (User.webShopId.Length > 0)
            ShowWebShop();
    }

    public override void OnUnanswered()
    {
        myProfileOnCheck = false;
        askedLists.Clear();
    }

    /// <summary>The edge of the safe zone may have been left over from a match.</summary>
    protected override void EveryFrame() => PoolingManager.Effect.EffectOff("eff_magnetic_field");

    public void OnClick_MakeRoom() => UIManager.instance.Open<Popup_CreateRoomUI>();

    public void OnClick_Emblem() => OpenBar?.OnClick_Emblem();

    /// <summary>From the profile.</summary>
    /// <param name="isEmblem">Not the titles.</param>
    public void OnClick_ProfileEmblem(bool isEmblem)
    {
        UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_Emblem();
        if (!isEmblem)
            UIManager.instance.GetUI<EmbleUI>(true)?.TitleMenu.TouchButton(1);
    }

    /// <summary>The profile is the only screen about the player himself.</summary>
    public void OnClick_MyInfo() => OnClick_MyProfileOn();

    public void OnClick_Quit() => Core.instance.QuitGame();

    /// <summary>Tells the player that he was put out of a room.</summary>
    public void KickedRoomOut() => UIManager.instance.GetUI<Lobby_WaitingRoomUI>(true)?.KickedRoomOut();

    /// <summary>The search for a match was cancelled.</summary>
    public void QuickJoinCancel()
    {
    }

    /// <summary>The next step into the tutorial's match.</summary>
    public void OnClick_GotoTutorialRractice()
    {
        switch (phase++)
        {
            case 0:
                UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_GotoWaitingRoom();
                break;
            case 1:
                Lobby_WaitingRoomUI.MakePracticeRoom(EGameModeType.MODETYPE_TUTORIAL, 2);
                break;
            case 2:
                GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList.KX_GAMESTART_REQ);
                LoadSceneManager.instance.tutorialCheck = true;
                break;
        }
    }
}
