namespace Ironveil.Client;

// Money, alarms, notices and invitations.
public partial class LobbyTopUI
{
    public Text uiGold = null!;
    public Text uiClanCoin = null!;
    public Text uiCash = null!;
    public SceneObject topFriendAlarmObj = null!;
    public SceneObject rightFriendAlarmObj = null!;

    /// <summary>The mark on the slide menu's button.</summary>
    public SceneObject menuAlarm = null!;

    /// <summary>Somebody wants to become a friend.</summary>
    [NotStored] public bool friendInviteAlarmCheck;

    /// <summary>There is unread mail.</summary>
    [NotStored] public bool mailCheck;

    /// <summary>The first list of requests was seen.</summary>
    [NotStored] public bool onfriendListCheck;

    // Each shows through the badge that it lies in.
    public Text remainMailText = null!;
    public Text remainMailText2 = null!;
    [Optional] public SceneObject? attendanceNoticeObj;
    public bool missionNoticeCheck;

    /// <summary>Where notices stand.</summary>
    public Transform noticePoint = null!;
    public SceneObject invitePopupUI = null!;
    public Text inviteHostName = null!;
    public Slider inviteTimeGauge = null!;
    [NotStored] public Routine? inviteRoutine;

    /// <summary>Seconds that the invitation still shows.</summary>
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
    [Optional] public SceneObject? Survivor_Buff_TextBox;
    [Optional] public Text? Survivor_Buff_Text;
    [NotStored] public Routine? BuffTextOff;

    public void UpdateMoney()
    {
    }

    public void RequestFriendList_Req()
    {
    }

    /// <summary>The list of requests to become friends has come.</summary>
    public void friendList_Req()
    {
    }

    public void FriendAlarm(bool check)
    {
    }

    public void MenuAlarmCheck()
    {
    }

    public void SendMailCheck()
    {
    }

    public void UpdateMailCheck(int count)
    {
    }

    /// <summary>Shows a notice of the server for a while.</summary>
    public void CreateNoticeObject(string noticestr, bool is_center)
    {
    }

    /// <summary>Another player invites this one into a room.</summary>
    public void InviteRoom_ACK(ushort _id, string _nickName, byte _gameType, byte _victoryCondition, byte _mapType, bool _intrude, string _password, string _inviteMessage)
    {
    }

    [LeadsTo(typeof(Popup_InviteMessageUI))]
    public void OnClick_InviteMessageView()
    {
    }

    public float CalculateSliderValue() => timeRemaining / timeMax;

    public void Open_Survivor_Buff_Text(string name, string day)
    {
    }
}
