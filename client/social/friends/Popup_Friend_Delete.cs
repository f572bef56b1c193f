namespace Ironveil.Client;

/// <summary>Asks before a friend or a friend request is removed.</summary>
public sealed class Popup_Friend_Delete : UIBase
{
    const int FriendTitle = 7022, RequestTitle = 7024;
    const int FriendText = 1768, RequestText = 7087;

    public Text titleText = null!;
    public Text deleteText = null!;
    [NotStored] public FriendsInfoOBJ? parent;

    string nick = "";

    /// <param name="isRequest">Whether the row is a friend request, not a friend.</param>
    public void Init(FriendsInfoOBJ row, string nickname, bool isRequest)
    {
        parent = row;
        nick = nickname;
        titleText.Value = UIUtil.GetLanguageText(isRequest ? RequestTitle : FriendTitle);
        deleteText.Value = UIUtil.GetLanguageText(isRequest ? RequestText : FriendText, PlayerText.OneLine(nickname));
    }

    public void OnClick_Delete()
    {
        parent.OrNull()?.FriendDelete(nick);
        OnClose();
    }

    public void OnClick_Cancle() => OnClose();
}
