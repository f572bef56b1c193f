namespace Ironveil.Engine;

/// <summary>A button. Its look is a style of the theme.</summary>
public class Button : Interactive, IPointerClick
{
    /// <summary>Whether Enter presses it while no control has the keyboard focus and nothing covers it.</summary>
    public bool TakesEnter;

    /// <summary>
    /// Whether a double click counts as one click. For buttons whose second click would undo the first one, or would
    /// be about the next row of a list.
    /// </summary>
    public bool ClicksOnce;

    public readonly Signal Clicked = new();

    /// <summary>Raised at the second of two quick clicks.</summary>
    public readonly Signal DoubleClicked = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!pointer.IsSecondClick || !ClicksOnce)
            Use();

        if (pointer.IsSecondClick && CanUse)
            DoubleClicked.Raise();
    }

    internal override void Use()
    {
        if (!CanUse)
            return;

        Used?.Invoke();
        Clicked.Raise();
    }
}
