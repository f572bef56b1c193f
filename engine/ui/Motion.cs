using System.Collections;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>How something comes onto the window and leaves it.</summary>
public enum MotionKind
{
    /// <summary>Fades and rises a little.</summary>
    Page,

    /// <summary>Fades; what lies on it, but not what fills the window, grows a little.</summary>
    Popup,

    /// <summary>Comes down from above.</summary>
    Toast,

    /// <summary>Comes from the left.</summary>
    Menu,
}

/// <summary>
/// Lets its object come in when it is shown, and fade out when it is hidden. For the game it is there, or gone, at once.
/// </summary>
public sealed class Motion : Component
{
    /// <param name="From">Where it starts, from where it comes to rest.</param>
    /// <param name="Out">Seconds that a hidden screen is still seen.</param>
    readonly record struct Course(double Seconds, Vector3 From, double Out);

    /// <summary>Size at which a box on a popup starts, and how long it grows.</summary>
    const float BoxSize = 0.97f;
    const double BoxSeconds = 0.16;

    static readonly Course[] Courses =
    [
        new(0.18, new Vector3(0, -16, 0), 0.10),
        new(0.12, Vector3.Zero, 0.10),
        new(0.20, new Vector3(0, 24, 0), 0.15),
        new(0.20, new Vector3(-48, 0, 0), 0.10),
    ];

    public MotionKind Kind;

    /// <summary>Seconds that it stays unseen: what goes again before that does not flicker.</summary>
    public float Delay;

    /// <summary>Where it was put last, and how far that is from where it comes to rest.</summary>
    Vector3 place;
    Vector3 offset;
    bool isMoving;

    internal double SecondsOut => Courses[(int)Kind].Out;

    protected internal override void WhenEnabled() => StartRoutine(ComeIn());

    protected internal override void WhenDisabled()
    {
        if (isMoving)
            Show(Delay + BoxSeconds + Courses[(int)Kind].Seconds);
    }

    IEnumerator ComeIn()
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
        var course = Courses[(int)Kind];
        var share = Ease(time / course.Seconds);
        var rect = (UiRect)Transform;
        rect.Opacity = share;
        // Whoever placed it meanwhile meant where it comes to rest.
        if (rect.LocalPosition != place)
            offset = Vector3.Zero;

        var rest = rect.LocalPosition - offset;
        offset = course.From * (1 - share);
        rect.LocalPosition = place = rest + offset;
        isMoving = share < 1;
        if (Kind == MotionKind.Popup)
            Grow(rect, Ease(time / BoxSeconds));
    }

    void Grow(UiRect rect, float share)
    {
        isMoving |= share < 1;
        foreach (var child in rect.Children)
        {
            if (child.Owner.Get<Graphic>() is not { FillsWindow: true })
                child.LocalScale = new Vector3(BoxSize + (1 - BoxSize) * share);
        }
    }

    /// <summary>Fast at first, slow at the end.</summary>
    static float Ease(double share) => 1 - MathF.Pow(1 - (float)Math.Clamp(share, 0, 1), 3);
}
