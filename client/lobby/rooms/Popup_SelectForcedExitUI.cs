namespace Ironveil.Client;

/// <summary>Asks the host to confirm the removal of a member.</summary>
public class Popup_SelectForcedExitUI : UIBase
{
    public Text userIDText = null!;
    [NotStored] public Lobby_EnterRoomUI? enterRoomUI;

    public void Init(Lobby_EnterRoomUI room, string userNick)
    {
        enterRoomUI = room;
        userIDText.ReadsTags = false;
        userIDText.Value = $"\"{userNick}\"";
    }

    public void OnClick_KickOK()
    {
        enterRoomUI?.ForcedLeaveRoom_REQ();
        OnClose();
    }

    public void OnClick_Cancel() => OnClose();

    /// <summary>In both cases, the member is no longer selected.</summary>
    public override void OnClose()
    {
        enterRoomUI.OrNull()?.Recive_Select_Userinfo("");
        base.OnClose();
    }
}
