namespace Ironveil.Client;

/// <summary>Video ads that reward players who watch them to the end.</summary>
public interface IAdService
{
    void Initialize(string appId);

    IRewardedAd CreateRewardedAd(string unitId);
}

/// <summary>An ad that is shown once. Its events are raised on the main thread.</summary>
public interface IRewardedAd
{
    event Action? OnAdLoaded, OnAdClosed;

    /// <summary>The argument is the reason.</summary>
    event Action<string>? OnAdFailedToLoad, OnAdFailedToShow;

    /// <summary>The arguments are amount and kind as given by the service.</summary>
    event Action<double, string>? OnUserEarnedReward;

    bool IsLoaded { get; }

    void LoadAd();

    void Show();
}
