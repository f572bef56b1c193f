using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Runs the game in a desktop window: reads the input devices, draws the scene, and draws the screens over it.
/// </summary>
public sealed class WindowHost : Host
{
    /// <summary>
    /// The lowest frame rate, in frames per second, at which a character preview still keeps its full resolution. It
    /// hardly moves, so sharpness matters more.
    /// </summary>
    const int PreviewFrameRate = 15;

    /// <summary>
    /// The highest frame rate while the player uses another program, which may cover the game. This saves power and
    /// keeps the machine cool.
    /// </summary>
    const int BackgroundFrameRate = 30;

    /// <summary>The seconds between two looks at the screen's resolution. Each one waits for the system.</summary>
    const double ScreenCheckInterval = 1;

    readonly ScreenSurface screens = new();
    readonly SoundBoard sounds = new(new WindowSound());
    readonly Stopwatch watch = Stopwatch.StartNew();
    DynamicResolution? resolution;
    double lastFrame;
    double lastScreenCheck;
    string? pictureFile;
    bool isMinimised;
    bool hasFocus = true;
    bool staysAwake;
    bool keepsHeap;

    /// <param name="reportNoWindow">
    /// Called with the reason if the window can't be opened. Then the process ends.
    /// </param>
    public WindowHost(string title, int width, int height, Action<string>? reportNoWindow = null)
    {
        Current = this;
        KeepHeap();
        // Without AlwaysRunWindow, the library stops the game while the window is minimised, even during a match.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        // Listing the installed fonts can take a second, so this happens while the window opens.
        _ = Task.Run(static () => SKFontManager.Default);
        WindowMessages.OpenWindow(width, height, title, reportNoWindow);
        Raylib.SetExitKey(KeyboardKey.Null);
        Input.Device = new WindowInput();
        Engine.Scenes.Preparations.Add(SceneMap.Prepare);
        Engine.Scenes.Preparations.Add(PhysicsWarmUp.Prepare);
        Engine.Scenes.Preparations.Add(CodeWarmUp.Prepare);
    }

    /// <summary>
    /// Whether there is a display to open a window on. Without one, the window library ends the process.
    /// </summary>
    public static bool HasDisplay =>
        !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Raised before each frame. Scripts that play the game use it.</summary>
    public event Action? BeforeFrame;

    /// <summary>
    /// Sets the window up for a player, not for tools that measure or take pictures: full screen unless the player
    /// chose a window, and a 3D resolution that adapts to the speed of the machine.
    /// </summary>
    public void FitToPlayer(Sprite? icon)
    {
        WindowFrame.SetUp(icon);
        StickyKeys.FollowFocus(hasFocus);
        resolution = new DynamicResolution();
    }

    /// <summary>Runs until the game quits or the window is closed.</summary>
    public void Run()
    {
        while (!App.IsQuitting && !Raylib.WindowShouldClose())
            Frame();

        Close();
    }

    public void Close()
    {
        App.ReportQuit();
        StickyKeys.FollowFocus(hasFocus: false);
        Engine.Scenes.Reset();
        screens.Dispose();
        Raylib.CloseWindow();
        // This can take a moment, so the window is already gone.
        sounds.Dispose();
    }

    public void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    /// <summary>Saves the next frame as a PNG file.</summary>
    public void TakePicture(string fileName) => pictureFile = fileName;

    public bool PictureIsWaiting => pictureFile is not null;

    internal void Frame()
    {
        var now = watch.Elapsed.TotalSeconds;
        // Tools always run at full speed, because they often have no focus.
        var isInBackground = resolution is not null && !hasFocus;
        var frameRate = isInBackground ? Math.Min(App.TargetFrameRate, BackgroundFrameRate) : App.TargetFrameRate;
        var remaining = 1.0 / frameRate - (now - lastFrame);
        if (remaining > 0)
        {
            Raylib.WaitTime(remaining);
            now = watch.Elapsed.TotalSeconds;
        }

        var delta = (float)(now - lastFrame);
        lastFrame = now;
        ReportWindow();
        World.Guard(() => BeforeFrame?.Invoke(), "before the frame");
        World.RunFrame(delta);
        World.Guard(sounds.Update, "sound");
        if (Input.Take(Key.F11))
            WindowFrame.SwitchFullScreen();

        if (!isMinimised)
            Draw(now);
    }

