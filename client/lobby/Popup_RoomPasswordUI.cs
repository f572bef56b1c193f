namespace Ironveil.Client;

/// <summary>Asks for the password of a private room.</summary>
[Later]
public class Popup_RoomPasswordUI : UIBase
{
    public InputField password = null!;
    [NotStored] public Lobby_WaitingRoomUI? parent;

    public void Init(Lobby_WaitingRoomUI list) => parent = list;

    public void OnClick_OK()
    {
    }

    public void OnClick_Cancel()
    {
    }
}
