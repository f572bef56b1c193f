/*
 * Ads made here imitate loading and showing. LoadAd takes the result from the setting, and Show
 * copies an AdPoster onto the dynamic canvas and passes its events on to the ad's listeners.
 */
namespace Ironveil.Client;

/// <summary>Replaces the ad service with a poster. If the setting "Ads" is "off", there are no ads.</summary>
public sealed class LocalAds : IAdService
{
    static LocalAds() => Host.Resetting += () => Current = new LocalAds();

    /// <summary>The service in use.</summary>
    public static IAdService Current { get; set; } = new LocalAds();

    public void Initialize(string appId) => Log.Info("ads for " + appId);

    public IRewardedAd CreateRewardedAd(string unitId) => new Ad();

    sealed class Ad : IRewardedAd
    {
        public event Action? OnAdLoaded, OnAdClosed;

        public event Action<string>? OnAdFailedToLoad, OnAdFailedToShow;

        public event Action<double, string>? OnUserEarnedReward;

        public bool IsLoaded { get; private set; }

        /// <summary>
        /// Goes through the dispatcher because listeners expect the events on the main thread.
        /// </summary>
        public void LoadAd() => MainThreadDispatcher.Instance.After(Task.CompletedTask, () =>
        {
            IsLoaded = Settings.Get("Ads") != "off";
            if (IsLoaded)
                OnAdLoaded?.Invoke();
            else
                OnAdFailedToLoad?.Invoke("there are none");
        });

        public void Show()
        {
            if (!IsLoaded || ResourceManager.Instance.Load<AdPoster>("UI/Part/AdPoster") is not { } template)
            {
                OnAdFailedToShow?.Invoke("it is not loaded");
                return;
            }

            // One load allows one showing. Another Show fails until LoadAd has run again.
            IsLoaded = false;
            var poster = SceneObject.Copy(template, UIManager.instance.DynamicCanvas.Transform);
            poster.Transform.LocalPosition = default;
            // The poster raises this after five seconds, but can be closed earlier. Closing it
            // after two seconds raises only OnAdClosed, without a reward.
            poster.Watched += () => OnUserEarnedReward?.Invoke(1, "reward");
            poster.Closed += () => OnAdClosed?.Invoke();
        }
    }
}
