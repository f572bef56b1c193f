namespace Ironveil.Client;

public partial class LobbyTopUI
{
    [NotStored] public Popup_QuickStartUI? quickStartUI;

    /// <summary>Asks whether a quick match is possible.</summary>
    [LeadsTo(typeof(Popup_QuickStartUI))]
    public void OnClick_QuickJoin()
    {
    }

    /// <summary>It is: looks for one.</summary>
    public void QuickJoin()
    {
    }
}
