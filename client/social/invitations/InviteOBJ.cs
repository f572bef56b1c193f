namespace Ironveil.Client;

/// <summary>The row of a player who can be invited.</summary>
public sealed class InviteOBJ : Component
{
    public Text nickText = null!;
    public Image emblem = null!;

    /// <summary>Highlights the row while its player is selected.</summary>
    public Button SelectUI = null!;

    [NotStored] public KX_CHANNELUSER userInfo;
    [NotStored] public Popup_InviteUI? inviteUI;

    public void Init(KX_CHANNELUSER _user, Popup_InviteUI _parent)
    {
        userInfo = _user;
        inviteUI = _parent;
        nickText.Value = PlayerText.OneLine(_user.nickname);
        emblem.Sprite = _parent.GetImage(_user.emblem_id, "EmblemImage", size: 0);
        SelectUIOff();
    }

    public void SelectUIOff() => SelectUI.IsSelected = false;

    public void OnClick_SelectUser()
    {
        inviteUI!.selectUser = userInfo;
        inviteUI.SelectUIOnOff();
    }
}
