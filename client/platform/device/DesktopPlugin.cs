using System.Runtime.InteropServices;

namespace Ironveil.Client;

/// <summary>A desktop computer, which needs no permission.</summary>
public sealed class DesktopPlugin : IDevicePlugin
{
    const string DeviceId = "DeviceId";

    public string? GetCountryLanguage()
    {
        if (OperatingSystem.IsWindows())
            return WindowsLanguage();

        // LANGUAGE can list several languages, such as "th:en". The player prefers the first one.
        return FirstVariable("LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG")?.Split('_', '-', '.', '@', ':')[0];
    }

    public string? GetCountry()
    {
        if (OperatingSystem.IsWindows())
            return WindowsCountry();

        var parts = Locale?.Split('.', '@')[0].Split('_', '-');
        return parts is [_, .., { Length: 2 } country] ? country : null;
    }

    public string? getCountryUsingcontext() => null;

    public string? GetNumberCountry() => null;

    public string? GEtISO3Country() => null;

    /// <summary>The kind of system. It is sent to the servers, so it never contains the name of the computer.</summary>
    public string GetModel() => $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    public string getDevicesOs() => Environment.OSVersion.Version.ToString();

    /// <summary>A random id that is created on first use. The player can delete it.</summary>
    public string GetSSAID()
    {
        if (!Preferences.Has(DeviceId))
            Preferences.Set(DeviceId, Guid.NewGuid().ToString("N"));

        return Preferences.GetText(DeviceId);
    }

    /// <summary>On a desktop, no permission is needed.</summary>
    public void CheckPermission()
    {
    }

    public bool GetCheckPermission() => true;

    public void ShowToastMessage(string value)
    {
        const float seconds = 4;
        if (UIManager.instance == null)
            return;

        UIManager.instance.Open<Popup_NoticeText>();
        UIManager.instance.GetUI<Popup_NoticeText>(true)?.Init(value, seconds);
    }

    /// <summary>A desktop has no dialog for sharing, so the text is copied to the clipboard.</summary>
    public void Share(string title, string subject, string text)
    {
        const int copiedText = 7000;
        App.Clipboard = $"{subject} {text}".Trim();
        ShowToastMessage(TLanguageManager.GetText(copiedText));
    }

    /// <summary>For example "th_TH.UTF-8".</summary>
    static string? Locale => FirstVariable("LC_ALL", "LC_MESSAGES", "LANG");

    /// <summary>The value of the first environment variable that is set.</summary>
    static string? FirstVariable(params string[] names) =>
        names.Select(Environment.GetEnvironmentVariable).FirstOrDefault(v => !string.IsNullOrEmpty(v));

    /// <summary>
    /// The language of the system's menus. .NET doesn't know it, because the game runs without cultures.
    /// </summary>
    static string? WindowsLanguage()
    {
        var name = new char[85];
        var length = LCIDToLocaleName(GetUserDefaultUILanguage(), name, name.Length, 0);
        return length > 1 ? new string(name, 0, length - 1).Split('-')[0] : null;
    }

    static string? WindowsCountry()
    {
        var name = new char[16];
        return GetUserDefaultGeoName(name, name.Length) is > 1 and var length ? new string(name, 0, length - 1) : null;
    }

    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    static extern int GetUserDefaultGeoName([Out] char[] name, int size);

    [DllImport("kernel32")]
    static extern ushort GetUserDefaultUILanguage();

    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    static extern int LCIDToLocaleName(uint id, [Out] char[] name, int size, uint flags);
}
