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
    const int XButtonPress = 4, XButtonRelease = 5;

    static ButtonQueue? queue;

    /// <summary>The X11 functions that converted press and release events before ours replaced them.</summary>
    static readonly nint[] Converters = new nint[2];

    /// <summary>Call this once the window is open. On window systems other than X11 no events arrive.</summary>
    public static void SendTo(ButtonQueue buttons)
    {
        queue = buttons;
        try
        {
            if (OperatingSystem.IsWindows())
            {
                _ = SetWindowSubclass((nint)Raylib.GetWindowHandle(), &HearWindows, 1, 0);
            }
            else if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is var display and not 0)
            {
                Converters[0] = XESetWireToEvent(display, XButtonPress, &HearX11);
                Converters[1] = XESetWireToEvent(display, XButtonRelease, &HearX11);
            }
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning("very short clicks may be lost: " + e.Message);
        }
    }

    [UnmanagedCallersOnly]
    static int HearX11(nint display, XButtonEvent* made, byte* wire)
    {
        var isDown = (wire[0] & 0x7F) == XButtonPress;
        var isTaken = ((delegate* unmanaged<nint, XButtonEvent*, byte*, int>)Converters[isDown ? 0 : 1])(display,
            made, wire);
        // Buttons 4 to 7 are the wheel.
        var button = made->Button switch
        {
            1 => Key.MouseLeft,
            2 => Key.MouseMiddle,
            3 => Key.MouseRight,
            8 => Key.MouseBack,
            9 => Key.MouseForward,
            _ => Key.None,
        };
        if (isTaken != 0 && button != Key.None)
            queue?.Add(button, isDown, new Vector2(made->X, made->Y));

        return isTaken;
    }

    [UnmanagedCallersOnly]
    static nint HearWindows(nint window, uint message, nuint first, nint second, nuint id, nuint data)
    {
        var (button, isDown) = message switch
        {
            0x201 or 0x202 => (Key.MouseLeft, message == 0x201),
            0x204 or 0x205 => (Key.MouseRight, message == 0x204),
            0x207 or 0x208 => (Key.MouseMiddle, message == 0x207),
            0x20B or 0x20C => ((ushort)(first >> 16) == 1 ? Key.MouseBack : Key.MouseForward, message == 0x20B),
            _ => (Key.None, false),
        };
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
        delegate* unmanaged<nint, uint, nuint, nint, nuint, nuint, nint> hear, nuint id, nuint data);

    [DllImport("comctl32")]
    static extern nint DefSubclassProc(nint window, uint message, nuint first, nint second);
}
