using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Reads keyboard, mouse and touch input from the window.</summary>
sealed class WindowInput : IInputDevice
{
    /// <summary>How much one pixel adds to "Mouse X" and "Mouse Y".</summary>
    const float MouseUnit = 1 / 60f;

    /// <summary>For how many frames the mouse movement is wrong after the window has changed.</summary>
    const int UnsettledFrames = 4;

    static readonly (KeyboardKey RaylibKey, Key Key)[] Keys = MapKeys();

    static readonly (MouseButton, Key)[] Buttons =
    [
        (MouseButton.Left, Key.MouseLeft),
        (MouseButton.Right, Key.MouseRight),
        (MouseButton.Middle, Key.MouseMiddle),
        (MouseButton.Side, Key.MouseBack),
        (MouseButton.Extra, Key.MouseForward),
    ];

    readonly ButtonQueue buttonQueue = new();
    bool isLocked;

    /// <summary>How far the locked mouse had moved at the last frame, see <see cref="MouseEvents.Travel"/>.</summary>
    Vector2 lastTravel;
    (Vector2 Position, int Width, int Height, bool HasFocus, bool IsMinimised) window;
    int framesSinceChange;

    public WindowInput() => MouseEvents.SendTo(buttonQueue);

    public char? LetterOn(Key key) => KeyboardLayout.LetterOn(key);

    public void Poll()
    {
        if (isLocked != Input.PointerLocked)
        {
            isLocked = Input.PointerLocked;
            if (isLocked)
            {
                Raylib.DisableCursor();
                MouseEvents.StartLock();
            }
            else
            {
                Raylib.EnableCursor();
            }
        }

        ReadChanges();
        // The library last read the devices when it showed the previous picture. Reading them again now lowers the
        // input delay.
        Raylib.PollInputEvents();
        // Each poll resets this flag. After the library's own poll, WindowHost.Run reads it.
        if (Raylib.WindowShouldClose())
            App.Quit();

        ReadChanges();
        Input.Wheel = MouseEvents.TakeWheel() ?? Input.Wheel;
        var travel = ToMouseMove(MouseEvents.Travel);
        // The library also counts a movement when the pointer returns to the window, for example after Alt+Tab.
        if (MouseEvents.SeesLockedMouse)
            Input.MouseMove = travel - lastTravel;

        lastTravel = travel;
        var clickPosition = buttonQueue.Deliver(travel);
        if (clickPosition is null)
        {
            // The queue had no press or release for this frame, so use the state from the window library. It is needed
            // for window systems without events, and for releases that happened over another window.
            foreach (var (button, key) in Buttons)
                Input.Change(key, Raylib.IsMouseButtonDown(button));
        }

        IgnoreChangedWindow();
        // Alt+Enter switches full screen like F11. It must not count as Enter.
        var isAltDown = Input.IsHeld(Key.LeftAlt) || Input.IsHeld(Key.RightAlt) || Input.WasPressed(Key.LeftAlt);
        if (isAltDown && Input.Take(Key.Enter))
            Input.PressedKeys.Add(Key.F11);

        Input.Pointer = ToDesign(clickPosition ?? Raylib.GetMousePosition());
        Input.Touches = ReadTouches();
    }

    /// <summary>
    /// Some systems only report the pointer's position in the window. When the window moves, a locked mouse then seems
    /// to move too, which would turn the view. The same happens when the pointer returns to a window that was minimised
    /// or in the background.
    /// </summary>
    void IgnoreChangedWindow()
    {
        var now = (Raylib.GetWindowPosition(), Raylib.GetScreenWidth(), Raylib.GetScreenHeight(),
            (bool)Raylib.IsWindowFocused(), (bool)Raylib.IsWindowMinimized());
        framesSinceChange = now == window ? framesSinceChange + 1 : 0;
        window = now;
        if (framesSinceChange < UnsettledFrames)
            Input.IgnoreMouseMove();
    }

    /// <summary>Converts pixels to the unit of <see cref="Input.MouseMove"/>.</summary>
    public static Vector2 ToMouseMove(Vector2 pixels) => new Vector2(pixels.X, -pixels.Y) * MouseUnit;

    /// <summary>Adds the input that the library's last poll found.</summary>
    static void ReadChanges()
    {
        foreach (var (raylibKey, key) in Keys)
        {
            var isKeypadEnter = key == Key.Enter && Raylib.IsKeyDown(KeyboardKey.KpEnter);
            Input.Change(key, isKeypadEnter || Raylib.IsKeyDown(raylibKey));
        }

        // Catches keys that were pressed and released since the last frame.
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var key = pressed == (int)KeyboardKey.KpEnter
                ? Key.Enter
                : Array.Find(Keys, k => (int)k.RaylibKey == pressed).Key;
            if (key != Key.None && !Input.IsHeld(key))
            {
                Input.Change(key, down: true);
                Input.Change(key, down: false);
            }
        }

        for (var character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
            Input.Typed += char.ConvertFromUtf32(character);

        Input.Wheel += Raylib.GetMouseWheelMove();
        Input.MouseMove += ToMouseMove(Raylib.GetMouseDelta());
    }

    /// <summary>Tracks each finger from its first touch to its release.</summary>
    static IReadOnlyList<Touch> ReadTouches()
    {
        var previous = Input.Touches;
        var fingers = ReadFingers();
        if (fingers.Count == 0 && previous.Count == 0)
            return previous;

        var touches = new List<Touch>();
        foreach (var (id, position) in fingers)
        {
            var lastPosition = previous.Where(t => t.FingerId == id && IsDown(t)).Select(t => (Vector2?)t.Position)
                .FirstOrDefault();
            var phase = TouchPhase.Moved;
            if (lastPosition is null)
                phase = TouchPhase.Began;
            else if (lastPosition == position)
                phase = TouchPhase.Stationary;

            touches.Add(new Touch(id, position, position - (lastPosition ?? position), phase));
        }

        foreach (var old in previous)
        {
            if (IsDown(old) && !touches.Exists(t => t.FingerId == old.FingerId))
                touches.Add(old with { Delta = Vector2.Zero, Phase = TouchPhase.Ended });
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

    /// <summary>On Windows, a minimised window has no size.</summary>
    static Vector2 ToDesign(Vector2 position) =>
        DesignView.FromWindow(position, Math.Max(1, Raylib.GetScreenWidth()), Math.Max(1, Raylib.GetScreenHeight()));

    /// <summary>Finds the key of the window library for each of ours. Most of them have the same name.</summary>
    static (KeyboardKey, Key)[] MapKeys()
    {
        var keys = new List<(KeyboardKey, Key)>();
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key.ToString() switch
            {
                ['D', 'i', 'g', 'i', 't', var digit] => ((DigitName)(digit - '0')).ToString(),
                var sameName => sameName,
            };
            if (Enum.TryParse<KeyboardKey>(name, out var raylibKey) && raylibKey != KeyboardKey.Null)
                keys.Add((raylibKey, key));
        }

        return keys.ToArray();
    }

    enum DigitName
    {
        Zero, One, Two, Three, Four, Five, Six, Seven, Eight, Nine,
    }
}
