namespace Ironveil.Engine;

/// <summary>A control that draws something itself.</summary>
public abstract class Graphic : Control
{
    [Stored] Color color = Color.White;
    [Stored] bool hasOwnColor;
    [Stored] bool takesPointer = true;
    [Stored] bool fillsWindow;

    /// <summary>Whether it stops the pointer instead of letting it through to whatever lies below.</summary>
    public bool TakesPointer
    {
        get => takesPointer;
        set => takesPointer = value;
    }

    /// <summary>Whether it extends to the edges of the window where that is wider or higher than the design.</summary>
    public bool FillsWindow
    {
        get => fillsWindow;
        set
        {
            fillsWindow = value;
            Repaint();
        }
    }

    public Color Color
    {
        get => color;
        set
        {
            if (hasOwnColor && color == value)
                return;

            color = value;
            hasOwnColor = true;
            Repaint();
        }
    }

    /// <summary>Whether a colour was set, which replaces that of its look or text style.</summary>
    public bool HasOwnColor => hasOwnColor;

    internal override bool StopsPointer => takesPointer;
}
