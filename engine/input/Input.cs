using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Keys, mouse and touches, read once at the start of each frame.</summary>
public static class Input
{
    internal static IInputDevice? Device;

    /// <summary>The pointer position before the mouse has moved: over nothing.</summary>
    static readonly Vector2 Outside = new(-1);

    static readonly HashSet<Key> Held = [];
    static readonly HashSet<Key> Pressed = [];
    static readonly HashSet<Key> Released = [];
    static readonly HashSet<Key> Ignored = [];

    /// <summary>The mouse movement since each mouse button changed, for those that changed in this frame.</summary>
    static readonly Dictionary<Key, Vector2> MoveSince = [];

    /// <summary>Pointer position in design units, from the bottom left, y up.</summary>
    public static Vector2 Pointer { get; internal set; } = Outside;

    /// <summary>Mouse movement in this frame: "Mouse X" and "Mouse Y", 1 for each 60 pixels, y up.</summary>
    public static Vector2 MouseMove { get; internal set; }

    /// <summary>
    /// The part of <see cref="MouseMove"/> that came after a button was pressed or released in this frame. Zero if it
    /// wasn't. A click that had to wait for this frame may lie further back than the frame's own movement.
    /// </summary>
    public static Vector2 MouseMoveSince(Key button) => MoveSince.GetValueOrDefault(button);

    public static float Wheel { get; internal set; }

    /// <summary>The fingers on the screen, in a stable order.</summary>
    public static IReadOnlyList<Touch> Touches { get; internal set; } = [];

    /// <summary>Rotation speed of the device in radians per second; zero on a desktop.</summary>
    public static Vector3 Gyroscope { get; internal set; }

    /// <summary>Text typed in this frame.</summary>
    public static string Typed { get; internal set; } = "";

    /// <summary>
    /// Hides the pointer and keeps it in the window, so that the mouse turns the view. Has no effect while a <see
    /// cref="FreePointer"/> is shown.
    /// </summary>
    public static bool PointerLocked
    {
        get => field && !FreePointer.AnyShown;
        set;
    }

    public static bool IsHeld(Key key) => Held.Contains(key);

    /// <summary>Whether the key was pressed in this frame.</summary>
    public static bool WasPressed(Key key) => Pressed.Contains(key);

    /// <summary>Whether the key was pressed in this frame. After this call nothing else sees that key press.</summary>
    public static bool Take(Key key) => Pressed.Remove(key);

    /// <summary>Makes a key that was pressed in this frame count as not pressed until it is released.</summary>
    internal static void Ignore(Key key)
    {
        Pressed.Remove(key);
        Released.Remove(key);
        if (Held.Remove(key))
            Ignored.Add(key);
    }

    /// <summary>If an ignored key is still held, it counts as pressed in this frame.</summary>
    internal static void StopIgnoring(Key key)
    {
        if (Ignored.Remove(key))
            Change(key, down: true);
    }

    public static bool WasReleased(Key key) => Released.Contains(key);

    /// <summary>
    /// Whether Shift was held with the keys pressed in this frame. In a slow frame both may already be released.
    /// </summary>
    internal static bool WithShift => WasDown(Key.LeftShift) || WasDown(Key.RightShift);

    internal static bool WithControl => WasDown(Key.LeftControl) || WasDown(Key.RightControl);

    /// <summary>
    /// The letter on a key of the player's keyboard, or null if it has none. Keys are named after the US layout: on a
    /// French keyboard, the key W has the letter Z.
    /// </summary>
    public static char? LetterOn(Key key) =>
        Device?.LetterOn(key) ?? (key is >= Key.A and <= Key.Z ? (char)('A' + (key - Key.A)) : null);

    static bool WasDown(Key key) => IsHeld(key) || WasReleased(key);

    /// <summary>The keys pressed in this frame.</summary>
    internal static HashSet<Key> PressedKeys => Pressed;

    internal static void Poll()
    {
        ResetFrame();
        Device?.Poll();
    }

    static void ResetFrame()
    {
        Pressed.Clear();
        Released.Clear();
        MoveSince.Clear();
        Typed = "";
        Wheel = 0;
        MouseMove = Vector2.Zero;
    }

    /// <summary>Called by the device if the movement of this frame wasn't made by the player.</summary>
    internal static void IgnoreMouseMove()
    {
        MouseMove = Vector2.Zero;
        MoveSince.Clear();
    }

    /// <summary>Called by the device for each key that changed since the last frame.</summary>
    /// <param name="movedSince">The movement of a locked mouse since then, see <see cref="MouseMoveSince"/>.</param>
    internal static void Change(Key key, bool down, Vector2 movedSince = default)
    {
        if (Ignored.Contains(key))
        {
            if (!down)
                Ignored.Remove(key);

            return;
        }

        var hasChanged = down ? Held.Add(key) : Held.Remove(key);
        if (!hasChanged)
            return;

        (down ? Pressed : Released).Add(key);
        // If a script also releases the button in this frame, the press counts.
        if (movedSince != default)
            MoveSince.TryAdd(key, movedSince);
    }

    internal static void Reset()
    {
        Held.Clear();
        Ignored.Clear();
        ResetFrame();
        Pointer = Outside;
        Touches = [];
        PointerLocked = false;
        FreePointer.Reset();
        Device = null;
    }
}

/// <summary>The source of keyboard, mouse and touch input: the window or a script.</summary>
interface IInputDevice
{
    /// <summary>Passes all input since the last call to <see cref="Input"/>.</summary>
    void Poll();

    /// <summary>
    /// The letter or sign that the keyboard layout has on a key; null if it is the same as on a US keyboard.
    /// </summary>
    char? LetterOn(Key key) => null;
}
