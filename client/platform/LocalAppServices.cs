namespace Ironveil.Client;

/// <summary>
/// Replaces the app services. Links are not shortened, and push topics and usage events are only written to the log.
/// The setting "AppServices" simulates an error, given by the name of a <see cref="DependencyStatus"/>.
/// </summary>
public sealed class LocalAppServices : IAppServices
{
    static LocalAppServices() => Host.Resetting += () => Current = new LocalAppServices();

    /// <summary>The services in use.</summary>
    public static IAppServices Current { get; set; } = new LocalAppServices();

    public event EventHandler? TokenReceived, MessageReceived, DynamicLinkReceived;

    static DependencyStatus Status => Enum.TryParse<DependencyStatus>(Settings.Get("AppServices"), ignoreCase: true,
        out var status) ? status : DependencyStatus.Available;

    public Task<DependencyStatus> CheckAndFixDependencies() => Task.FromResult(Status);

    public void Subscribe(string topic)
    {
        Log.Info("push topic " + topic);
        TokenReceived?.Invoke(this, EventArgs.Empty);
    }

    public Task FetchRemoteConfig() => Task.CompletedTask;

    /// <summary>The game only asks for its latest version.</summary>
    public string GetRemoteValue(string key) => App.Version;

    public Task<string> GetShortLink(string longLink, string domainPrefix, string androidPackage,
        DynamicLinkPathLength length) =>
        Status == DependencyStatus.Available
            ? Task.Run(() => longLink)
            : Task.FromException<string>(new InvalidOperationException(Status.ToString()));

    public void LogEvent(string name, string parameter, string value) =>
        Log.Info($"event {name} {parameter} {value}".TrimEnd());

    /// <summary>Simulates a pushed message and a followed link.</summary>
    public void Push()
    {
        MessageReceived?.Invoke(this, EventArgs.Empty);
        DynamicLinkReceived?.Invoke(this, EventArgs.Empty);
    }
}
