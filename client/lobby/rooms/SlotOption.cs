namespace Ironveil.Client;

/// <summary>
/// A slot of the room. It is open, so that a player can move there, or closed. A member's row covers it.
/// </summary>
public class SlotOption : Component
{
    /// <summary>Shown while the slot is free.</summary>
    public Button button = null!;

    /// <summary>Shown while the slot is closed.</summary>
    public SceneObject OffImage = null!;

    public void SlotSetting(bool open)
    {
        button.Interactable = open;
        OffImage.SetActive(!open);
    }

    /// <summary>Whether a member uses the slot.</summary>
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

    /// <summary>Shows the button if the slot is free.</summary>
    public void ShowFree() => button.Owner.SetActive(IsFree);
}
