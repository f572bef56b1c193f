namespace Ironveil.Server;

/// <summary>Friends, whispers and profiles.</summary>
public sealed class FriendArea
{
    public FriendArea(LobbyServer lobby)
    {
        lobby.On(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ, (player, _) => player.Send(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, p => p.Write((ushort)0)));
        lobby.On(KX_MESSENGER_EX_MESSENGER_OPEN, (player, _) => player.Send(KX_MESSENGER_EX_FRIENDLIST_NOTICE, p => p.Write(0)));
    }
}
