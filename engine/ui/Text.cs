using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

public enum TextAlign
{
    Left,
    Centre,
    Right,
}

/// <summary>Where the lines of a text stand in a higher rectangle.</summary>
public enum TextPlace
{
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// A text. Font, size and line height come from its style, by the script of each run; code may set a size of its own.
/// Tags such as &lt;color=#FF0000&gt;…&lt;/color&gt; colour parts of it.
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
    (TextRequest, Vector2) drawnFor;

    public Text() => TakesPointer = false;

    /// <summary>
    /// Called for each text whose template gives a number in place of a text: the game knows what that number means.
    /// </summary>
    public static Action<Text, int>? IdGiven { get; set; }

    /// <summary>Whether the game has a text of that number; the checker of templates names those that it has not.</summary>
    public static Func<int, bool>? IdIsKnown { get; set; }

    /// <summary>Sets a text as templates give it: a number is one of the game's texts, anything else stands for itself, also a number behind "=".</summary>
    internal void SetGiven(string given)
    {
        var id = IdIn(given);
        Value = id > 0 && IdGiven is not null ? "" : given.StartsWith('=') ? given[1..] : given;
        if (id > 0)
            IdGiven?.Invoke(this, id);
    }

    /// <summary>The number that a template gives in place of a text; 0 when it gives a text.</summary>
    internal static int IdIn(string given) =>
        given is [>= '1' and <= '9', ..] && int.TryParse(given, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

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

    /// <summary>Name of a text style of the theme.</summary>
    public string Style
    {
        get => style;
        set
        {
            style = value;
            Remeasure();
        }
    }

    /// <summary>0 takes the style's size.</summary>
    public float FontSize
    {
        get => fontSize;
        set
        {
            fontSize = value;
            Remeasure();
        }
    }

    /// <summary>Shrinks the text until it fits its rectangle.</summary>
    public bool BestFit
    {
        get => bestFit;
        set
        {
            bestFit = value;
            Remeasure();
        }
    }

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

    /// <summary>Breaks lines at the width of the rectangle.</summary>
    public bool Wraps
    {
        get => wraps;
        set
        {
            wraps = value;
            Remeasure();
        }
    }

    /// <summary>Ends in "…" where the rectangle does; for names.</summary>
    public bool Shortens
    {
        get => shortens;
        set
        {
            shortens = value;
            Repaint();
        }
    }

    /// <summary>Off for what somebody types or is called: tags in it are plain text.</summary>
    public bool ReadsTags
    {
        get => readsTags;
        set
        {
            readsTags = value;
            Remeasure();
        }
    }

    /// <summary>The size the text takes; lines break at the width of its rectangle when it wraps.</summary>
    public Vector2 PreferredSize
    {
        get
        {
            var request = Request(shorten: false);
            if (measured?.Request != request)
                measured = new TextLayout(request);

            // Whole units keep what stands behind the text sharp.
            return new Vector2(MathF.Ceiling(measured.Size.X - 0.01f), measured.Size.Y);
        }
    }

    /// <summary>The lines as they are drawn.</summary>
    internal TextLayout Layout()
    {
        var wanted = (Request(shortens), bestFit ? Rect.Size : Vector2.Zero);
        if (drawn is not null && drawnFor == wanted)
            return drawn;

        drawn?.Dispose();
        drawnFor = wanted;
        drawn = measured?.Request == wanted.Item1 ? measured : new TextLayout(wanted.Item1);
        if (bestFit && Rect.Width > 0)
            Shrink();

        return drawn;
    }

    void Shrink()
    {
        const float smallest = 10;
        while (drawn!.FontSize > smallest && (drawn.Size.X > Rect.Width + 0.5f || drawn.Size.Y > Rect.Height + 0.5f))
        {
            // One line shrinks in proportion; with several the breaks move, so the way there is gradual.
            var share = wraps ? 1 : Math.Min(Rect.Width / drawn.Size.X, Rect.Height / drawn.Size.Y);
            var size = Math.Min(drawn.FontSize * share, drawn.FontSize - 0.5f);
            drawn = new TextLayout(drawn.Request with { Size = Math.Max(smallest, size) });
        }
    }

    TextRequest Request(bool shorten)
    {
        var size = bestFit && bestFitMax > 0 ? bestFitMax : fontSize;
        return new TextRequest(value, Theme.Text(style), size, wraps || shorten ? Rect.Width : float.PositiveInfinity, shorten, readsTags);
    }

    void Remeasure()
    {
        Repaint();
        if (Owner is not null)
            Rect.ArrangeAgain();
    }
}
