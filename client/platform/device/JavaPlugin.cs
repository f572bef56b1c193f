using System.Globalization;

namespace Ironveil.Client;

/// <summary>The game's access to device functions. Without a plugin, all values are missing.</summary>
public class JavaPlugin : Singleton<JavaPlugin>
{
    /// <summary>Null if there is no plugin for the device.</summary>
    public IDevicePlugin? JavaClassInstance { get; set; } = new DesktopPlugin();

    /// <summary>Set by the sign-in screen and sent when signing in.</summary>
    public eCountyType CountryType { get; set; }

    /// <summary>Set by the sign-in screen.</summary>
    public string? DeviceModel { get; set; }

    public string? GetContryLanguage() => JavaClassInstance?.GetCountryLanguage();

    public string? GetCountryCode() => JavaClassInstance?.GetCountry();

    public string? getCountryUsingcontext() => JavaClassInstance?.getCountryUsingcontext();

    public string? GetNumberCountry() => JavaClassInstance?.GetNumberCountry();

    [Unused]
    public string? GEtISO3Country() => JavaClassInstance?.GEtISO3Country();

    public string? GetModelName() => JavaClassInstance?.GetModel();

    [Unused]
    public string? getDevicesOs() => JavaClassInstance?.getDevicesOs();

    public string? GetSSAID() => JavaClassInstance?.GetSSAID();

    public string? GetUniqueIdntifier() => GetSSAID();

    public void CheckPermission() => JavaClassInstance?.CheckPermission();

    public bool GetCheckPermission() => JavaClassInstance?.GetCheckPermission() ?? true;

    public void ShowToastMessage(string value) => JavaClassInstance?.ShowToastMessage(value);

    /// <summary>The number at the start of a system version: 12.1 for "12.1.3", and -1 without a number.</summary>
    [Unused]
    public float OsNumberBack(string? OS)
    {
        if (OS is null)
            return -1;

        var firstTwoParts = string.Join('.', OS.Split('.').Take(2));
        return float.TryParse(firstTwoParts, CultureInfo.InvariantCulture, out var version) ? version : -1;
    }
}
