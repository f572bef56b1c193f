using System.Collections;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>How a screen appears and disappears.</summary>
public enum MotionKind
{
    /// <summary>Fades in and rises a little.</summary>
    Page,

    /// <summary>Fades in. Its content, except what fills the window, also grows a little.</summary>
    Popup,

    /// <summary>Moves in from the top.</summary>
    Toast,

    /// <summary>Moves in from the left.</summary>
    Menu,

    /// <summary>Is completely visible at once, and only fades out.</summary>
    FadeOut,
}

/// <summary>Animates an object when it is shown or hidden. For the game it is there or gone at once.</summary>
public sealed class Motion : Component
{
    /// <param name="From">Offset at the start of the animation.</param>
    /// <param name="OutSeconds">How long a hidden screen stays visible, in seconds.</param>
    readonly record struct Timing(double Seconds, Vector3 From, double OutSeconds);

    /// <summary>The content of a popup grows from this scale to 1.</summary>
    const float PopupStartScale = 0.97f;

    const double PopupSeconds = 0.16;

    /// <summary>In the order of <see cref="MotionKind"/>.</summary>
    static readonly Timing[] Timings =
    [
        new(0.18, new Vector3(0, -16, 0), 0.15),
        new(0.12, Vector3.Zero, 0.10),
        new(0.20, new Vector3(0, 24, 0), 0.15),
        new(0.20, new Vector3(-48, 0, 0), 0.10),
        new(0, Vector3.Zero, 0.15),
    ];

    public MotionKind Kind;

    /// <summary>
    /// How long it stays invisible, in seconds. A screen that is hidden again before that never appears.
    /// </summary>
    public float Delay;

    /// <summary>The position last set by the animation.</summary>
    Vector3 lastPosition;

    /// <summary>Its offset from the resting position.</summary>
    Vector3 offset;
    bool isMoving;

    /// <summary>Whether it isn't completely visible or at its place yet.</summary>
    internal bool IsAppearing => isMoving;

    internal double SecondsOut => Timings[(int)Kind].OutSeconds;

    protected internal override void WhenEnabled()
    {
        if (Kind != MotionKind.FadeOut)
            StartRoutine(Appear());
    }

    protected internal override void WhenDisabled()
    {
        // Jump to the end of the animation.
        if (isMoving)
            Show(Delay + PopupSeconds + Timings[(int)Kind].Seconds);
    }

    IEnumerator Appear()
    {
        var start = Clock.Now;
        isMoving = true;
        while (isMoving)
        {
            Show(Clock.Now - start);
            yield return null;
        }
    }

    void Show(double time)
    {
        time -= Delay;
        var timing = Timings[(int)Kind];
        var progress = Ease(time / timing.Seconds);
        var rect = (UiRect)Transform;
        rect.Opacity = progress;
        // Other code moved the object during the animation, so that is its new resting position.
        if (rect.LocalPosition != lastPosition)
            offset = Vector3.Zero;

        var restPosition = rect.LocalPosition - offset;
        offset = timing.From * (1 - progress);
        lastPosition = restPosition + offset;
        rect.LocalPosition = lastPosition;
        isMoving = progress < 1;
        if (Kind == MotionKind.Popup)
            ScalePopup(rect, Ease(time / PopupSeconds));
    }

    void ScalePopup(UiRect rect, float progress)
    {
        isMoving |= progress < 1;
        foreach (var child in rect.Children)
        {
            if (child.Owner.Get<Graphic>() is not { FillsWindow: true })
                child.LocalScale = new Vector3(PopupStartScale + (1 - PopupStartScale) * progress);
        }
    }

    /// <summary>Starts fast and ends slowly.</summary>
    static float Ease(double progress) => 1 - MathF.Pow(1 - (float)Math.Clamp(progress, 0, 1), 3);
}
