namespace Ironveil.Engine;

/// <summary>How a picture fits into a rectangle with other proportions.</summary>
public enum PictureFit
{
    /// <summary>Stretched to the size of the rectangle.</summary>
    Stretch,

    /// <summary>Completely visible and centred.</summary>
    Inside,

    /// <summary>Covers the whole rectangle; the rest is cut off.</summary>
    Cover,
}

/// <summary>Where <see cref="Image.FillAmount"/> starts.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Clockwise from the top.</summary>
    Clock,
}

/// <summary>
/// Shows a picture or the live view of a camera. With neither, it is a rectangle in its colour, if it has one.
/// </summary>
public class Image : Graphic
{
    [Stored] Sprite? sprite;
    [Stored] float fillAmount = 1;
    [Stored] FillFrom fillFrom;
    [Stored] PictureFit fit;
    ViewTexture? view;

    /// <summary>A camera view that replaces the sprite.</summary>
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

    /// <summary>How much of the picture is shown, from 0 to 1.</summary>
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
