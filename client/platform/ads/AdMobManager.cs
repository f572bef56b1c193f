/*
 * Keeps a rewarded ad ready for a button. At the start, a PC hides the owner, while other devices
 * initialize the ad service and load the first ad. A click shows the ad over adBG, earning the
 * reward sends a request to the server, and closing the ad loads the next one.
 */
namespace Ironveil.Client;

/// <summary>
/// Offers video ads on phones, and tells the server when one was watched to the end. The server gives the reward.
/// </summary>
public sealed class AdMobManager : Component
{
    public Text state = null!;

    /// <summary>The background of the ad.</summary>
    public SceneObject adBG = null!;

    IRewardedAd? rewardedAd;

    protected override void WhenStarted()
    {
        if (Util.IsPC)
        {
            Owner.SetActive(false);
            return;
        }

        LocalAds.Current.Initialize(Settings.Get("AdApplicationId"));
        CreateAndLoadRewardedAd();
    }

    public void CreateAndLoadRewardedAd()
    {
        // An ad is shown once, so each call creates a new one. The handlers are attached before
        // LoadAd, so that its result isn't missed.
        rewardedAd = LocalAds.Current.CreateRewardedAd(Settings.Get("AdUnitId"));
        rewardedAd.OnAdLoaded += () => state.Value = "Ad Loaded";
        rewardedAd.OnAdFailedToLoad += message =>
        {
            Log.Info("HandleRewardedAdFailedToLoad event received with message: " + message);
            state.Value = "Ad Failed To Load";
        };
        rewardedAd.OnAdFailedToShow += message =>
        {
            Log.Info("HandleRewardedAdFailedToShow event received with message: " + message);
            // No event for closing the ad will follow.
            adBG.SetActive(false);
        };
        rewardedAd.OnUserEarnedReward += (amount, type) =>
        {
            Log.Info($"HandleRewardedAdRewarded event received for {amount} {type}");
            AdmobReward_Req();
        };
        rewardedAd.OnAdClosed += () =>
        {
            adBG.SetActive(false);
            CreateAndLoadRewardedAd();
        };
        rewardedAd.LoadAd();
    }

    public void OnBtnViewAdClicked()
    {
        // The pattern also covers null, when no ad was created.
        if (rewardedAd is not { IsLoaded: true })
        {
            state.Value = "Ad is Not Loaded";
            return;
        }

        state.Value = "View Ad";
        // Must come before Show, which can report a failure before it returns. The handler then
        // hides the background again.
        adBG.SetActive(true);
        rewardedAd.Show();
    }

    public void AdmobReward_Req() =>
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_ADMOB_REWARD_REQ);
}
