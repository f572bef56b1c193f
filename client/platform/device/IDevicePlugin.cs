namespace Ironveil.Client;

/// <summary>Functions that depend on the kind of device.</summary>
public interface IDevicePlugin
{
    /// <summary>The code of the system's language, such as "th". Null if it isn't known.</summary>
    string? GetCountryLanguage();

    /// <summary>A two-letter country code. Null, empty or the text "null" if the device doesn't know it.</summary>
    string? GetCountry();

    /// <summary>The same from another source, which is asked if the first one has no country.</summary>
    string? getCountryUsingcontext();

    /// <summary>The same from the last source.</summary>
    string? GetNumberCountry();

    string? GEtISO3Country();

    string? GetModel();

    string? getDevicesOs();

    /// <summary>A permanent id of the device.</summary>
    string? GetSSAID();

    /// <summary>
    /// Asks the player for the permission that the game needs. The question appears outside the game.
    /// </summary>
    void CheckPermission();

    bool GetCheckPermission();

    /// <summary>Shows a short message that disappears by itself.</summary>
    void ShowToastMessage(string value);

    /// <summary>Lets the player choose how to send a text to somebody.</summary>
    void Share(string title, string subject, string text);
}
