using System.Collections;
using System.Globalization;
using System.Numerics;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Money, marks for new items, server messages and invitations.
public partial class LobbyTopUI
{
    /// <summary>The position of messages in the middle of the screen, relative to the normal position.</summary>
    static readonly Vector3 MiddleOfScreen = new(0, -500, 0);

    /// <summary>How long a server message is visible in seconds: in the middle of the screen, and elsewhere.</summary>
    const float ShortNotice = 2.5f, LongNotice = 10;

    /// <summary>How long the text of a booster is visible, in seconds.</summary>
    const float BoosterTime = 2;

    public Text uiGold = null!;
    public Text uiClanCoin = null!;
    public Text uiCash = null!;
    public SceneObject topFriendAlarmObj = null!;
    public SceneObject rightFriendAlarmObj = null!;

    /// <summary>The mark on the button of the slide menu.</summary>
    public SceneObject menuAlarm = null!;

    /// <summary>Whether there is a new friend request.</summary>
    [NotStored] public bool friendInviteAlarmCheck;

    /// <summary>Whether there is unread mail.</summary>
    [NotStored] public bool mailCheck;

    int mailCount;

    /// <summary>Whether the first list of friend requests was processed.</summary>
    [NotStored] public bool onfriendListCheck;

    // Each one is visible together with its badge.
    public Text remainMailText = null!;
    public Text remainMailText2 = null!;
    [Optional] public SceneObject? attendanceNoticeObj;
    public SceneObject missionAlarm = null!;

    /// <summary>Whether the reward of a daily mission can be claimed.</summary>
    public bool missionNoticeCheck;

    /// <summary>The position of server messages.</summary>
    public Transform noticePoint = null!;
    public SceneObject invitePopupUI = null!;
    public Text inviteHostName = null!;
    public Image inviteTimeGauge = null!;
    [NotStored] public Routine? inviteRoutine;

    /// <summary>How long the invitation remains visible, in seconds.</summary>
    [NotStored] public float timeRemaining;
    public float timeMax = 5;

    // The last invitation.
    [NotStored] public ushort id;
    [NotStored] public string nickName = "";
    [NotStored] public byte gameType;
    [NotStored] public byte victoryCondition;
    [NotStored] public byte mapType;
    [NotStored] public bool intrude;
    [NotStored] public string password = "";
    [NotStored] public string inviteMessage = "";
    public SceneObject Survivor_Buff_TextBox = null!;
    public Text Survivor_Buff_Text = null!;
    [NotStored] public Routine? BuffTextOff;

    public void UpdateMoney()
    {
        uiGold.Value = GetMoneyToString(User.salary);
        uiClanCoin.Value = GetMoneyToString(User.clan_coin);
        uiCash.Value = GetMoneyToString(User.cash);
    }

    public void RequestFriendList_Req() => GameNet.TCP?.SendEmpty(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ);

    /// <summary>Called when the list of friend requests has arrived. Only the first list sets the mark.</summary>
    public void friendList_Req()
    {
        if (!onfriendListCheck && User.kx_request_friend.Count > 0)
        {
            FriendAlarm(true);
            friendInviteAlarmCheck = true;
            MenuAlarmCheck();
        }

        onfriendListCheck = true;
    }

    public void FriendAlarm(bool check)
    {
        topFriendAlarmObj.SetActive(check);
        rightFriendAlarmObj.SetActive(check);
    }

    public void MissionAlarm(bool check)
    {
        missionNoticeCheck = check;
        missionAlarm.SetActive(check);
    }

    public void MenuAlarmCheck() => menuAlarm.SetActive(friendInviteAlarmCheck || mailCheck);

    public void SendMailCheck() => GameNet.TCP?.SendEmpty(KX_PLATFORM_MAIL_CHECK_REQ);

    public void UpdateMailCheck(int count)
    {
        var hasNewMail = count > mailCount;
        mailCount = count;
        if (hasNewMail && Screens.IsOpen<LobbyMailUI>())
            LobbyMailUI.Request();

        mailCheck = count > 0;
        foreach (var text in new[] { remainMailText, remainMailText2 })
        {
            text.Owner.Parent!.SetActive(mailCheck);
            if (mailCheck)
                text.Value = count.ToString(CultureInfo.InvariantCulture);
        }

        MenuAlarmCheck();
    }

    /// <summary>Shows a server message for a while, unless one is already visible.</summary>
    public void CreateNoticeObject(string noticestr, bool is_center)
    {
        if (Screens.IsOpen(eUItype.Popup_NoticeText) || Screens.Open<Popup_NoticeText>() is not { } notice)
            return;

        notice.noticeText.ReadsTags = false;
        notice.Transform.SetParent(noticePoint, keepWorld: false);
        notice.Transform.LocalPosition = is_center ? MiddleOfScreen : Vector3.Zero;
        notice.Init(noticestr, is_center ? ShortNotice : LongNotice);
    }

