using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

public enum TextAlign
{
    Left,
    Centre,
    Right,
}

/// <summary>Vertical position of the lines in a higher rectangle.</summary>
public enum TextPlace
{
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// A text. Its style gives font, size and line height for each script; code may set another size. Tags such as
/// &lt;color=#FF0000&gt;…&lt;/color&gt; colour parts of it.
/// </summary>
public class Text : Graphic
{
    [Stored] string value = "";
    [Stored] string style = "body";
    [Stored] float fontSize;
    [Stored] bool bestFit;
    [Stored] float bestFitMax;
    [Stored] TextAlign align;
    [Stored] TextPlace place = TextPlace.Middle;
    [Stored] bool wraps;
    [Stored] bool readsTags = true;
    [Stored] bool shortens;

    TextLayout? measured;
    TextLayout? drawn;

    /// <summary>
    /// What <see cref="drawn"/> was made for: the request and, with best fit, the size of the rectangle.
    /// </summary>
    (TextRequest, Vector2) drawnFor;

    public Text() => TakesPointer = false;

    /// <summary>
    /// Called for each text whose template gives a number instead of a text. The game looks the number up in its text
    /// table.
    /// </summary>
    public static Action<Text, int>? IdGiven { get; set; }

    /// <summary>
    /// Tells whether the game has a text with that number. The template checker reports those it doesn't have.
    /// </summary>
    public static Func<int, bool>? IdIsKnown { get; set; }

    /// <summary>
    /// Sets a text from a template: a number refers to one of the game's texts, anything else is the text itself. "="
    /// before a number makes it a plain text.
    /// </summary>
    internal void SetFromTemplate(string value)
    {
        var id = ParseId(value);
        if (id > 0 && IdGiven is not null)
        {
            Value = "";
            IdGiven(this, id);
            return;
        }

        Value = value.StartsWith('=') ? value[1..] : value;
    }

    /// <summary>The text number in a template value; 0 if it is a plain text.</summary>
    internal static int ParseId(string value)
    {
        var startsLikeId = value is [>= '1' and <= '9', ..];
        return startsLikeId && int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? id
            : 0;
    }

    public string Value
    {
        get => value;
        set
        {
            value ??= "";
            if (this.value == value)
                return;

            this.value = value;
            Remeasure();
        }
    }

    /// <summary>The name of a text style of the theme.</summary>
    public string Style
    {
        get => style;
        set
        {
            style = value;
            Remeasure();
        }
    }

    /// <summary>0 uses the size of the style.</summary>
    public float FontSize
    {
        get => fontSize;
        set
        {
            fontSize = value;
            Remeasure();
        }
    }

    /// <summary>Reduces the font size until the text fits its rectangle.</summary>
    public bool BestFit
    {
        get => bestFit;
        set
        {
            bestFit = value;
            Remeasure();
        }
    }

    /// <summary>The font size at which <see cref="BestFit"/> starts; 0 uses <see cref="FontSize"/>.</summary>
    public float BestFitMax
    {
        get => bestFitMax;
        set
        {
            bestFitMax = value;
            Remeasure();
        }
    }

    public TextAlign Align
    {
        get => align;
        set
        {
            align = value;
            Repaint();
        }
    }

    public TextPlace Place
    {
        get => place;
        set
        {
            place = value;
            Repaint();
        }
    }

    /// <summary>Whether lines break at the width of the rectangle.</summary>
    public bool Wraps
    {
        get => wraps;
        set
        {
            wraps = value;
            Remeasure();
        }
    }

    /// <summary>Whether a text that is too long ends in "…". For names.</summary>
    public bool Shortens
    {
        get => shortens;
        set
        {
            shortens = value;
            Repaint();
        }
    }

    /// <summary>Whether tags are read. Turn it off for names and texts typed by players.</summary>
    public bool ReadsTags
    {
        get => readsTags;
        set
        {
            readsTags = value;
            Remeasure();
        }
    }

    /// <summary>The size that the text needs. If it wraps, lines break at the width of its rectangle.</summary>
    public Vector2 PreferredSize
    {
        get
        {
            var request = Request(shorten: false);
            if (measured?.Request != request)
                measured = new TextLayout(request);

            // Whole units keep the control next to the text sharp.
            return new Vector2(MathF.Ceiling(measured.Size.X - 0.01f), measured.Size.Y);
        }
    }

    /// <summary>The lines as they are drawn.</summary>
    internal TextLayout Layout()
    {
        var request = Request(shortens);
        var key = (request, bestFit ? Rect.Size : Vector2.Zero);
        if (drawn is not null && drawnFor == key)
            return drawn;

        // This only frees what was prepared for drawing. If it is also the measured layout, that can still be used.
        drawn?.Dispose();
        drawnFor = key;
        drawn = measured?.Request == request ? measured : new TextLayout(request);
        if (bestFit && Rect.Width > 0)
            Shrink();

        return drawn;
    }

    void Shrink()
    {
        const float smallest = 10;
        while (drawn!.FontSize > smallest && (drawn.Size.X > Rect.Width + 0.5f || drawn.Size.Y > Rect.Height + 0.5f))
        {
            // A single line shrinks in proportion. With several lines the breaks move, so the size is reduced step by
            // step.
            var factor = wraps ? 1 : Math.Min(Rect.Width / drawn.Size.X, Rect.Height / drawn.Size.Y);
            var size = Math.Min(drawn.FontSize * factor, drawn.FontSize - 0.5f);
            drawn = new TextLayout(drawn.Request with { Size = Math.Max(smallest, size) });
        }
    }

    TextRequest Request(bool shorten)
    {
        var size = bestFit && bestFitMax > 0 ? bestFitMax : fontSize;
        return new TextRequest(value, Theme.Text(style), size,
            wraps || shorten ? Rect.Width : float.PositiveInfinity, shorten, readsTags);
    }

    void Remeasure()
    {
        Repaint();
        if (Owner is not null)
            Rect.ArrangeAgain();
    }
}
