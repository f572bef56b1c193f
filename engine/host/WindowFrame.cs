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

    readonly record struct Screen(Vector2 Position, Vector2 Size);

    /// <summary>The screen that the window covers in full screen, as it was at the last check.</summary>
    static Screen coveredScreen;

    /// <summary>The size of the window before it went into full screen, and the screen that it was on.</summary>
    static (Vector2 Size, Screen Screen) lastWindow;

    static Vector2 WindowSize => new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    static Screen CurrentScreen
    {
        get
        {
            // The library looks at the window's centre. After a change to a much lower resolution, that can be on the
            // next screen.
            var monitor = Raylib.GetCurrentMonitor();
            for (var i = Raylib.GetMonitorCount() - 1; i >= 0; i--)
            {
                if (Raylib.GetMonitorPosition(i) == Raylib.GetWindowPosition())
                    monitor = i;
            }

            return new Screen(Raylib.GetMonitorPosition(monitor),
                new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)));
        }
    }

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
        var screen = CurrentScreen;
        if (!IsFullScreen)
            lastWindow = (WindowSize, screen);

        // In full screen, this also makes the window topmost. On the way back, it ends real full screen too.
        Raylib.ToggleBorderlessWindowed();
        if (!NeedsTopmost)
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);

        coveredScreen = screen;
        // The place to which the window has returned may be on a screen that was unplugged.
        if (!IsFullScreen && screen != lastWindow.Screen)
            Centre(lastWindow.Size, screen);

        if (IsFullScreen && NeedsRealFullScreen)
        {
            // The library would change the display's mode to a smaller window's size.
            Raylib.SetWindowSize(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
            Raylib.ToggleFullscreen();
            // It may have chosen the next screen, because the larger window reached into it.
            Raylib.SetWindowMonitor(monitor);
        }
    }

    /// <summary>
    /// In full screen, covers the screen again after its resolution has changed, or after the window has moved to
    /// another one because its own was unplugged. Desktops only do this for windows in real full screen.
    /// </summary>
    public static void FollowScreen()
    {
        // A monitor that is switched off can disappear. Then each of the calls below would write a warning to the log.
        if (!IsFullScreen || NeedsRealFullScreen || Raylib.GetMonitorCount() == 0)
            return;

        var screen = CurrentScreen;
        if (screen == coveredScreen || screen.Size.X <= 0)
            return;

        coveredScreen = screen;
        Raylib.SetWindowSize((int)screen.Size.X, (int)screen.Size.Y);
        Raylib.SetWindowPosition((int)screen.Position.X, (int)screen.Position.Y);
    }

    static void FitToScreen()
    {
        var screen = CurrentScreen;
        if (ScaleToFit(WindowSize, screen) < 1)
            Centre(WindowSize, screen);
    }

    /// <summary>Moves the window to the middle of a screen, and shrinks it if it doesn't fit.</summary>
    static void Centre(Vector2 size, Screen screen)
    {
        size *= ScaleToFit(size, screen);
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        var position = screen.Position + (screen.Size - size) / 2;
        Raylib.SetWindowPosition((int)position.X, (int)position.Y);
    }

    static float ScaleToFit(Vector2 size, Screen screen)
    {
        var scale = MaxPartOfScreen * Math.Min(screen.Size.X / size.X, screen.Size.Y / size.Y);
        // Without a monitor, its size is 0.
        return scale is <= 0 or >= 1 ? 1 : scale;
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
