namespace Ironveil.Client;

/// <summary>Asks the host whether a member shall really go.</summary>
[Later]
public class Popup_SelectForcedExitUI : UIBase
{
    public Text userIDText = null!;
    [NotStored] public Lobby_EnterRoomUI? enterRoomUI;

    public void Init(Lobby_EnterRoomUI room, string userNick)
    {
    }

    public void OnClick_KickOK()
    {
    }

    public void OnClick_Cancel()
    {
    }
}