    /// <param name="frameStart">When this frame began, in seconds.</param>
    void Draw(double frameStart)
    {
        var width = Raylib.GetRenderWidth();
        var height = Raylib.GetRenderHeight();
        Raylib.BeginDrawing();
        World.Guard(ShownModels.Update, "models");
        World.Guard(() => SceneRenderer.Draw(width, height), "drawing the scene");
        World.Guard(() => screens.Draw(width, height), "drawing the screens");
        World.Guard(() => SavePicture(width, height), "picture");
        Raylib.EndDrawing();
        if (resolution is not null && SceneRenderer.FillsWindow)
        {
            var frameRate = SceneRenderer.Models.Exists(m => m.IsPreview)
                ? Math.Min(App.TargetFrameRate, PreviewFrameRate)
                : App.TargetFrameRate;
            resolution.AddFrame(watch.Elapsed.TotalSeconds - frameStart, 1.0 / frameRate);
            Quality.RenderScale = resolution.Scale;
        }
    }

    void ReportWindow()
    {
        if (isMinimised != Raylib.IsWindowMinimized())
        {
            isMinimised = !isMinimised;
            App.ReportPause(isMinimised);
        }

        if (hasFocus != Raylib.IsWindowFocused())
        {
            hasFocus = !hasFocus;
            App.ReportFocus(hasFocus);
            WindowFrame.FollowFocus(hasFocus);
            StickyKeys.FollowFocus(hasFocus);
        }

        if (!isMinimised && lastFrame - lastScreenCheck >= ScreenCheckInterval)
        {
            lastScreenCheck = lastFrame;
            WindowFrame.FollowScreen();
        }
    }

    /// <summary>Draws only the scene, without the screens.</summary>
    internal void DrawScene()
    {
        var width = Raylib.GetRenderWidth();
        var height = Raylib.GetRenderHeight();
        Raylib.BeginDrawing();
        SceneRenderer.Draw(width, height);
        SavePicture(width, height);
        Raylib.EndDrawing();
    }

    unsafe void SavePicture(int width, int height)
    {
        if (pictureFile is not { } file)
            return;

        pictureFile = null;
        var pixels = Rlgl.ReadScreenPixels(width, height);
        using var bitmap = new SKBitmap();
        bitmap.InstallPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), (IntPtr)pixels);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, data.ToArray());
        Raylib.MemFree(pixels);
    }

    protected internal override string Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Doesn't wait for the browser, which may block the process that started it.</summary>
    protected internal override void OpenAddress(string address)
    {
        try
        {
            Process.Start(new ProcessStartInfo(address) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception e)
        {
            Log.Warning($"no program can open {address}: {e.Message}");
        }
    }

    /// <summary>Linux desktops have no common way to do this. The player's input keeps the screen on.</summary>
    protected internal override void KeepAwake()
    {
        const uint lastingSystemAndDisplay = 0x80000003;
        if (staysAwake)
            return;

        staysAwake = true;
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(lastingSystemAndDisplay);
        else if (OperatingSystem.IsMacOS())
            Process.Start("caffeinate", ["-d", "-w", Environment.ProcessId.ToString()]);
    }

    protected internal override void ReleaseMemory()
    {
        GC.WaitForPendingFinalizers();
        SceneRenderer.FreeUnused();
        PictureCache.DropLarge();
        screens.DropUnused();
        if (keepsHeap)
            _ = malloc_trim(0);
    }

    [DllImport("kernel32")]
    static extern uint SetThreadExecutionState(uint flags);

    [DllImport("libc")]
    static extern int mallopt(int option, int value);

    [DllImport("libc")]
    static extern int malloc_trim(nuint pad);

    /// <summary>
    /// Software OpenGL allocates and frees many megabytes per frame. Returning them to the system each time would
    /// take most of the frame, so the C heap keeps them until the scene changes.
    /// </summary>
    void KeepHeap()
    {
        if (!OperatingSystem.IsLinux())
            return;

        try
        {
            const int trimThreshold = -1;
            const int topPad = -2;
            const int mapThreshold = -3;
            _ = mallopt(trimThreshold, 1 << 30);
            _ = mallopt(mapThreshold, 1 << 30);
            _ = mallopt(topPad, 1 << 26);
            keepsHeap = true;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library: there is nothing to tune.
        }
    }
}
