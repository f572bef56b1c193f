namespace Ironveil.Engine;

/// <summary>Something to click; its look is a style of the theme.</summary>
public class Button : Interactive, IPointerClick
{
    public readonly Signal Clicked = new();

    public void OnPointerClick(PointerEvent pointer) => Use();

    internal override void Use()
    {
        if (CanUse)
            Clicked.Raise();
    }
}
