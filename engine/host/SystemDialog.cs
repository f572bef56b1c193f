using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>A message of the operating system, for errors that prevent the game from opening its own window.</summary>
public static class SystemDialog
{
    public static void ShowError(string title, string text)
    {
        const uint errorIconInFront = 0x10010;
        if (OperatingSystem.IsWindows())
            _ = MessageBox(0, text, title, errorIconInFront);
        else if (OperatingSystem.IsMacOS())
            TryStart("osascript", "-e", "on run {title, details}", "-e",
                "display alert title message details as critical", "-e", "end run", title, text);
        else
            ShowOnLinux(title, text);
    }

    /// <summary>Desktops have different programs for messages. Most have the first or the second one.</summary>
    static void ShowOnLinux(string title, string text)
    {
        _ = TryStart("zenity", "--error", "--no-markup", "--title", title, "--text", text)
            || TryStart("kdialog", "--title", title, "--error", text)
            || TryStart("xmessage", "-center", "-title", title, text);
    }

    /// <summary>
    /// Doesn't wait for the program: the message stays when the game ends. Its output is redirected, so that it doesn't
    /// keep the game's output open.
    /// </summary>
    static bool TryStart(string program, params string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, arguments)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            });
            return true;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    [DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
    static extern int MessageBox(IntPtr owner, string text, string title, uint type);
}
