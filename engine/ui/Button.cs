namespace Ironveil.Engine;

/// <summary>Something to click; its look is a style of the theme.</summary>
public class Button : Interactive, IPointerClick
{
    /// <summary>Enter presses it while no control has the keyboard and nothing lies over it.</summary>
    public bool TakesEnter;

    public readonly Signal Clicked = new();

    /// <summary>Follows the second of two quick clicks.</summary>
    public readonly Signal DoubleClicked = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        Use();
        if (pointer.IsSecondClick && CanUse)
            DoubleClicked.Raise();
    }

    internal override void Use()
    {
        if (CanUse)
            Clicked.Raise();
    }
}
