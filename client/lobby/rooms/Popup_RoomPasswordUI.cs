/*
 * Passes a typed, non-empty password to the Lobby_WaitingRoomUI given to Init, while cancelling
 * only clears the field and closes.
 */
namespace Ironveil.Client;

/// <summary>Asks for the password of a private room.</summary>
public class Popup_RoomPasswordUI : UIBase
{
    const int EmptyText = 1975;

    public InputField password = null!;
    [NotStored] public Lobby_WaitingRoomUI? parent;

    public void Init(Lobby_WaitingRoomUI list)
    {
        parent = list;
        password.Activate();
    }

    public void OnClick_OK()
    {
        if (password.Text.Length == 0)
        {
            UIManager.instance.OpenTextUI(Texts.Error, EmptyText);
            return;
        }

        // Copied before closing, because OnClose empties the field and RoomPrivateCheckOK would
        // otherwise receive an empty text.
        var typed = password.Text;
        OnClose();
        parent?.RoomPrivateCheckOK(typed);
    }

    public void OnClick_Cancel() => OnClose();

    public override void OnClose()
    {
        password.Text = "";
        base.OnClose();
    }
}
