namespace Ironveil.Client;

[Later]
public class Lobby_EnterRoomUI : UIBase
{
    /// <summary>Writes the chosen map's name again, in the current language.</summary>
    public void MapNameChange()
    {
    }

    /// <summary>Writes the mode's mission again, in the current language.</summary>
    public void ModeMissionTextSet()
    {
    }

    /// <summary>Shows the players of the channel who can be invited.</summary>
    public void InvitePopup_ACK()
    {
    }
}
