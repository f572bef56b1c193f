namespace Ironveil.Engine;

/// <summary>An outline icon of the theme, drawn in the text colour.</summary>
public class Icon : Graphic
{
    [Stored] string symbol = "";

    public Icon() => TakesPointer = false;

    /// <summary>The name in the icon set, such as "back".</summary>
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
