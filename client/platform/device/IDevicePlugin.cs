namespace Ironveil.Client;

/// <summary>What only the device itself can tell or do. Each kind of device has a class for it.</summary>
public interface IDevicePlugin
{
    string? GetCountryLanguage();

    /// <summary>A two-letter country code; the text "null" or nothing when the device does not know.</summary>
    string? GetCountry();

    string? getCountryUsingcontext();

    string? GetNumberCountry();

    string? GEtISO3Country();

    string? GetModel();

    string? getDevicesOs();

    /// <summary>A lasting id of the device.</summary>
    string? GetSSAID();

    /// <summary>Asks the player for the permission that the game needs. He answers outside the game.</summary>
    void CheckPermission();

    bool GetCheckPermission();

    /// <summary>Shows a short line that goes by itself.</summary>
    void ShowToastMessage(string value);

    /// <summary>Lets the player choose how a plain text goes to somebody else.</summary>
    void Share(string title, string subject, string text);
}
