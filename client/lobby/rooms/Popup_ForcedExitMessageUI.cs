namespace Ironveil.Client;

/// <summary>Tells the player that the host has removed them from the room.</summary>
public class Popup_ForcedExitMessageUI : UIBase
{
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        UIManager.instance.StopWaiting();
    }

    public void OnClick_OK() => OnClose();

    public override void OnClose()
    {
        if (UIManager.instance.GetUI<Lobby_EnterRoomUI>(false) is { } room)
            room.isKicked = false;

        base.OnClose();
    }
}
