namespace Ironveil.Engine;

/// <summary>A picture, or the live view of a camera.</summary>
public class Image : Graphic
{
    [Stored] Sprite? sprite;
    [Stored] float fillAmount = 1;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (ReferenceEquals(sprite, value))
                return;

            sprite = value;
            Repaint();
        }
    }

    /// <summary>Share of the picture that is shown, from 0 to 1.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (fillAmount == value)
                return;

            fillAmount = value;
            Repaint();
        }
    }
}
