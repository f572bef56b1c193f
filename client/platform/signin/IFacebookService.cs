namespace Ironveil.Client;

public sealed record AccessToken(string UserId, string TokenString);

/// <summary>An answer from Facebook. Without an error text, the request was successful.</summary>
public sealed record FacebookResult(string Error = "", string RawResult = "", bool Cancelled = false)
{
    public IReadOnlyDictionary<string, object?> ResultDictionary { get; init; } = new Dictionary<string, object?>();
}

/// <summary>Facebook's login and graph. It calls back on the main thread.</summary>
public interface IFacebookService
{
    bool IsInitialized { get; }

    bool IsLoggedIn { get; }

    AccessToken? CurrentAccessToken { get; }

    /// <param name="onHide">Called with false while a window of the service covers the game.</param>
    void Init(Action onInit, Action<bool> onHide);

    void ActivateApp();

    void LogInWithReadPermissions(IReadOnlyList<string> permissions, Action<FacebookResult?> callback);

    /// <summary>Sends a GET request to the graph.</summary>
    void API(string query, Action<FacebookResult> callback);

    void LogOut();
}
