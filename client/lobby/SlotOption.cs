namespace Ironveil.Client;

/// <summary>One of the room's places: open, to move there, or closed.</summary>
public class SlotOption : Component
{
    /// <summary>By default the one on the same object.</summary>
    [Optional] public Button? button;

    /// <summary>By default the child "SlotOff".</summary>
    [Optional] public SceneObject? OffImage;

    public void ResetOption()
    {
    }

    public void SlotSetting(bool open)
    {
    }
}