    /// <summary>
    /// Shows the waiting invitation on the main page or in the list of rooms. On other pages it waits until the player
    /// returns to one of them.
    /// </summary>
    public void ShowInvitation()
    {
        var isInRoom = UserInfo.instance.myStats.gameRoomData.room_id != 0;
        // The player is reading the previous invitation, or is already on the way to its room.
        var isBusy = Screens.IsOpen<Popup_InviteMessageUI>() || Screens.IsWaiting;
        if (User.invitation is not { HasExpired: false } last || isInRoom || isBusy)
            return;

        var page = Opened.LastOrDefault();
        if (page == eUItype.Lobby_WaitingRoomUI && !Screens.IsOpen<Popup_RoomPasswordUI>())
            Screens.GetUI<Lobby_WaitingRoomUI>(true)?.InviteRoom_ACK(last.Room, last.Host, last.Mode,
                last.WinCondition, last.Map, last.CanJoinLate, last.Password, last.Message);
        else if (page == eUItype.Lobby_MainUI)
            InviteRoom_ACK(last.Room, last.Host, last.Mode, last.WinCondition, last.Map, last.CanJoinLate,
                last.Password, last.Message);
        else
            return;

        User.invitation = null;
    }

    /// <summary>Shows an invitation to a room beside the main page.</summary>
    public void InviteRoom_ACK(ushort _id, string _nickName, byte _gameType, byte _victoryCondition, byte _mapType,
        bool _intrude, string _password, string _inviteMessage)
    {
        id = _id;
        nickName = _nickName;
        gameType = _gameType;
        victoryCondition = _victoryCondition;
        mapType = _mapType;
        intrude = _intrude;
        password = _password;
        inviteMessage = _inviteMessage;
        // The popup's button leads to the newest room, so the name has to change with it.
        inviteHostName.ReadsTags = false;
        inviteHostName.Value = nickName;
        if (invitePopupUI.Active || Screens.IsOpen(eUItype.Lobby_EnterRoomUI))
            return;

        invitePopupUI.SetActive(true);
        inviteRoutine = StartRoutine(CountDown());
    }

    IEnumerator CountDown()
    {
        timeRemaining = timeMax;
        while (true)
        {
            inviteTimeGauge.FillAmount = CalculateSliderValue();
            if (timeRemaining <= 0)
                break;

            timeRemaining -= Clock.Delta;
            yield return null;
        }

        invitePopupUI.SetActive(false);
    }

    public float CalculateSliderValue() => timeRemaining / timeMax;

    public void OnClick_InviteMessageView()
    {
        if (Screens.IsOpen(eUItype.Popup_InviteMessageUI) || Screens.GetUI<Lobby_WaitingRoomUI>(true) is not { } rooms)
            return;

        if (Screens.Open<Popup_InviteMessageUI>() is { } message)
            message.MessageSetting(id, nickName, gameType, victoryCondition, mapType, intrude, password,
                inviteMessage, rooms, Popup_InviteMessageUI.ReadingTime);

        if (invitePopupUI.Active)
            HideInvitation();
    }

    public void HideInvitation()
    {
        invitePopupUI.SetActive(false);
        inviteRoutine?.Stop();
        timeRemaining = timeMax;
    }

    /// <summary>
    /// Called when the player enters a room, or a channel: rooms of another one can have the same numbers.
    /// </summary>
    public void ForgetInvitation()
    {
        User.invitation = null;
        HideInvitation();
        Screens.CloseIfOpen(eUItype.Popup_InviteMessageUI);
    }

    /// <summary>Shows the remaining time of a booster.</summary>
    public void Open_Survivor_Buff_Text(string name, string day)
    {
        Survivor_Buff_TextBox.SetActive(true);
        Survivor_Buff_Text.Value = $"<{name} in progress> \n Booster will be closed in {day} Days";
        BuffTextOff?.Stop();
        BuffTextOff = StartRoutine(FadeBoosterText());
    }

    /// <summary>
    /// Fades slowly at first and then faster: a frame keeps all of the opacity at the start, and 90 % of it at the end.
    /// </summary>
    IEnumerator FadeBoosterText()
    {
        var box = (UiRect)Survivor_Buff_TextBox.Transform;
        box.Opacity = 1;
        for (var time = 0f; time < BoosterTime; time += Clock.Delta)
        {
            box.Opacity *= (2 - 0.1f * time) * 0.5f;
            yield return null;
        }

        box.Opacity = 1;
        Survivor_Buff_TextBox.SetActive(false);
    }
}
