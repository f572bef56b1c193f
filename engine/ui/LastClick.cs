using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The last click of any pointer, because each touch is a new one. Many players double-click everything, so the next
/// press can still be meant for what was there before.
/// </summary>
static class LastClick
{
    /// <summary>Maximum time between the two clicks of a double click, in seconds.</summary>
    const double DoubleClick = 0.5;

    /// <summary>
    /// The time after a click in which another press at the same place still means what was clicked, in seconds.
    /// </summary>
    const double SecondPress = 0.4;

    /// <summary>How far the pointer moves at most during a double click, in design units.</summary>
    const float SamePlace = 8;

    /// <summary>The mouse movement after a click that shows that the player is aiming: 10 pixels.</summary>
    const float Aiming = 1 / 6f;

    /// <summary>The clicked control, or null if there was none.</summary>
    static SceneObject? target;
    static Vector2 position;
    static bool wasSecond;

    /// <summary>
    /// Opening a screen can take long, and the player can't see it before. So this is the time of the next frame, and
    /// null until then.
    /// </summary>
    static double? time = double.NegativeInfinity;

    /// <summary>How far the mouse has turned the view since the click.</summary>
    static Vector2 turned;

    /// <summary>
    /// Seconds from the click to the input of this frame. All input since the last frame arrives together, so in a slow
    /// frame it may have been made much earlier.
    /// </summary>
    static double Age => time is { } then ? Clock.Now - Clock.Delta - then : 0;

    /// <summary>Called once per frame, before the pointers are updated.</summary>
    public static void StartFrame() => time ??= Clock.Now;

    public static void Set(SceneObject? clicked, Vector2 at, bool isSecond = false)
    {
        target = clicked;
        position = at;
        wasSecond = isSecond;
        time = null;
        turned = default;
    }

    /// <summary>
    /// Whether a click on a control now is the second half of a double click. A third click starts a new one.
    /// </summary>
    public static bool IsRepeatedBy(SceneObject clicked) =>
        ReferenceEquals(target, clicked) && !wasSecond && Age <= DoubleClick;

    /// <summary>
    /// Whether a press is the second half of a double click whose first half has opened, closed or moved something, so
    /// that another control is under the pointer now.
    /// </summary>
    public static bool WasMeantForAnother(SceneObject? control, Vector2 at) =>
        target is not null
        && !ReferenceEquals(target, control)
        && Age <= SecondPress
        && Vector2.Distance(at, position) < SamePlace;

    /// <summary>
    /// Called in each frame in which the mouse turns the view. The second half of a double click whose first half has
    /// closed a menu must not fire a weapon, unless the player has aimed since.
    /// </summary>
    public static void KeepFromGame()
    {
        turned += Input.MouseMove;
        if (Age > SecondPress)
            Input.StopIgnoring(Key.MouseLeft);
        else if (turned.Length() <= Aiming && Input.WasPressed(Key.MouseLeft))
            Input.Ignore(Key.MouseLeft);
    }

    public static void Reset()
    {
        Set(null, default);
        time = double.NegativeInfinity;
    }
}
