using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Asks the system which letters the player's keyboard layout has. The window library names keys after the US layout.
/// </summary>
static unsafe class KeyboardLayout
{
    /// <summary>The keys of each row, from left to right, and the scan code of the first one.</summary>
    static readonly (uint FirstCode, Key[] Keys)[] Rows =
    [
        (16, [Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P, Key.LeftBracket, Key.RightBracket]),
        (30, [Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon, Key.Apostrophe, Key.Grave]),
        (43, [Key.Backslash, Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash]),
    ];

    /// <summary>
    /// Null for other keys, and for letters that aren't Latin: such keyboards have the Latin ones printed beside them.
    /// </summary>
    public static char? LetterOn(Key key)
    {
        foreach (var (firstCode, keys) in Rows)
        {
            var index = Array.IndexOf(keys, key);
            if (index >= 0)
                return ToLatin(Find(key, firstCode + (uint)index));
        }

        return null;
    }

    static char? ToLatin(uint character)
    {
        var letter = char.ToUpperInvariant((char)character);
        return character is > ' ' and <= 'ÿ' && !char.IsControl(letter) ? letter : null;
    }

    static uint Find(Key key, uint scanCode)
    {
        try
        {
            if (OperatingSystem.IsWindows())
                return FindOnWindows(scanCode);

            return OperatingSystem.IsMacOS() ? FindOnMac(key) : FindInX11(scanCode);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return 0;
        }
    }

    static uint FindOnWindows(uint scanCode)
    {
        const uint toVirtualKey = 1, toCharacter = 2;
        // The upper half marks keys that put an accent on the next letter.
        return MapVirtualKeyW(MapVirtualKeyW(scanCode, toVirtualKey), toCharacter) & 0xFFFF;
    }

    static uint FindOnMac(Key key)
    {
        var name = Marshal.PtrToStringUTF8(GetKeyName((int)Enum.Parse<KeyboardKey>(key.ToString())));
        return name is [var letter] ? letter : 0u;
    }

    /// <summary>For Latin letters and signs, X11 uses their character codes.</summary>
    static uint FindInX11(uint scanCode)
    {
        const uint coreKeyboard = 0x100, firstKeyCode = 8;
        var display = glXGetCurrentDisplay();
        if (display == 0)
            return 0;

        // The first byte of the state is the active one of the player's layouts.
        const int stateSize = 32;
        var state = stackalloc byte[stateSize];
        _ = XkbGetState(display, coreKeyboard, state);
        return (uint)XkbKeycodeToKeysym(display, scanCode + firstKeyCode, state[0], level: 0);
    }

    [DllImport("user32")]
    static extern uint MapVirtualKeyW(uint code, uint kind);

    [DllImport("raylib")]
    static extern nint GetKeyName(int key);

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern int XkbGetState(nint display, uint device, byte* state);

    [DllImport("libX11.so.6")]
    static extern nuint XkbKeycodeToKeysym(nint display, uint keyCode, int layout, int level);
}
