namespace Ironveil.Client;

/// <summary>Invites players of the channel to the room, with a short message.</summary>
public sealed class Popup_InviteUI : UIBase
{
    const int NotSentText = 1963, NoMessageText = 1847, NobodyText = 1964;
    const int TitleText = 1965, SentText = 1966;

    public Transform contentTrans = null!;

    /// <summary>The template of a row.</summary>
    public InviteOBJ inviteObject = null!;
    public SceneObject nobody = null!;
    public InputField inputField = null!;

    /// <summary>An id of 0 means nobody.</summary>
    [NotStored] public KX_CHANNELUSER selectUser;

    public IEnumerable<InviteOBJ> inviteObjs => Rows.Of<InviteOBJ>(contentTrans);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        nobody.SetActive(true);
        inputField.Suggest(UIUtil.GetRandomInviteMessage());
    }

    public void CreateChannelUserInfo(KX_CHANNELUSER user)
    {
        nobody.SetActive(false);
        Rows.Add(contentTrans, inviteObject).Init(user, this);
    }

    public void SelectUIOnOff()
    {
        foreach (var row in inviteObjs)
            row.SelectUI.IsSelected = row.userInfo.id == selectUser.id;
    }

    /// <summary>There is no answer. The popup stays open for further invitations.</summary>
    public void OnClick_Invite()
    {
        var isEmpty = string.IsNullOrWhiteSpace(inputField.Text);
        if (isEmpty || selectUser.id == 0)
        {
            UIManager.instance.OpenTextUI(NotSentText, isEmpty ? NoMessageText : NobodyText);
            return;
        }

        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_INVITATION_REQ, p =>
        {
            p.Write(selectUser.id);
            p.Write(inputField.Text);
        });
        UIManager.instance.OpenTextUI(TitleText, SentText);
    }

    public void OnClick_Exit() => OnClose();

    public override void OnClose()
    {
        selectUser = default;
        Rows.Hide(contentTrans);
        UserInfo.instance.myStats.gameRoomData.invite_button_click = false;
        // The invitation list doesn't contain the players' rooms, so load the full list again.
        UIManager.instance.GetUI<Lobby_MainUI>(true)?.GameServer_UserListChannel_Req();
        base.OnClose();
    }
}
