using System.Collections;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Shows part of a larger content, scrolled by wheel, bar, dragging or code.</summary>
public class ScrollView : Layout, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Design units per notch of the wheel.</summary>
    const float WheelDistance = 120;

    /// <summary>
    /// Speed of wheel scrolling and of springing back: the fraction of the remaining distance per second.
    /// </summary>
    const float SpringRate = 18;

    /// <summary>The fraction of its speed that released content keeps after one second.</summary>
    const float RemainingSpeed = 0.1f;

    /// <summary>Content slower than this, in design units per second, counts as stopped.</summary>
    const float StoppedSpeed = 8;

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
    Vector2? target;
    Routine? moving;
    double lastDragTime;
    (Vector2 Offset, Vector2 Content, Vector2 View)? lastLayout;

    /// <summary>1 is the top, 0 the bottom.</summary>
    public float VerticalPosition
    {
        get => MaxOffset.Y > 0 ? 1 - Offset.Y / MaxOffset.Y : 1;
        set => Jump(Offset with { Y = (1 - value) * MaxOffset.Y });
    }

    /// <summary>0 is the left end, 1 the right end.</summary>
    public float HorizontalPosition
    {
        get => MaxOffset.X > 0 ? Offset.X / MaxOffset.X : 0;
        set => Jump(Offset with { X = value * MaxOffset.X });
    }

    /// <summary>How far the content has moved left and up from its initial position at the top left.</summary>
    Vector2 Offset
    {
        get => new(
            Viewport.MinX - Content.LocalPosition.X - Content.MinX,
            Content.LocalPosition.Y + Content.MaxY - Viewport.MaxY);
        set
        {
            var position = Content.LocalPosition;
            if (Horizontal)
                position.X = Viewport.MinX - Content.MinX - value.X;

            if (Vertical)
                position.Y = Viewport.MaxY - Content.MaxY + value.Y;

            Content.LocalPosition = position;
        }
    }

    /// <summary>The largest offset: the size of the content that doesn't fit into the view.</summary>
    Vector2 MaxOffset => Vector2.Max(Vector2.Zero, Content.Size - Viewport.Size);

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
        target = null;
        speed = Vector2.Zero;
    }

    /// <summary>Moves the content to a position at once and stops any movement.</summary>
    void Jump(Vector2 offset)
    {
        target = null;
        speed = Vector2.Zero;
        Offset = Vector2.Clamp(offset, Vector2.Zero, MaxOffset);
    }

    /// <summary>Scrolls just far enough to make a part of the content visible.</summary>
    public void Reveal(UiRect part)
    {
        var top = Viewport.MaxY - Viewport.FromScreen(part.ToScreen(new Vector2(0, part.MaxY))).Y;
        var left = Viewport.FromScreen(part.ToScreen(new Vector2(part.MinX, 0))).X - Viewport.MinX;
        var overshoot = new Vector2(
            Overshoot(left, part.Width, Viewport.Width),
            Overshoot(top, part.Height, Viewport.Height));
        if (overshoot != Vector2.Zero)
            Jump(Offset + overshoot);
    }

    /// <summary>How far a part lies beyond the end of the view; negative if it lies before its start.</summary>
    static float Overshoot(float start, float length, float viewLength) =>
        start < 0 ? start : Math.Min(start, Math.Max(0, start + length - viewLength));

    /// <summary>
    /// Called when content or view changed: keeps the position in range, updates the bars and raises <see
    /// cref="Changed"/>.
    /// </summary>
    protected override void Arrange()
    {
        if (!isDragged && moving is not { IsRunning: true })
        {
            var inside = Vector2.Clamp(Offset, Vector2.Zero, MaxOffset);
            if (inside != Offset)
                Offset = inside;
        }

        var layout = (Offset, Content.Size, Viewport.Size);
        if (layout == lastLayout)
            return;

        var isFirst = lastLayout is null;
        lastLayout = layout;
        var visibleHeight = VisibleFraction(Viewport.Height, Content.Height);
        var visibleWidth = VisibleFraction(Viewport.Width, Content.Width);
        VerticalBar.OrNull()?.Show(visibleHeight, 1 - Math.Clamp(VerticalPosition, 0, 1));
        HorizontalBar.OrNull()?.Show(visibleWidth, Math.Clamp(HorizontalPosition, 0, 1));
        if (!isFirst)
            Changed.Raise(new Vector2(HorizontalPosition, VerticalPosition));
    }

    static float VisibleFraction(float view, float content) => content <= view + 0.5f ? 1 : view / content;

    void IScroll.OnScroll(PointerEvent pointer, float notches)
    {
        var movement = Vertical ? new Vector2(0, -notches * WheelDistance) : new Vector2(-notches * WheelDistance, 0);
        target = Vector2.Clamp((target ?? Offset) + movement, Vector2.Zero, MaxOffset);
        speed = Vector2.Zero;
        StartMoving();
    }

    void IBeginDrag.OnBeginDrag(PointerEvent pointer)
    {
        isDragged = true;
        target = null;
        speed = Vector2.Zero;
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var movement = new Vector2(Horizontal ? -pointer.Delta.X : 0, Vertical ? pointer.Delta.Y : 0);
        var overshoot = Offset - Vector2.Clamp(Offset, Vector2.Zero, MaxOffset);
        // Beyond the end, the content follows the pointer less and less.
        if (Elastic)
        {
            var resistance = Vector2.Abs(overshoot) * 2 / Vector2.Max(Vector2.One, Viewport.Size);
            movement *= Vector2.One - Vector2.Min(Vector2.One, resistance);
        }

        var position = Offset + movement;
        Offset = Elastic ? position : Vector2.Clamp(position, Vector2.Zero, MaxOffset);
        lastDragTime = Clock.Now;
        // The speed is averaged over about a twentieth of a second.
        if (Clock.Delta > 0)
            speed = Vector2.Lerp(speed, movement / Clock.Delta, Math.Min(1, Clock.Delta * 20));
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        isDragged = false;
        if (!Inertia || Clock.Now - lastDragTime > StillTime)
            speed = Vector2.Zero;

        StartMoving();
    }

    void StartMoving()
    {
        if (moving is not { IsRunning: true })
            moving = StartRoutine(KeepMoving());
    }

    /// <summary>Runs only while the content moves by itself.</summary>
    IEnumerator KeepMoving()
    {
        while (!isDragged)
        {
            // After the wheel was turned, the content approaches a target. After a drag it glides on, and is pulled back
            // from beyond its ends: elsewhere, end is the same as offset, and Lerp changes nothing.
            var fraction = 1 - MathF.Exp(-SpringRate * Clock.Delta);
            var offset = Offset + speed * Clock.Delta;
            var inside = Vector2.Clamp(offset, Vector2.Zero, MaxOffset);
            var end = target ?? inside;
            if (inside != offset)
                speed = Vector2.Zero;

            speed *= MathF.Pow(RemainingSpeed, Clock.Delta);
            offset = Elastic || target is not null ? Vector2.Lerp(offset, end, fraction) : inside;
            if (Vector2.Distance(offset, end) < 0.5f && speed.Length() < StoppedSpeed)
            {
                Offset = end;
                break;
            }

            Offset = offset;
            yield return null;
        }

        target = null;
        speed = Vector2.Zero;
    }
}
