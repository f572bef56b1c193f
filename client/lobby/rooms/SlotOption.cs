namespace Ironveil.Client;

/// <summary>One of the room's places: open, to move there, or closed. Members' rows lie on it.</summary>
public class SlotOption : Component
{
    /// <summary>Shows that the place is free.</summary>
    public Button button = null!;

    /// <summary>Shows that it is closed.</summary>
    public SceneObject OffImage = null!;

    public void SlotSetting(bool open)
    {
        button.Interactable = open;
        OffImage.SetActive(!open);
    }

    /// <summary>A member sits here.</summary>
    public bool IsTaken
    {
        get
        {
            foreach (var child in Transform.Children)
            {
                if (child.Owner.Active && child.Owner.Get<PlayerSlotData>() is not null)
                    return true;
            }

            return false;
        }
    }

    public bool IsFree => !OffImage.Active && !IsTaken;

    /// <summary>Offers the place to whoever may come, or gives way to the member on it.</summary>
    public void ShowFree() => button.Owner.SetActive(IsFree);
}
