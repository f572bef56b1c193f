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

    const int IconSize = 128;

    /// <summary>A borderless window that covers the screen; the display mode stays as it is.</summary>
    static bool IsFullScreen => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    /// <summary>Restores the player's choice. The first start uses full screen.</summary>
    public static void SetUp(Sprite? icon)
    {
        Raylib.SetWindowMinSize(MinWidth, MinHeight);
        if (icon is not null)
            SetIcon(icon);

        if (Preferences.GetInt(FullScreenKey, 1) == 1)
            Raylib.ToggleBorderlessWindowed();
    }

    public static void SwitchFullScreen()
    {
        Raylib.ToggleBorderlessWindowed();
        Preferences.Set(FullScreenKey, IsFullScreen ? 1 : 0);
    }

    /// <summary>
    /// Keeps the window above the desktop's panels only while it has the keyboard focus, so that other programs can
    /// come to the front.
    /// </summary>
    public static void FollowFocus(bool hasFocus)
    {
        if (!IsFullScreen)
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
