namespace Ironveil.Client;

/// <summary>Shows the latest friend request. Nothing opens it, because requests are shown in their tab.</summary>
public sealed class Popup_Friend_Invite : UIBase
{
    public Text invite_text = null!;
    [NotStored] public string invite_nickname = "";

    public void Propose_Friend_Req_Recive(string nick)
    {
        invite_nickname = nick;
        // "You have a friend request from this player. Accept it?"
        invite_text.Value = $"<color=green>{PlayerText.WithoutTags(nick)}</color> 님으로부터 친구요청이 왔습니다.\n 수락하시겠습니까?";
    }

    /// <param name="result">1 if the player's own request was successful.</param>
    public void Propose_Friend_Ack(int result)
    {
        if (result == 1 && UIManager.instance.GetUI<LobbyFriendsUI>(false) is { tab1.IsOn: true } friends)
            friends.FriendList_Req();
    }

    public void OnClick_Accept() => Answer(true);

    public void OnClick_Reject() => Answer(false);

    void Answer(bool accept)
    {
        LobbyFriendsUI.AnswerRequest(accept, invite_nickname);
        OnClose();
    }
}
