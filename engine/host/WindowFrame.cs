using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>The window as the desktop sees it: its icon, its smallest size, and full screen.</summary>
static class WindowFrame
{
    const string FullScreenKey = "FullScreen";

    // In a smaller window the smallest texts can't be read.
    const int MinWidth = 854;
    const int MinHeight = 480;

    /// <summary>
    /// How much of the screen a new window may cover, so that its frame and the desktop's panels fit too.
    /// </summary>
    const float MaxPartOfScreen = 0.9f;

    const int IconSize = 128;

    /// <summary>A borderless window that covers the screen; the display mode stays as it is.</summary>
    static bool IsFullScreen => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    static readonly bool IsGnome = OperatingSystem.IsLinux()
        && Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains("GNOME") == true;

    /// <summary>
    /// Whether only a topmost window covers the desktop's panels. Windows hides them behind any window that covers the
    /// screen and has the focus, and GNOME behind one in real full screen. On macOS, even a topmost window lies below
    /// them. In these three, a window that stops being topmost can rise above the program that the player has just
    /// switched to.
    /// </summary>
    static readonly bool NeedsTopmost = OperatingSystem.IsLinux() && !IsGnome;

    /// <summary>
    /// Whether the desktop must be told that the window is in full screen. Otherwise GNOME keeps its panel visible. On a
    /// screen without a panel, it even keeps the window in full screen after F11. In GNOME's X11 sessions, the library
    /// could also change the display's refresh rate, so they do without.
    /// </summary>
    static readonly bool NeedsRealFullScreen =
        IsGnome && !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Restores the player's choice. The first start uses full screen.</summary>
    public static void SetUp(Sprite? icon)
    {
        Raylib.SetWindowMinSize(MinWidth, MinHeight);
        if (icon is not null)
            SetIcon(icon);

        // The window that F11 returns to must fit as well.
        FitToScreen();
        if (Preferences.GetInt(FullScreenKey, 1) == 1)
            Toggle();
    }

    static void Toggle()
    {
        var monitor = Raylib.GetCurrentMonitor();
        // In full screen, this also makes the window topmost. On the way back, it ends real full screen too.
        Raylib.ToggleBorderlessWindowed();
        if (!NeedsTopmost)
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);

        if (IsFullScreen && NeedsRealFullScreen)
        {
            // The library would change the display's mode to a smaller window's size.
            Raylib.SetWindowSize(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
            Raylib.ToggleFullscreen();
            // It may have chosen the next screen, because the larger window reached into it.
            Raylib.SetWindowMonitor(monitor);
        }
    }

    static void FitToScreen()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var screen = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        var size = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var scale = MaxPartOfScreen * Math.Min(screen.X / size.X, screen.Y / size.Y);
        // Without a monitor, its size is 0.
        if (scale is <= 0 or >= 1)
            return;

        size *= scale;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        var position = Raylib.GetMonitorPosition(monitor) + (screen - size) / 2;
        Raylib.SetWindowPosition((int)position.X, (int)position.Y);
    }

    public static void SwitchFullScreen()
    {
        Toggle();
        Preferences.Set(FullScreenKey, IsFullScreen ? 1 : 0);
    }

    /// <summary>
    /// Keeps the window above the desktop's panels only while it has the keyboard focus, so that other programs can
    /// come to the front.
    /// </summary>
    public static void FollowFocus(bool hasFocus)
    {
        if (!IsFullScreen || !NeedsTopmost)
            return;

        if (hasFocus)
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    static unsafe void SetIcon(Sprite icon)
    {
        using var picture = icon.Render(IconSize, IconSize, mask: false);
        if (picture is null)
            return;

        using var pixels =
            new SKBitmap(new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        picture.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        Raylib.SetWindowIcon(new Raylib_cs.Image
        {
            Data = (void*)pixels.GetPixels(),
            Width = IconSize,
            Height = IconSize,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        });
    }
}
