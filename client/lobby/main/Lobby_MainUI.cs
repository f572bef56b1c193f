using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>
/// The main page of the lobby. It stays open below all others and owns the character that they display.
/// </summary>
public partial class Lobby_MainUI : UIBase
{
    /// <summary>The private month package.</summary>
    public const int MonthPackage1ID = ItemRules.PrivatePackage;

    /// <summary>The general month package.</summary>
    public const int MonthPackage2ID = ItemRules.GeneralPackage;

    /// <summary>How long another page takes to cover the scene, in seconds.</summary>
    const double CoveringTime = 0.2;

    /// <summary>Darkens the scene behind the main page.</summary>
    public SceneObject shade = null!;

    /// <summary>Everything else that is only visible on the main page.</summary>
    public SceneObject page = null!;

    public Image Rank = null!;
    public Image Emblem = null!;
    public Image Title = null!;

    /// <summary>A gauge that always shows the same value. The template doesn't have one.</summary>
    [Optional] public Image? Peak;
    public Text PlayerName = null!;
    public ExperienceUI ExpUI = null!;
    public Text ChannelText = null!;
    public Text ServerText = null!;
    [NotStored, Unused] public LobbyUserData? lobbyUserData;

    /// <summary>Whether to request the attendance data when the page opens. The answer resets it.</summary>
    public bool attendanceStartCheck = true;

    /// <summary>Whether to request the daily missions when the page opens.</summary>
    public bool lobbyMissionCheck = true;

    /// <summary>Whether the player has accepted an invitation to <see cref="inviteRoomID"/>.</summary>
    [NotStored] public bool inviteGoRoom;
    [NotStored] public ushort inviteRoomID;
    [NotStored] public byte inviteMaxUser;

    /// <summary>
    /// Whether the next profile that <see cref="Lobby_EnterRoomUI.ProfileOn_ACK"/> gets is the player's own, and not
    /// that of the selected member. Set by <see cref="RequestProfile"/>.
    /// </summary>
    [NotStored] public bool requestCheck;

    /// <summary>
    /// Set by <see cref="OnClick_MyProfileOn"/>, which requests the full profile, until that has arrived. Meanwhile,
    /// further clicks do nothing.
    /// </summary>
    [NotStored] public bool myProfileOnCheck;
    [Optional] public SceneObject? webShopBox;
    [Optional] public Text? WebShopID;
    [Optional] public Lobby_Survivor_Booster? _Lobby_Survivor_Booster;

    /// <summary>The current step towards the tutorial's match.</summary>
    [NotStored] public int phase;

    public static Lobby_MainUI? Instance { get; private set; }

    /// <summary>Whether the player owns the private month package.</summary>
    public bool IsPrivatePKG { get; set; }

    /// <summary>Whether the player owns the general month package.</summary>
    public bool IsGeneralPKG { get; set; }

    /// <summary>Hides the shade when another page has covered it.</summary>
    Routine? hiding;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static LobbyTopUI? OpenBar =>
        UIManager.instance.IsOpen<LobbyTopUI>() ? UIManager.instance.GetUI<LobbyTopUI>(false) : null;

    protected override void WhenCreated()
    {
        if (Instance == null)
            Instance = this;

        if (Peak is not null)
            Peak.FillAmount = 0.2f;
    }

    /// <summary>
    /// Requests everything that the lobby shows, and leads a player who comes from a match back to their room.
    /// </summary>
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
        ShowServerAndChannel();
        if (OpenBar is { } bar)
            bar.lobbyUI = this;

        if (User.login_client_loading)
        {
            User.login_client_loading = false;
            EndClientLoading_Req();
        }

        ViewCharacter(destroyCheck: false);
        if (Tutorial.IsTutorial())
            UIManager.instance.Open<Tutorial_Manager>();

        if (attendanceStartCheck)
            OpenBar?.OnClick_Event(lobbyAttendaceCheck: true);

        if (lobbyMissionCheck)
            UIManager.instance.GetUI<Lobby_EventPageUI>(true)?.OnClick_Get_DailyMission_Info();

