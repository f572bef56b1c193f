/*
 * Guards two Windows calls with a system check, so that other systems don't try to load their
 * libraries.
 */
using System.Runtime.InteropServices;

namespace Ironveil.LoadTest;

/// <summary>The console window on Windows. Does nothing on other systems.</summary>
public static class DummyConsole
{
    public static readonly nint ThisConsole = OperatingSystem.IsWindows() ? GetConsoleWindow() : 0;

    /// <summary>
    /// False means that the window was hidden before, or that this isn't Windows; it doesn't by
    /// itself signal a failure.
    /// </summary>
    public static bool ShowWindow(nint hWnd, int nCmdShow) => OperatingSystem.IsWindows() && Show(hWnd, nCmdShow);

    [DllImport("kernel32")]
    static extern nint GetConsoleWindow();

    [DllImport("user32", EntryPoint = "ShowWindow")]
    static extern bool Show(nint hWnd, int nCmdShow);
}
