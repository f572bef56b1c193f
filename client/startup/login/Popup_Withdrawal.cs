namespace Ironveil.Client;

/// <summary>A notice that the player must confirm before buying.</summary>
public sealed class Popup_Withdrawal : UIBase
{
    public void OnClick_Confirm() => OnClose();
}
