namespace Ironveil.Engine;

/// <summary>Something to click; its look is a style of the theme.</summary>
public class Button : Control, IPointerClick
{
    [Stored] bool interactable = true;

    public readonly Signal Clicked = new();

    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;

            interactable = value;
            Repaint();
        }
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (interactable && IsActive)
            Clicked.Raise();
    }
}
