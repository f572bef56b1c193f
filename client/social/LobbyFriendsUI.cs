/*
 * Sends the empty request that opens the messenger, if GameNet.TCP exists.
 */
namespace Ironveil.Client;

[Later]
public class LobbyFriendsUI : UIBase
{
    public void FriendList_Req() => GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList_Expansion.KX_MESSENGER_EX_MESSENGER_OPEN);
}
