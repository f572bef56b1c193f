using System.Reflection;

namespace Ironveil.Engine;

/// <summary>The kind of device that the game runs on. The setting "Platform" can choose another one.</summary>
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

    /// <summary>
    /// The version and the commit that it was built from, such as "1.0.0 (12ab34cd)". A copy of the code without git
    /// only has the version.
    /// </summary>
    public static readonly string Build = DescribeBuild();

    /// <summary>The folder for the player's files. The environment variable KX_Data replaces it.</summary>
    public static string DataFolder
    {
        get => dataFolder ??= Environment.GetEnvironmentVariable("KX_Data") ?? UserFolder;
        internal set => dataFolder = value;
    }

    /// <summary>
    /// The game's folder in the home folder of the system's user. Players with different values of
    /// <see cref="DataFolder"/> share it.
    /// </summary>
    public static string UserFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData,
            Environment.SpecialFolderOption.DoNotVerify), "Ironveil");

    /// <summary>Cached, because it is read many times per frame.</summary>
    public static PlatformKind Platform
    {
        get => platform ??= Enum.TryParse<PlatformKind>(Settings.Get("Platform"), ignoreCase: true, out var kind)
            ? kind
            : PlatformKind.Desktop;
        internal set => platform = value;
    }

    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>Raised when the window is minimised (true) or restored (false).</summary>
    public static event Action<bool>? Paused;

    /// <summary>Raised when the window gets the keyboard focus (true) or loses it (false).</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>Raised after the last frame, while all objects still exist.</summary>
    public static event Action? Quitting;

    public static bool IsQuitting { get; private set; }

    /// <summary>Prevents the screen from turning off while the program runs.</summary>
    public static void KeepAwake() => Host.Current?.KeepAwake();

    /// <summary>Asks the host to end the program after this frame.</summary>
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

    /// <summary>Opens a web address in the player's browser. Only http and https are allowed.</summary>
    public static void OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            Host.Current?.OpenAddress(uri.AbsoluteUri);
        else
            Log.Warning("not a web address: " + address);
    }

    static string DescribeBuild()
    {
        // The compiler stores "1.0.0+" and the number of the commit.
        const int shownLetters = 8;
        var attribute = typeof(App).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>();
        return attribute?.InformationalVersion.Split('+') is [_, { Length: > shownLetters } commit]
            ? $"{Version} ({commit[..shownLetters]})"
            : Version;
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
