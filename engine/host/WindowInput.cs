using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Reads keyboard, mouse and touch input from the window.</summary>
sealed class WindowInput : IInputDevice
{
    /// <summary>How much one pixel adds to "Mouse X" and "Mouse Y".</summary>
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
        // The library last read the devices when it showed the previous picture. Reading them again now lowers the
        // input delay.
        Raylib.PollInputEvents();
        // The next poll would reset this flag.
        if (Raylib.WindowShouldClose())
            App.Quit();

        Gather();
        var clicked = clicks.Deliver();
        if (clicked is null)
        {
            // For window systems without events, and for releases that happened over another window.
            foreach (var (theirs, ours) in Buttons)
                Input.Change(ours, Raylib.IsMouseButtonDown(theirs));
        }

        // Alt+Enter switches full screen like F11. It must not count as Enter.
        if ((Input.IsHeld(Key.LeftAlt) || Input.IsHeld(Key.RightAlt) || Input.WasPressed(Key.LeftAlt))
            && Input.Take(Key.Enter))
            Input.PressedKeys.Add(Key.F11);

        Input.Pointer = ToDesign(clicked ?? Raylib.GetMousePosition());
        Input.Touches = ReadTouches();
    }

    /// <summary>Adds the input that the library's last poll found.</summary>
    static void Gather()
    {
        foreach (var (theirs, ours) in Keys)
            Input.Change(ours, Raylib.IsKeyDown(theirs) || ours == Key.Enter && Raylib.IsKeyDown(KeyboardKey.KpEnter));

        // Catches keys that were pressed and released since the last frame.
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var key = pressed == (int)KeyboardKey.KpEnter
                ? Key.Enter
                : Array.Find(Keys, k => (int)k.Item1 == pressed).Item2;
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

    /// <summary>Tracks each finger from its first touch to its release.</summary>
    static IReadOnlyList<Touch> ReadTouches()
    {
        var before = Input.Touches;
        var fingers = ReadFingers();
        if (fingers.Count == 0 && before.Count == 0)
            return before;

        var touches = new List<Touch>();
        foreach (var (id, position) in fingers)
        {
            var last = before.FirstOrDefault(t => t.FingerId == id && IsDown(t),
                new Touch(-1, position, Vector2.Zero, TouchPhase.Ended));
            var phase = last.FingerId < 0 ? TouchPhase.Began
                : last.Position == position ? TouchPhase.Stationary
                : TouchPhase.Moved;
            touches.Add(new Touch(id, position, position - last.Position, phase));
        }

        foreach (var last in before)
        {
            if (IsDown(last) && !touches.Exists(t => t.FingerId == last.FingerId))
                touches.Add(last with { Delta = Vector2.Zero, Phase = TouchPhase.Ended });
        }

        return touches;
    }

    /// <summary>
    /// Most desktops report touches as a mouse. With the controls of a phone, its left button therefore acts as a
    /// finger.
    /// </summary>
    static List<(int Id, Vector2 Position)> ReadFingers()
    {
        var fingers = new List<(int Id, Vector2 Position)>();
        for (var i = 0; i < Raylib.GetTouchPointCount(); i++)
            fingers.Add((Raylib.GetTouchPointId(i), ToDesign(Raylib.GetTouchPosition(i))));

        if (fingers.Count == 0 && App.Platform != PlatformKind.Desktop && Input.IsHeld(Key.MouseLeft))
            fingers.Add((0, Input.Pointer));

        return fingers;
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
