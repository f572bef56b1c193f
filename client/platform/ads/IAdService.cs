namespace Ironveil.Client;

/// <summary>Films that pay whoever watches them to their end.</summary>
public interface IAdService
{
    void Initialize(string appId);

    IRewardedAd CreateRewardedAd(string unitId);
}

/// <summary>One film, shown once. Its events come on the main thread.</summary>
public interface IRewardedAd
{
    event Action? OnAdLoaded, OnAdClosed;

    /// <summary>With the reason.</summary>
    event Action<string>? OnAdFailedToLoad, OnAdFailedToShow;

    /// <summary>With amount and kind, as the service has them.</summary>
    event Action<double, string>? OnUserEarnedReward;

    bool IsLoaded { get; }

    void LoadAd();

    void Show();
}
