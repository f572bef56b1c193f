namespace Ironveil.Client;

/// <summary>
/// Says that purchases can't be cancelled. A button of <see cref="Popup_Info"/> opens it, but is always hidden.
/// </summary>
public sealed class Popup_Withdrawal : UIBase
{
    public void OnClick_Confirm() => OnClose();
}
