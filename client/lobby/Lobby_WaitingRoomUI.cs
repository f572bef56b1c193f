namespace Ironveil.Client;

[Later]
public class Lobby_WaitingRoomUI : UIBase
{
    /// <summary>Writes the texts of all rooms again, in the current language.</summary>
    public void RoomListLanguageChange()
    {
    }
}
