using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Receives every press and release of a mouse button from the window system. The window library only keeps the
/// latest state, so it would miss a click that is shorter than a frame.
/// </summary>
static unsafe class MouseEvents
{
    // Event types of X11.
    const int XButtonPress = 4;
    const int XButtonRelease = 5;

    // Window messages of Windows.
    const uint LeftDown = 0x201;
    const uint LeftUp = 0x202;
    const uint RightDown = 0x204;
    const uint RightUp = 0x205;
    const uint MiddleDown = 0x207;
    const uint MiddleUp = 0x208;
    const uint SideDown = 0x20B;
    const uint SideUp = 0x20C;

    static ButtonQueue? queue;

    /// <summary>The X11 functions that converted press and release events before ours replaced them.</summary>
    static readonly nint[] Converters = new nint[2];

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
            }
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning("very short clicks may be lost: " + e.Message);
        }
    }

    [UnmanagedCallersOnly]
    static int ConvertX11Event(nint display, XButtonEvent* result, byte* wire)
    {
        var isDown = (wire[0] & 0x7F) == XButtonPress;
        var original = (delegate* unmanaged<nint, XButtonEvent*, byte*, int>)Converters[isDown ? 0 : 1];
        var isConverted = original(display, result, wire);
        // Buttons 4 to 7 are the wheel.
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
            queue?.Add(button, isDown, new Vector2(result->X, result->Y));

        return isConverted;
    }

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
            queue?.Add(button, isDown, new Vector2((short)second, (short)(second >> 16)));

        return DefSubclassProc(window, message, first, second);
    }

    [StructLayout(LayoutKind.Sequential)]
    readonly struct XButtonEvent
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nuint Display, Window, Root, Subwindow, Time;
        public readonly int X, Y, RootX, RootY;
        public readonly uint State, Button;
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern nint XESetWireToEvent(nint display, int kind,
        delegate* unmanaged<nint, XButtonEvent*, byte*, int> convert);

    [DllImport("comctl32")]
    static extern int SetWindowSubclass(nint window,
        delegate* unmanaged<nint, uint, nuint, nint, nuint, nuint, nint> handler, nuint id, nuint data);

    [DllImport("comctl32")]
    static extern nint DefSubclassProc(nint window, uint message, nuint first, nint second);
}
