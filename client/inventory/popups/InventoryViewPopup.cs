namespace Ironveil.Client;

/// <summary>An empty popup that nothing opens, because items are shown by <see cref="Popup_Info"/>.</summary>
public sealed class InventoryViewPopup : UIBase
{
    public void TochClose() => OnClose();
}
