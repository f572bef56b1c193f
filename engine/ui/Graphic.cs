namespace Ironveil.Engine;

/// <summary>A control that draws something of its own.</summary>
public abstract class Graphic : Control
{
    [Stored] Color color = Color.White;
    [Stored] bool hasOwnColor;
    [Stored] bool takesPointer = true;
    [Stored] bool fillsWindow;

    /// <summary>Whether the pointer hits it, or goes through to what lies below.</summary>
    public bool TakesPointer
    {
        get => takesPointer;
        set => takesPointer = value;
    }

    /// <summary>Reaches the edges of the window, also where that is wider or higher than the design.</summary>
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

    /// <summary>A colour was given: it takes the place of the one that its look or text style has.</summary>
    public bool HasOwnColor => hasOwnColor;

    internal override bool StopsPointer => takesPointer;
}
