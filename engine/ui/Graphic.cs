namespace Ironveil.Engine;

/// <summary>A control that draws something of its own.</summary>
public abstract class Graphic : Control
{
    [Stored] Color color = Color.White;

    /// <summary>Whether the pointer hits it, or goes through to what lies below.</summary>
    public bool TakesPointer = true;

    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;

            color = value;
            Repaint();
        }
    }
}
