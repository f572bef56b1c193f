namespace Ironveil.Client;

/// <summary>Whether the app services can be used on this device, or why not.</summary>
public enum DependencyStatus
{
    Available = 0,
    UnavailableDisabled = 1,
    UnavailableInvalid = 2,
    UnavilableMissing = 3,
    UnavailablePermission = 4,
    UnavailableUpdaterequired = 5,
    UnavailableUpdating = 6,
    UnavailableOther = 7,
}

/// <summary>The length of a short link. An unguessable one is long and random.</summary>
public enum DynamicLinkPathLength
{
    Default = 0,
    Short = 1,
    Unguessable = 2,
}

/// <summary>Push topics, remote values, short links and usage events. Tasks complete on other threads.</summary>
public interface IAppServices
{
    event EventHandler? TokenReceived, MessageReceived, DynamicLinkReceived;

    Task<DependencyStatus> CheckAndFixDependencies();

    void Subscribe(string topic);

    /// <summary>Downloads the values for <see cref="GetRemoteValue"/>.</summary>
    Task FetchRemoteConfig();

    string GetRemoteValue(string key);

    Task<string> GetShortLink(string longLink, string domainPrefix, string androidPackage,
        DynamicLinkPathLength length);

    void LogEvent(string name, string parameter, string value);
}
