namespace Ironveil.Client;

/// <summary>A notice that the player confirms before he buys.</summary>
public sealed class Popup_Withdrawal : UIBase
{
    public void OnClick_Confirm() => OnClose();
}
