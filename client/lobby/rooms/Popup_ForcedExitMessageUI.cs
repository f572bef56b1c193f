namespace Ironveil.Client;

/// <summary>Tells the player that the host has removed them from the room.</summary>
public class Popup_ForcedExitMessageUI : UIBase
{
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        UserInfo.instance.myStats.lobbyuserData.isKicked = false;
        UIManager.instance.StopWaiting();
    }

    public void OnClick_OK() => OnClose();
}
