using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Receives every press and release of a mouse button from the window system. The window library only keeps the
/// latest state, so it would miss a click that is shorter than a frame. Also counts how far a locked mouse has moved, so
/// that a click knows which part of the frame's movement came before it, and how far the wheel was turned.
/// </summary>
static unsafe class MouseEvents
{
    // Event types of X11.
    const int XButtonPress = 4;
    const int XButtonRelease = 5;
    const int XMotion = 6;
    const int XRawMotion = 17;

    // Window messages of Windows.
    const uint LeftDown = 0x201;
    const uint LeftUp = 0x202;
    const uint RightDown = 0x204;
    const uint RightUp = 0x205;
    const uint MiddleDown = 0x207;
    const uint MiddleUp = 0x208;
    const uint SideDown = 0x20B;
    const uint SideUp = 0x20C;
    const uint WheelTurned = 0x20A;

    /// <summary>What Windows reports for one notch of the wheel. Touchpads report less at a time.</summary>
    const float WindowsNotch = 120;

    static ButtonQueue? queue;

    /// <summary>See <see cref="TakeWheel"/>.</summary>
    static float? wheel;

    /// <summary>
    /// The X11 functions that converted presses, releases and positions of the pointer before ours replaced them.
    /// </summary>
    static readonly nint[] Converters = new nint[3];

    /// <summary>The same for the movements of a locked mouse.</summary>
    static delegate* unmanaged<nint, void*, XRawEvent*, int> motionConverter;

    static readonly MouseTravel TravelInX11 = new();

    /// <summary>
    /// Whether X11 has reported the movement of a locked mouse itself, and not only the position of the pointer.
    /// </summary>
    public static bool SeesLockedMouse { get; private set; }

    /// <summary>
    /// How far the locked mouse has moved since any fixed moment, in pixels. Where the system doesn't tell, it stays the
    /// same.
    /// </summary>
    public static Vector2 Travel => OperatingSystem.IsWindows() ? Raylib.GetMousePosition() : TravelInX11.Sum;

    /// <summary>
    /// How far the wheel was turned since the last call, in notches, or null if the system hasn't reported that. The
    /// window library only keeps the last of several turns.
    /// </summary>
    public static float? TakeWheel()
    {
        var notches = wheel;
        wheel = null;
        return notches;
    }

    /// <summary>Call this when the mouse gets locked.</summary>
    public static void StartLock() => TravelInX11.Restart();

