/*
 * Feeds the frame's input to the screens. Run lays them out, then updates the fingers, the mouse
 * and finally the keys. Each touching finger keeps its own ScreenPointer from frame to frame,
 * since that holds what is hovered, pressed and dragged.
 */
namespace Ironveil.Engine;

/// <summary>Passes pointer and keyboard input to the screens, before anything else in a frame.</summary>
static class ScreenEvents
{
    static ScreenPointer mouse = new(PointerEvent.Mouse);
    static readonly List<ScreenPointer> Fingers = [];

    public static void Run()
    {
        Layout.RunAll();
        LastClick.StartFrame();
        if (Input.PointerLocked)
            LastClick.KeepFromGame();

        // Must precede the mouse, which is ignored while Fingers has entries.
        FollowFingers();
        // While the mouse turns the view it points at nothing. Some systems also report touches as a mouse.
        if (Input.PointerLocked || Fingers.Count > 0)
            mouse.Leave();
        else
            mouse.Update(Input.Pointer, Input.WasPressed(Key.MouseLeft), Input.WasReleased(Key.MouseLeft), Input.Wheel);

        ScreenKeys.Run();
    }

    static void FollowFingers()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            var finger = Fingers.Find(f => f.Id == touch.FingerId);
            if (finger is null)
            {
                // A touch first seen when already over was never pressed here, so it raises
                // nothing.
                if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
                    continue;

                Fingers.Add(finger = new ScreenPointer(touch.FingerId));
                finger.Update(touch.Position, wentDown: true, wentUp: false, wheel: 0);
                continue;
            }

            // A cancelled touch isn't a release here: Leave below ends its press without a click.
            finger.Update(touch.Position, wentDown: false, wentUp: touch.Phase == TouchPhase.Ended, wheel: 0);
        }

        // Runs backwards because RemoveAt shifts the later entries.
        for (var i = Fingers.Count - 1; i >= 0; i--)
        {
            if (IsDown(Fingers[i].Id))
                continue;

            Fingers[i].Leave();
            Fingers.RemoveAt(i);
        }
    }

    /// <summary>
    /// A finger missing from the touches counts as lifted, so its pointer can't linger.
    /// </summary>
    static bool IsDown(int finger)
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.FingerId == finger)
                return touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
        }

        return false;
    }

    public static void Reset()
    {
        mouse = new ScreenPointer(PointerEvent.Mouse);
        // Without Leave, no exit or release events reach the controls.
        Fingers.Clear();
        LastClick.Reset();
        Focus.Reset();
        ScreenKeys.Reset();
        Layout.Reset();
        Canvas.Reset();
        Overlay.Reset();
        WindowSized.Reset();
    }
}
