using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_Social;

namespace Ironveil.Client;

/// <summary>
/// The friends page: friends, friend requests and the search for players. While it is hidden, other screens request
/// friends and profiles through it.
/// </summary>
public sealed partial class LobbyFriendsUI : UIBase
{
    public const int NoSuchPlayerText = 2032;

    /// <summary>The tabs: friends, Facebook friends, requests.</summary>
    public Toggle tab1 = null!;
    public Toggle tab2 = null!;
    public Toggle tab3 = null!;

    /// <summary>The pages by tab.</summary>
    public SceneObject[] pages = [];

    /// <summary>The text on each page while its list is empty.</summary>
    public SceneObject[] emptyHints = [];

    /// <summary>The template of a row.</summary>
    public FriendsInfoOBJ FriOBJ = null!;

    // The lists of the three tabs.
    public Transform KXUContent = null!;
    public Transform FBContent = null!;
    public Transform friRequest = null!;
    public InputField searchInputField = null!;

    /// <summary>Marks the requests tab.</summary>
    public SceneObject alarmObj = null!;

    /// <summary>Whether the requested player comes from the search field and not from the friends list.</summary>
    [NotStored] public bool search_friend;

    /// <summary>The last player whose profile was requested from the search field.</summary>
    [NotStored] public string searchNick = "";

    /// <summary>The last player whose profile was requested from the friends list.</summary>
    [NotStored] public string friend_nick = "";

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    static LobbyTopUI? OpenBar => Screens.GetOpen<LobbyTopUI>();

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        PlatformCheck();
        FacebookButtonCheck();
        tab1.IsOn = true;
        ToggleTab(1);
        RequestFriendList_Req();
        searchInputField.Text = "";
        if (OpenBar is { friendInviteAlarmCheck: true })
            alarmObj.SetActive(true);
    }

    public override void OnClose()
    {
        if (alarmObj.Active && Screens.GetUI<LobbyTopUI>(false) is { } bar)
        {
            bar.FriendAlarm(true);
            RememberRequests(bar, true);
        }

        base.OnClose();
    }

    protected override void AfterFrame()
    {
        emptyHints[0].SetActive(User.kx_friend.Count == 0);
        emptyHints[1].SetActive(!Rows.Of<FriendsInfoOBJ>(FBContent).Any());
        emptyHints[2].SetActive(!Rows.Of<FriendsInfoOBJ>(friRequest).Any());
    }

    static void RememberRequests(LobbyTopUI? bar, bool areUnseen)
    {
        bar?.friendInviteAlarmCheck = areUnseen;
        bar?.MenuAlarmCheck();
    }

    /// <summary>Shows a tab, starting at 1, if its toggle is on.</summary>
    public void ToggleTab(int num)
    {
        var toggle = num switch
        {
            1 => tab1,
            2 => tab2,
            _ => tab3,
        };
        if (!toggle.IsOn)
            return;

        ChangeTab(num);
        switch (num)
        {
            case 1:
                FriendList_Req();
                break;
            case 2:
                SocialFriendsList();
                break;
            case 3:
                RequestFriendList_Req();
                alarmObj.SetActive(false);
                OpenBar?.FriendAlarm(false);
                RememberRequests(OpenBar, false);
                break;
        }
    }

    void ChangeTab(int num) => Rows.ShowOnly(pages, num - 1);

    /// <summary>
    /// Requests the friends. The player only has to wait for them if this page and the popup for creating a room are
    /// both open, which doesn't happen at the moment.
    /// </summary>
    public void FriendList_Req()
    {
        GameNet.TCP?.SendEmpty(KX_MESSENGER_EX_MESSENGER_OPEN);
        if (Owner.IsShown && Screens.IsOpen(eUItype.Popup_CreateRoomUI))
            Screens.Wait();
    }

    /// <summary>Requests the friend requests, and closes the busy popup if it is open.</summary>
    public void RequestFriendList_Req()
    {
        GameNet.TCP?.SendEmpty(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ);
        Screens.StopWaiting();
    }

    /// <summary>Called when the list of friends has changed.</summary>
    public void RefreshFriendList()
    {
        if (tab1.IsOn)
            ShowRows(KXUContent, FriListType.Friends, User.kx_friend.Values);

        Screens.StopWaitingForData();
    }

    /// <summary>Called when the list of requests has arrived.</summary>
    public void RequestFriendList_Ack()
    {
        if (tab3.IsOn)
        {
            ShowRows(friRequest, FriListType.Request, User.kx_request_friend.Values);
        }
        else if (User.kx_request_friend.Count > 0)
        {
            alarmObj.SetActive(true);
            RememberRequests(OpenBar, true);
        }

        Screens.StopWaitingForData();
    }

    void ShowRows(Transform list, FriListType type, IEnumerable<KX_Friend> players) =>
        Rows.Show(list, FriOBJ, players, (row, player) => row.KXUExchangeInfo(this, type, player));

    /// <summary>Called when a friend goes online or offline.</summary>
    public void FriendStateChange(string nick, short state) =>
        Rows.Of<FriendsInfoOBJ>(KXUContent).FirstOrDefault(row => row.fName == nick)?.ShowState(state);

    /// <summary>Called when a request arrives while the page is open.</summary>
    public void Propose_Friend_Req()
    {
        if (tab3.IsOn)
            RequestFriendList_Req();
        else
            alarmObj.SetActive(true);
    }

    public void SearchAndRequest()
    {
        // Copied names often end with a space.
        ProfileCheck_Req(searchInputField.Text.Trim(), isSearched: true);
        searchInputField.Text = "";
    }

    /// <summary>Asks whether the player exists. The profile follows.</summary>
    public void ProfileCheck_Req(string nick, bool isSearched)
    {
        search_friend = isSearched;
        if (isSearched)
            searchNick = nick;
        else
            friend_nick = nick;

        SendName(KX_USER_PROFILE_CHECK_REQ, nick);
        Screens.Wait();
    }

    /// <param name="result">0 if there is no such player.</param>
    public void UserProfile_Check_Ack(int result)
    {
        if (result != 0)
        {
            ProfileInfo_Req(search_friend ? searchNick : friend_nick);
            return;
        }

        Screens.StopWaiting();
        Screens.OpenTextUI(Texts.Notice, NoSuchPlayerText);
    }

    public void InviteFriend_Req(string nick) => SendName(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, nick);

    public void DeleteFriend_Req(string nick) => SendName(KX_MESSENGER_EX_REMOVEFRIEND_REQ, nick);

    public static void AnswerRequest(bool accept, string nick)
    {
        GameNet.TCP?.Send(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, p =>
        {
            p.Write(accept);
            p.Write(nick);
        });
    }

    static void SendName<T>(T message, string nick) where T : unmanaged, Enum =>
        GameNet.TCP?.Send(message, p => p.Write(nick));
}
