namespace Ironveil.Engine;

/// <summary>The kind of device the game believes it runs on; the setting "Platform" can name another one.</summary>
public enum PlatformKind
{
    Desktop,

    /// <summary>An Android phone.</summary>
    Phone,
    IPhone,
}

/// <summary>The running program.</summary>
public static class App
{
    static string? dataFolder;
    static PlatformKind? platform;

    public const string Version = "1.0.0";

    /// <summary>Where the player's files lie; the environment variable KX_Data names another place.</summary>
    public static string DataFolder
    {
        get => dataFolder ??= Environment.GetEnvironmentVariable("KX_Data")
            ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create), "Ironveil");
        internal set => dataFolder = value;
    }

    /// <summary>Asked for many times a frame.</summary>
    public static PlatformKind Platform
    {
        get => platform ??= Enum.TryParse<PlatformKind>(Settings.Get("Platform"), ignoreCase: true, out var kind) ? kind : PlatformKind.Desktop;
        internal set => platform = value;
    }

    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>The window was minimised (true) or brought back.</summary>
    public static event Action<bool>? Paused;

    /// <summary>The window got the keyboard (true) or lost it.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The last frame is over; everything still lives.</summary>
    public static event Action? Quitting;

    public static bool IsQuitting { get; private set; }

    /// <summary>Keeps the screen from going dark while the program runs.</summary>
    public static void KeepAwake() => Host.Current?.KeepAwake();

    /// <summary>Asked for by the game; the host ends after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    public static string Clipboard
    {
        get => Host.Current?.Clipboard ?? "";
        set
        {
            if (Host.Current is { } host)
                host.Clipboard = value;
        }
    }

    /// <summary>Opens a web address in the player's browser. Only http and https addresses are opened.</summary>
    public static void OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            Host.Current?.OpenAddress(uri.AbsoluteUri);
        else
            Log.Warning("not a web address: " + address);
    }

    internal static void ReportPause(bool isPaused) => World.Guard(() => Paused?.Invoke(isPaused), "pause");

    internal static void ReportFocus(bool hasFocus) => World.Guard(() => FocusChanged?.Invoke(hasFocus), "focus");

    internal static void ReportQuit() => World.Guard(() => Quitting?.Invoke(), "quitting");

    internal static void Reset()
    {
        Paused = null;
        FocusChanged = null;
        Quitting = null;
        IsQuitting = false;
        dataFolder = null;
        platform = null;
        TargetFrameRate = 60;
    }
}