        WeaponDurationCheck();
        ReturnToRoom();
    }

    /// <summary>
    /// A player who comes from a match returns to their room, or leaves it after a quick match. All others stay in the
    /// lobby.
    /// </summary>
    void ReturnToRoom()
    {
        // The tutorial's match is over, if there was one. Invitations count again.
        LoadSceneManager.instance.tutorialCheck = false;
        if (Room.room_id == 0)
        {
            UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
            UIManager.instance.StopWaiting();
            PopupEventSetting();
            if (User.isKicked)
                KickedRoomOut();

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
            // Not reached at the moment, because a player who leaves the tutorial's match also leaves its room.
            UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
            UIManager.instance.StopWaiting();
            return;
        }
        else
        {
            // The shop can also be opened from a room, and this new page doesn't know the packages yet.
            RequestMonthPackages();
            UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_GotoWaitingRoom();
        }

        // Changes nothing, because OnOpen has just done the same.
        if (User.webShopId.Length > 0)
            ShowWebShop();
    }

    public override void OnUnanswered() => myProfileOnCheck = false;

    /// <summary>
    /// Shows the main page, or hides it below another one. Its shade stays until that one has faded in, because the
    /// scene alone is much brighter and would flash.
    /// </summary>
    public void ShowPage(bool isOnTop)
    {
        page.SetActive(isOnTop);
        hiding?.Stop();
        hiding = null;
        if (isOnTop || !shade.IsShown)
            shade.SetActive(isOnTop);
        else
            hiding = StartRoutine(HideShade());
    }

    IEnumerator HideShade()
    {
        yield return Wait.Seconds(CoveringTime);
        shade.SetActive(false);
    }

    /// <summary>The effect at the edge of the safe zone may still be active after a match.</summary>
    protected override void EveryFrame() => PoolingManager.Effect.EffectOff("eff_magnetic_field");

    public void OnClick_MakeRoom() => UIManager.instance.Open<Popup_CreateRoomUI>();

    public void OnClick_Emblem() => OpenBar?.OnClick_Emblem();

    /// <summary>Called from the profile.</summary>
    /// <param name="isEmblem">Whether to open the emblems instead of the titles.</param>
    public void OnClick_ProfileEmblem(bool isEmblem)
    {
        UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_Emblem();
        if (!isEmblem)
        {
            const int titles = 1;
            UIManager.instance.GetUI<EmbleUI>(true)?.TitleMenu.TouchButton(titles);
        }
    }

    /// <summary>The profile is the only page about the player.</summary>
    [Unused]
    public void OnClick_MyInfo() => OnClick_MyProfileOn();

    public void OnClick_Quit() => Core.instance.QuitGame();

    /// <summary>Tells the player that they were removed from a room.</summary>
    public void KickedRoomOut() => UIManager.instance.GetUI<Lobby_WaitingRoomUI>(true)?.KickedRoomOut();

    /// <summary>Called when the search for a match was cancelled. The main page has nothing to do then.</summary>
    public void QuickJoinCancel()
    {
    }

    /// <summary>
    /// Continues with the next step towards the tutorial's match. The tutorial starts the first one, and the answer to
    /// each step starts the next.
    /// </summary>
    public void OnClick_GotoTutorialRractice()
    {
        switch (phase++)
        {
            case 0:
                UIManager.instance.GetUI<LobbyTopUI>(true)?.OnClick_GotoWaitingRoom();
                break;
            case 1:
                Lobby_WaitingRoomUI.MakePracticeRoom(EGameModeType.MODETYPE_TUTORIAL, size: 2);
                break;
            case 2:
                GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList.KX_GAMESTART_REQ);
                LoadSceneManager.instance.tutorialCheck = true;
                break;
        }
    }

    /// <summary>Called when one of these steps was refused. The next try begins with the first one.</summary>
    public void EndWayToTutorial()
    {
        phase = 0;
        LoadSceneManager.instance.tutorialCheck = false;
        if (Room.room_id != 0)
            LeaveRoom_Req();
    }
}
