using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Keys, mouse and touches as the device reports them, read once at the start of a frame.</summary>
public static class Input
{
    internal static IInputDevice? Device;

    /// <summary>Where the pointer is while nobody has moved it: over nothing.</summary>
    static readonly Vector2 Outside = new(-1);

    static readonly HashSet<Key> Held = [];
    static readonly HashSet<Key> Pressed = [];
    static readonly HashSet<Key> Released = [];

    /// <summary>Pointer position in design units, from the bottom left, y up.</summary>
    public static Vector2 Pointer { get; internal set; } = Outside;

    /// <summary>Movement of the mouse in this frame: "Mouse X" and "Mouse Y", 0.05 a pixel, y up.</summary>
    public static Vector2 MouseMove { get; internal set; }

    public static float Wheel { get; internal set; }

    /// <summary>The fingers on the screen, in a stable order.</summary>
    public static IReadOnlyList<Touch> Touches { get; internal set; } = [];

    /// <summary>Turn rate of the device in radians a second; none on a desktop.</summary>
    public static Vector3 Gyroscope { get; internal set; }

    /// <summary>Text typed in this frame.</summary>
    public static string Typed { get; internal set; } = "";

    /// <summary>Hides the pointer and holds it in the window, for looking around; not while a <see cref="FreePointer"/> shows.</summary>
    public static bool PointerLocked
    {
        get => field && !FreePointer.AnyShown;
        set;
    }

    public static bool IsHeld(Key key) => Held.Contains(key);

    /// <summary>Went down in this frame.</summary>
    public static bool WasPressed(Key key) => Pressed.Contains(key);

    /// <summary>Whether it went down in this frame; from here on nobody else sees that it did.</summary>
    public static bool Take(Key key) => Pressed.Remove(key);

    public static bool WasReleased(Key key) => Released.Contains(key);

    /// <summary>Whether what was pressed in this frame came with Shift; a quick press of both can be over within a slow frame.</summary>
    internal static bool WithShift => WasDown(Key.LeftShift) || WasDown(Key.RightShift);

    internal static bool WithControl => WasDown(Key.LeftControl) || WasDown(Key.RightControl);

    static bool WasDown(Key key) => IsHeld(key) || WasReleased(key);

    /// <summary>What went down in this frame.</summary>
    internal static HashSet<Key> PressedKeys => Pressed;

    internal static void Poll()
    {
        ForgetFrame();
        Device?.Poll();
    }

    static void ForgetFrame()
    {
        Pressed.Clear();
        Released.Clear();
        Typed = "";
        Wheel = 0;
        MouseMove = Vector2.Zero;
    }

    /// <summary>Called by the device for each change since the last frame.</summary>
    internal static void Change(Key key, bool down)
    {
        if (down)
        {
            if (Held.Add(key))
                Pressed.Add(key);
        }
        else if (Held.Remove(key))
        {
            Released.Add(key);
        }
    }

    internal static void Reset()
    {
        Held.Clear();
        ForgetFrame();
        Pointer = Outside;
        Touches = [];
        PointerLocked = false;
        FreePointer.Reset();
        Device = null;
    }
}

/// <summary>Where keys, mouse and touches come from: the window, or a script.</summary>
interface IInputDevice
{
    /// <summary>Hands what happened since the last call to <see cref="Input"/>.</summary>
    void Poll();
}
