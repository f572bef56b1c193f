/*
 * Stands in for the phone's plugin: it answers from fields that a test sets and remembers what was
 * shared, while queries without a field return null.
 */
namespace Ironveil.Tests;

/// <summary>A device whose answers the test sets.</summary>
sealed class Device : IDevicePlugin
{
    public bool IsPermitted = true;

    /// <summary>What the game has passed to the share dialog of the device.</summary>
    public (string Title, string Subject, string Text) Shared;
    /// <summary>
    /// The three sources of the country are independent and null until set, so a test can leave one
    /// without an answer and fill another.
    /// </summary>
    public string? Country;
    public string? CountryOfContext;
    public string? CountryOfNumber;

    public string? GetCountryLanguage() => null;

    public string? GetCountry() => Country;

    public string? getCountryUsingcontext() => CountryOfContext;

    public string? GetNumberCountry() => CountryOfNumber;

    public string? GEtISO3Country() => null;

    public string? GetModel() => null;

    public string? getDevicesOs() => null;

    public string? GetSSAID() => null;

    public void CheckPermission()
    {
    }

    public bool GetCheckPermission() => IsPermitted;

    public void ShowToastMessage(string value)
    {
    }

    /// <summary>
    /// Keeps only the last call.
    /// </summary>
    public void Share(string title, string subject, string text) => Shared = (title, subject, text);
}