    /// <summary>Call this once the window is open. Events only arrive on Windows and with X11.</summary>
    public static void SendTo(ButtonQueue buttons)
    {
        queue = buttons;
        try
        {
            if (OperatingSystem.IsWindows())
            {
                _ = SetWindowSubclass((nint)Raylib.GetWindowHandle(), &HandleWindowsMessage, id: 1, data: 0);
            }
            else if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is var display and not 0)
            {
                Converters[0] = XESetWireToEvent(display, XButtonPress, &ConvertX11Event);
                Converters[1] = XESetWireToEvent(display, XButtonRelease, &ConvertX11Event);
                Converters[2] = XESetWireToEvent(display, XMotion, &ConvertX11Position);
                if (XQueryExtension(display, "XInputExtension", out var extension, out _, out _) != 0)
                    motionConverter = XESetWireToEventCookie(display, extension, &ConvertX11Motion);
            }
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning("very short clicks may be lost: " + e.Message);
        }
    }

    [UnmanagedCallersOnly]
    static int ConvertX11Event(nint display, XPointerEvent* result, byte* wire)
    {
        var isDown = (wire[0] & 0x7F) == XButtonPress;
        var original = (delegate* unmanaged<nint, XPointerEvent*, byte*, int>)Converters[isDown ? 0 : 1];
        var isConverted = original(display, result, wire);
        if (isConverted != 0 && isDown)
            AddWheelButton(result->Button);

        var button = result->Button switch
        {
            1 => Key.MouseLeft,
            2 => Key.MouseMiddle,
            3 => Key.MouseRight,
            8 => Key.MouseBack,
            9 => Key.MouseForward,
            _ => Key.None,
        };
        if (isConverted != 0 && button != Key.None)
            Add(button, isDown, new Vector2(result->X, result->Y));

        return isConverted;
    }

    /// <summary>In X11, each notch of the wheel is a press of a button. The buttons 6 and 7 tilt it.</summary>
    static void AddWheelButton(uint button)
    {
        const uint up = 4, down = 5;
        if (button is up or down)
            AddWheel(button == up ? 1 : -1);
    }

    static void AddWheel(float notches) => wheel = (wheel ?? 0) + notches;

    [UnmanagedCallersOnly]
    static int ConvertX11Position(nint display, XPointerEvent* result, byte* wire)
    {
        var original = (delegate* unmanaged<nint, XPointerEvent*, byte*, int>)Converters[2];
        var isConverted = original(display, result, wire);
        TravelInX11.SetPosition(new Vector2(result->RootX, result->RootY));
        return isConverted;
    }

    [UnmanagedCallersOnly]
    static int ConvertX11Motion(nint display, void* result, XRawEvent* wire)
    {
        if (wire->Kind == XRawMotion)
        {
            TravelInX11.Add(OriginalMovement(wire));
            SeesLockedMouse = true;
        }

        return motionConverter is null ? 0 : motionConverter(display, result, wire);
    }

    /// <summary>The movement without the system's acceleration, as the window library reads it too.</summary>
    static Vector2 OriginalMovement(XRawEvent* wire)
    {
        var axes = (uint*)(wire + 1);
        var axisCount = 0;
        for (var i = 0; i < wire->AxisWords; i++)
            axisCount += BitOperations.PopCount(axes[i]);

        if (axisCount == 0)
            return default;

        var numbers = (XFixedNumber*)(axes + wire->AxisWords) + axisCount;
        var movement = Vector2.Zero;
        if ((axes[0] & 1) != 0)
            movement.X = (numbers++)->Value;

        if ((axes[0] & 2) != 0)
            movement.Y = numbers->Value;

        return movement;
    }

    static void Add(Key button, bool isDown, Vector2 position) =>
        queue?.Add(button, isDown, position, WindowInput.ToMouseMove(Travel));

    [UnmanagedCallersOnly]
    static nint HandleWindowsMessage(nint window, uint message, nuint first, nint second, nuint id, nuint data)
    {
        var button = message switch
        {
            LeftDown or LeftUp => Key.MouseLeft,
            RightDown or RightUp => Key.MouseRight,
            MiddleDown or MiddleUp => Key.MouseMiddle,
            SideDown or SideUp => (ushort)(first >> 16) == 1 ? Key.MouseBack : Key.MouseForward,
            _ => Key.None,
        };
        var isDown = message is LeftDown or RightDown or MiddleDown or SideDown;
        if (button != Key.None)
            Add(button, isDown, new Vector2((short)second, (short)(second >> 16)));
        else if (message == WheelTurned)
            AddWheel((short)(first >> 16) / WindowsNotch);

        return DefSubclassProc(window, message, first, second);
    }

    [StructLayout(LayoutKind.Sequential)]
    readonly struct XPointerEvent
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nuint Display, Window, Root, Subwindow, Time;
        public readonly int X, Y, RootX, RootY;
        public readonly uint State;

        /// <summary>Only set for presses and releases.</summary>
        public readonly uint Button;
    }

    /// <summary>
    /// The start of a movement as X11 sends it. Then follow a set of bits, which says which axes have changed, and two
    /// numbers for each of them: first all accelerated ones, then all original ones.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 32)]
    readonly struct XRawEvent
    {
        [FieldOffset(8)] public readonly ushort Kind;

        /// <summary>The size of the set of axes, in units of 32 bits.</summary>
        [FieldOffset(22)] public readonly ushort AxisWords;
    }

    [StructLayout(LayoutKind.Sequential)]
    readonly struct XFixedNumber
    {
        readonly int whole;
        readonly uint fraction;

        public float Value => whole + fraction / (float)(1L << 32);
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern nint XESetWireToEvent(nint display, int kind,
        delegate* unmanaged<nint, XPointerEvent*, byte*, int> convert);

    [DllImport("libX11.so.6")]
    static extern int XQueryExtension(nint display, [MarshalAs(UnmanagedType.LPStr)] string name, out int extension,
        out int firstEvent, out int firstError);

    [DllImport("libX11.so.6")]
    static extern delegate* unmanaged<nint, void*, XRawEvent*, int> XESetWireToEventCookie(nint display, int extension,
        delegate* unmanaged<nint, void*, XRawEvent*, int> convert);

    [DllImport("comctl32")]
    static extern int SetWindowSubclass(nint window,
        delegate* unmanaged<nint, uint, nuint, nint, nuint, nuint, nint> handler, nuint id, nuint data);

    [DllImport("comctl32")]
    static extern nint DefSubclassProc(nint window, uint message, nuint first, nint second);
}
