using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

public enum FriListType
{
    None = 0,
    Friends = 1,

    /// <summary>Friends on Facebook.</summary>
    SocialFri = 2,
    Request = 3,
}

/// <summary>The row of a friend, of a friend request, or of a friend on Facebook.</summary>
public sealed class FriendsInfoOBJ : Component
{
    // The parts of a player's row.
    public SceneObject KXU = null!;
    public Image Urank = null!;
    public Image Uemble = null!;
    public Text Uname = null!;
    public Image Utitle = null!;
    public Text Uclan = null!;
    public SceneObject LogOn = null!;
    public SceneObject LogOff = null!;
    public Button whisperButton = null!;

    // The buttons of a friend, of a request, and of both.
    public SceneObject KXUgridBtnDefault = null!;
    public SceneObject KXUgridBtnReceive = null!;
    public SceneObject KXUgridBtnDelete = null!;

    // The parts of a Facebook friend's row.
    public SceneObject Facebook = null!;
    public Image pic = null!;
    public Text nickname = null!;

    /// <summary>The Facebook id.</summary>
    [NotStored] public string uid = "";
    [NotStored] public string fName = "";

    /// <summary>0 if offline.</summary>
    [NotStored] public short fState;
    [NotStored] public LobbyFriendsUI? parent;

    public void KXUExchangeInfo(LobbyFriendsUI window, FriListType type, KX_Friend friend)
    {
        parent = window;
        fName = friend.nickname;
        Facebook.SetActive(false);
        KXU.SetActive(true);
        KXUgridBtnDefault.SetActive(type == FriListType.Friends);
        KXUgridBtnReceive.SetActive(type == FriListType.Request);
        KXUgridBtnDelete.SetActive(type is FriListType.Friends or FriListType.Request);
        Urank.Sprite = window.GetImage(friend.rank, "RankImage", 120);
        // The space for the emblem stays, so that all names are aligned.
        Uemble.Sprite = friend.emblem_id == 0 ? null : window.GetImage(friend.emblem_id, "EmblemImage", 0);
        Uname.Value = PlayerText.OneLine(friend.nickname);
        TitlePlate.Show(Utitle, friend.title_id == 0 ? null : window.GetImage(friend.title_id, "TitleImage", 0));
        Uclan.Value = PlayerText.OneLine(friend.friend_clanid);
        // Requests don't contain the state, and their rows shouldn't look offline.
        const short online = 1;
        ShowState(type == FriListType.Request ? online : friend.state);
    }

    public void FacebookExchangeInfo(string id, string name, Sprite? picture)
    {
        uid = id;
        KXU.SetActive(false);
        Facebook.SetActive(true);
        nickname.Value = PlayerText.OneLine(name);
        pic.Sprite = picture;
    }

    public void ShowState(short state)
    {
        fState = state;
        LogOn.SetActive(state != 0);
        LogOff.SetActive(state == 0);
        whisperButton.Interactable = state != 0;
        Uname.Color = Theme.Color(state != 0 ? "text1" : "text2");
    }

    public void ProfileView() => parent!.ProfileCheck_Req(fName, isSearched: false);

    public void Whisper()
    {
        if (fState == 0 || UIManager.instance.GetUI<LobbyTopUI>(false) is not { } bar)
            return;

        bar.chattingObj.WhisperSlotOn(fName);
        bar.OnClick_Back();
    }

    public void Delete() =>
        UIManager.instance.Open<Popup_Friend_Delete>()?.Init(this, fName, isRequest: KXUgridBtnReceive.Active);

    /// <param name="nick">The friend named in the question. The list may have changed while it was open.</param>
    public void FriendDelete(string nick)
    {
        parent!.DeleteFriend_Req(nick);
        if (nick == fName)
            Owner.SetActive(false);
    }

    public void RequestFriends(bool accept)
    {
        LobbyFriendsUI.AnswerRequest(accept, fName);
        Owner.SetActive(false);
    }

    /// <summary>Asks for the player's name in the game. The profile follows.</summary>
    public void SendFacebookUidMessage() => GameNet.TCP?.Send(KX_PLATFORM_GETNICKNAME_UID_REQ, p => p.Write(uid));
}
