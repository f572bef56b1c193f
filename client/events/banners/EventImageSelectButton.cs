namespace Ironveil.Client;

/// <summary>A button that scrolls to one banner.</summary>
public sealed class EventImageSelectButton : Component
{
    public Image mark = null!;

    [NotStored] public Lobby_EventList lobby_EventList = null!;
    [NotStored] public int myEventNumber;

    public void OnClick_EventPageGo() => lobby_EventList.GoEventImage(myEventNumber);
}
