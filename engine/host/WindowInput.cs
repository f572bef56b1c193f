using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Reads keyboard, mouse and touches of the window.</summary>
sealed class WindowInput : IInputDevice
{
    /// <summary>The unit of "Mouse X" and "Mouse Y" a pixel.</summary>
    const float MouseUnit = 0.05f;

    static readonly (KeyboardKey, Key)[] Keys = MapKeys();

    static readonly (MouseButton, Key)[] Buttons =
    [
        (MouseButton.Left, Key.MouseLeft),
        (MouseButton.Right, Key.MouseRight),
        (MouseButton.Middle, Key.MouseMiddle),
        (MouseButton.Side, Key.MouseBack),
        (MouseButton.Extra, Key.MouseForward),
    ];

    readonly ButtonQueue clicks = new();
    bool isLocked;

    public WindowInput() => MouseEvents.SendTo(clicks);

    public void Poll()
    {
        if (isLocked != Input.PointerLocked)
        {
            isLocked = Input.PointerLocked;
            if (isLocked)
                Raylib.DisableCursor();
            else
                Raylib.EnableCursor();
        }

        Gather();
        // The library looked at the devices when it showed the last picture. With a fresh look the player does not wait
        // for the time between that and now.
        Raylib.PollInputEvents();
        // The library's next look would forget it.
        if (Raylib.WindowShouldClose())
            App.Quit();

        Gather();
        var clicked = clicks.Deliver();
        if (clicked is null)
        {
            // For window systems that tell no events, and for a release that went to another window.
            foreach (var (theirs, ours) in Buttons)
                Input.Change(ours, Raylib.IsMouseButtonDown(theirs));
        }

        // Alt+Enter is the other way to say F11, and never an answer.
        if ((Input.IsHeld(Key.LeftAlt) || Input.IsHeld(Key.RightAlt) || Input.WasPressed(Key.LeftAlt)) && Input.Take(Key.Enter))
            Input.PressedKeys.Add(Key.F11);

        Input.Pointer = ToDesign(clicked ?? Raylib.GetMousePosition());
        Input.Touches = ReadTouches();
    }

    /// <summary>Adds what the library's last look brought.</summary>
    static void Gather()
    {
        foreach (var (theirs, ours) in Keys)
            Input.Change(ours, Raylib.IsKeyDown(theirs) || ours == Key.Enter && Raylib.IsKeyDown(KeyboardKey.KpEnter));

        // A key that went down and up since the last frame.
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var key = pressed == (int)KeyboardKey.KpEnter ? Key.Enter : Array.Find(Keys, k => (int)k.Item1 == pressed).Item2;
            if (key != Key.None && !Input.IsHeld(key))
            {
                Input.Change(key, true);
                Input.Change(key, false);
            }
        }

        for (var letter = Raylib.GetCharPressed(); letter > 0; letter = Raylib.GetCharPressed())
            Input.Typed += char.ConvertFromUtf32(letter);

        Input.Wheel += Raylib.GetMouseWheelMove();
        var moved = Raylib.GetMouseDelta();
        Input.MouseMove += new Vector2(moved.X, -moved.Y) * MouseUnit;
    }

    /// <summary>Most desktops hand fingers on as a mouse; where they don't, each one is followed from its first touch to its last.</summary>
    static IReadOnlyList<Touch> ReadTouches()
    {
        var before = Input.Touches;
        var count = Raylib.GetTouchPointCount();
        if (count == 0 && before.Count == 0)
            return before;

        var touches = new List<Touch>();
        for (var i = 0; i < count; i++)
        {
            var id = Raylib.GetTouchPointId(i);
            var position = ToDesign(Raylib.GetTouchPosition(i));
            var last = before.FirstOrDefault(t => t.FingerId == id && IsDown(t), new Touch(-1, position, Vector2.Zero, TouchPhase.Ended));
            var phase = last.FingerId < 0 ? TouchPhase.Began : last.Position == position ? TouchPhase.Stationary : TouchPhase.Moved;
            touches.Add(new Touch(id, position, position - last.Position, phase));
        }

        foreach (var last in before)
        {
            if (IsDown(last) && !touches.Exists(t => t.FingerId == last.FingerId))
                touches.Add(last with { Delta = Vector2.Zero, Phase = TouchPhase.Ended });
        }

        return touches;
    }

    static bool IsDown(Touch touch) => touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled);

    static Vector2 ToDesign(Vector2 position) =>
        DesignView.FromWindow(position, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    static (KeyboardKey, Key)[] MapKeys()
    {
        var keys = new List<(KeyboardKey, Key)>();
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key.ToString() switch
            {
                ['D', 'i', 'g', 'i', 't', var digit] => ((DigitName)(digit - '0')).ToString(),
                var other => other,
            };
            if (Enum.TryParse<KeyboardKey>(name, out var theirs) && theirs != KeyboardKey.Null)
                keys.Add((theirs, key));
        }

        return keys.ToArray();
    }

    enum DigitName
    {
        Zero, One, Two, Three, Four, Five, Six, Seven, Eight, Nine,
    }
}
