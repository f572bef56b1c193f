using System.Collections;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Shows part of a larger content, scrolled by wheel, bar, dragging or code.</summary>
public class ScrollView : Layout, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Design units per notch of the wheel.</summary>
    const float WheelWay = 120;

    /// <summary>
    /// Speed of wheel scrolling and of springing back: the fraction of the remaining distance per second.
    /// </summary>
    const float Haste = 18;

    /// <summary>The fraction of its speed that released content keeps after one second.</summary>
    const float Glide = 0.1f;

    /// <summary>Content slower than this, in design units per second, counts as stopped.</summary>
    const float Standing = 8;

    /// <summary>
    /// If the content was held still for this long, in seconds, it doesn't continue to move when released.
    /// </summary>
    const double StillTime = 0.08;

    /// <summary>The part that moves. It is a child of the viewport, which clips it.</summary>
    public UiRect Content = null!;
    public UiRect Viewport = null!;
    [Optional] public ScrollBar? VerticalBar;
    [Optional] public ScrollBar? HorizontalBar;
    public bool Horizontal;
    public bool Vertical = true;

    /// <summary>
    /// Whether the content can be dragged beyond its ends and springs back. Otherwise it stops there.
    /// </summary>
    public bool Elastic = true;

    /// <summary>Whether the content continues to move after a drag.</summary>
    public bool Inertia = true;

    /// <summary>Raised with the normalised position after every move.</summary>
    public readonly Signal<Vector2> Changed = new();

    bool isDragged;
    Vector2 speed;

    /// <summary>The target of wheel scrolling while it is in progress.</summary>
    Vector2? goal;
    Routine? moving;
    double draggedAt;
    (Vector2 At, Vector2 Size, Vector2 View)? told;

    /// <summary>1 is the top, 0 the bottom.</summary>
    public float VerticalPosition
    {
        get => Hidden.Y > 0 ? 1 - At.Y / Hidden.Y : 1;
        set => Jump(At with { Y = (1 - value) * Hidden.Y });
    }

    /// <summary>0 is the left end, 1 the right end.</summary>
    public float HorizontalPosition
    {
        get => Hidden.X > 0 ? At.X / Hidden.X : 0;
        set => Jump(At with { X = value * Hidden.X });
    }

    /// <summary>How far the content has moved left and up from its initial position at the top left.</summary>
    Vector2 At
    {
        get => new(
            Viewport.MinX - Content.LocalPosition.X - Content.MinX,
            Content.LocalPosition.Y + Content.MaxY - Viewport.MaxY);
        set
        {
            var place = Content.LocalPosition;
            if (Horizontal)
                place.X = Viewport.MinX - Content.MinX - value.X;

            if (Vertical)
                place.Y = Viewport.MaxY - Content.MaxY + value.Y;

            Content.LocalPosition = place;
        }
    }

    /// <summary>The size of the content that doesn't fit into the view.</summary>
    Vector2 Hidden => Vector2.Max(Vector2.Zero, Content.Size - Viewport.Size);

    internal override bool StopsPointer => true;

    protected internal override void WhenEnabled()
    {
        base.WhenEnabled();
        (Viewport.Layouts ??= []).Add(this);
        Content.Scroller = this;
    }

    protected internal override void WhenDisabled()
    {
        base.WhenDisabled();
        Viewport.Layouts?.Remove(this);
        isDragged = false;
        goal = null;
        speed = Vector2.Zero;
    }

    /// <summary>Moves the content to a position at once and stops any movement.</summary>
    void Jump(Vector2 at)
    {
        goal = null;
        speed = Vector2.Zero;
        At = Vector2.Clamp(at, Vector2.Zero, Hidden);
    }

    /// <summary>Scrolls just far enough to make a part of the content visible.</summary>
    public void Reveal(UiRect part)
    {
        var top = Viewport.MaxY - Viewport.FromScreen(part.ToScreen(new Vector2(0, part.MaxY))).Y;
        var left = Viewport.FromScreen(part.ToScreen(new Vector2(part.MinX, 0))).X - Viewport.MinX;
        var past = new Vector2(Past(left, part.Width, Viewport.Width), Past(top, part.Height, Viewport.Height));
        if (past != Vector2.Zero)
            Jump(At + past);
    }

    static float Past(float start, float length, float room) =>
        start < 0 ? start : Math.Min(start, Math.Max(0, start + length - room));

    /// <summary>
    /// Called when content or view changed: keeps the position in range, updates the bars and raises <see
    /// cref="Changed"/>.
    /// </summary>
    protected override void Arrange()
    {
        if (!isDragged && moving is not { IsRunning: true })
        {
            var inside = Vector2.Clamp(At, Vector2.Zero, Hidden);
            if (inside != At)
                At = inside;
        }

        var now = (At, Content.Size, Viewport.Size);
        if (now == told)
            return;

        var isFirst = told is null;
        told = now;
        VerticalBar.OrNull()?.Show(Part(Viewport.Height, Content.Height), 1 - Math.Clamp(VerticalPosition, 0, 1));
        HorizontalBar.OrNull()?.Show(Part(Viewport.Width, Content.Width), Math.Clamp(HorizontalPosition, 0, 1));
        if (!isFirst)
            Changed.Raise(new Vector2(HorizontalPosition, VerticalPosition));
    }

    static float Part(float view, float content) => content <= view + 0.5f ? 1 : view / content;

    void IScroll.OnScroll(PointerEvent pointer, float notches)
    {
        var way = Vertical ? new Vector2(0, -notches * WheelWay) : new Vector2(-notches * WheelWay, 0);
        goal = Vector2.Clamp((goal ?? At) + way, Vector2.Zero, Hidden);
        speed = Vector2.Zero;
        Move();
    }

    void IBeginDrag.OnBeginDrag(PointerEvent pointer)
    {
        isDragged = true;
        goal = null;
        speed = Vector2.Zero;
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var way = new Vector2(Horizontal ? -pointer.Delta.X : 0, Vertical ? pointer.Delta.Y : 0);
        var past = At - Vector2.Clamp(At, Vector2.Zero, Hidden);
        // Beyond the end, the content follows the pointer less and less.
        if (Elastic)
            way *= Vector2.One
                - Vector2.Min(Vector2.One, Vector2.Abs(past) * 2 / Vector2.Max(Vector2.One, Viewport.Size));

        var wanted = At + way;
        At = Elastic ? wanted : Vector2.Clamp(wanted, Vector2.Zero, Hidden);
        draggedAt = Clock.Now;
        if (Clock.Delta > 0)
            speed = Vector2.Lerp(speed, way / Clock.Delta, Math.Min(1, Clock.Delta * 20));
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        isDragged = false;
        if (!Inertia || Clock.Now - draggedAt > StillTime)
            speed = Vector2.Zero;

        Move();
    }

    void Move()
    {
        if (moving is not { IsRunning: true })
            moving = StartRoutine(KeepMoving());
    }

    /// <summary>Runs only while the content moves by itself.</summary>
    IEnumerator KeepMoving()
    {
        while (!isDragged)
        {
            var share = 1 - MathF.Exp(-Haste * Clock.Delta);
            var at = At + speed * Clock.Delta;
            var inside = Vector2.Clamp(at, Vector2.Zero, Hidden);
            var end = goal ?? inside;
            if (inside != at)
                speed = Vector2.Zero;

            speed *= MathF.Pow(Glide, Clock.Delta);
            at = Elastic || goal is not null ? Vector2.Lerp(at, end, share) : inside;
            if (Vector2.Distance(at, end) < 0.5f && speed.Length() < Standing)
            {
                At = end;
                break;
            }

            At = at;
            yield return null;
        }

        goal = null;
        speed = Vector2.Zero;
    }
}
