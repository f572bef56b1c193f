namespace Ironveil.Client;

[Later]
public class LobbyFriendsUI : UIBase
{
    public void FriendList_Req()
    {
    }
}
