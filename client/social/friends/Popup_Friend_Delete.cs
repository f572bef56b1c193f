namespace Ironveil.Client;

/// <summary>Asks before a friend is removed.</summary>
public sealed class Popup_Friend_Delete : UIBase
{
    const int QuestionText = 1768;

    public Text deleteText = null!;
    [NotStored] public FriendsInfoOBJ? parent;

    string nick = "";

    public void Init(FriendsInfoOBJ row, string nickname)
    {
        (parent, nick) = (row, nickname);
        deleteText.Value = UIUtil.GetLanguageText(QuestionText, PlayerText.OneLine(nickname));
    }

    public void OnClick_Delete()
    {
        parent.OrNull()?.FriendDelete(nick);
        OnClose();
    }

    public void OnClick_Cancle() => OnClose();
}
