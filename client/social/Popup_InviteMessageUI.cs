namespace Ironveil.Client;

/// <summary>An invitation into a room.</summary>
[Later]
public class Popup_InviteMessageUI : UIBase
{
    /// <summary>
    /// The three bytes stand side by side, so the compiler accepts them in the wrong order; name
    /// the arguments.
    /// </summary>
    public void MessageSetting(ushort id, string nickName, byte gameType, byte victoryCondition, byte mapType, bool intrude,
        string Password, string inviteMessage, Lobby_WaitingRoomUI waitingRoomUI, float timeRemaining)
    {
    }
}
