using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>
/// When Shift is pressed five times, Windows asks whether to turn on Sticky Keys. The question takes the keyboard, even
/// in the middle of a match, so the game turns off this shortcut while it has the focus.
/// </summary>
static unsafe class StickyKeys
{
    const uint ReadSetting = 0x3A;
    const uint WriteSetting = 0x3B;

    // Bits of the setting.
    const uint IsOn = 1;
    const uint HasShortcut = 4;

    static bool hasTurnedOffShortcut;

    static StickyKeys() =>
        AppDomain.CurrentDomain.UnhandledException += static (_, _) => FollowFocus(hasFocus: false);

    /// <summary>Call this whenever the window gets or loses the focus, and with false before the game ends.</summary>
    public static void FollowFocus(bool hasFocus)
    {
        if (!OperatingSystem.IsWindows() || hasFocus == hasTurnedOffShortcut)
            return;

        var setting = new Setting { Size = (uint)sizeof(Setting) };
        if (SystemParametersInfoW(ReadSetting, setting.Size, &setting, save: 0) == 0)
            return;

        // Players who use Sticky Keys may need the shortcut, and those without it must not get it.
        if (hasFocus && (setting.Flags & (IsOn | HasShortcut)) != HasShortcut)
            return;

        setting.Flags = hasFocus ? setting.Flags & ~HasShortcut : setting.Flags | HasShortcut;
        hasTurnedOffShortcut = hasFocus;
        // Windows forgets this change when the player signs out, so even a killed game does no lasting harm.
        _ = SystemParametersInfoW(WriteSetting, setting.Size, &setting, save: 0);
    }

    [StructLayout(LayoutKind.Sequential)]
    struct Setting
    {
        public uint Size;
        public uint Flags;
    }

    [DllImport("user32")]
    static extern int SystemParametersInfoW(uint action, uint size, Setting* setting, uint save);
}
