namespace Ironveil.Engine;

/// <summary>A line drawing of the theme's icon set, in the colour of text.</summary>
public class Icon : Graphic
{
    [Stored] string symbol = "";

    public Icon() => TakesPointer = false;

    /// <summary>Name in the icon set, such as "back".</summary>
    public string Symbol
    {
        get => symbol;
        set
        {
            if (symbol == value)
                return;

            symbol = value;
            Repaint();
        }
    }
}
