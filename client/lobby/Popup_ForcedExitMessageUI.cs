namespace Ironveil.Client;

/// <summary>Tells the player that the host has put him out of the room.</summary>
[Later]
public class Popup_ForcedExitMessageUI : UIBase
{
    public void OnClick_OK()
    {
    }
}
