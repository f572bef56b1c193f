namespace Ironveil.Engine;

/// <summary>How a picture lies in a rectangle of other proportions.</summary>
public enum PictureFit
{
    /// <summary>Takes the rectangle's size.</summary>
    Stretch,

    /// <summary>Whole, in the middle.</summary>
    Inside,

    /// <summary>Covers the rectangle; what stands out is cut off.</summary>
    Cover,
}

/// <summary>From where <see cref="Image.FillAmount"/> counts.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Clockwise, from the top.</summary>
    Clock,
}

/// <summary>A picture, or the live view of a camera. Without either it is a rectangle of its colour, if it has one.</summary>
public class Image : Graphic
{
    [Stored] Sprite? sprite;
    [Stored] float fillAmount = 1;
    [Stored] FillFrom fillFrom;
    [Stored] PictureFit fit;
    ViewTexture? view;

    /// <summary>What a camera sees, drawn in place of the sprite.</summary>
    public ViewTexture? View
    {
        get => view;
        set
        {
            if (ReferenceEquals(view, value))
                return;

            view = value;
            Repaint();
        }
    }

    public PictureFit Fit
    {
        get => fit;
        set
        {
            fit = value;
            Repaint();
        }
    }

    public FillFrom FillFrom
    {
        get => fillFrom;
        set
        {
            fillFrom = value;
            Repaint();
        }
    }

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
