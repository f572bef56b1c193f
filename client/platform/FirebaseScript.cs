using System.Collections;

namespace Ironveil.Client;

/// <summary>Access to the app services: push topics, remote values, invitation links and usage events.</summary>
public sealed class FirebaseScript : MonoSingleTon<FirebaseScript>
{
    /// <summary>In seconds. If the services of the device don't answer, the player signs in without them.</summary>
    const double Timeout = 10;

    static readonly string[] Topics = ["All", "LIVE", "AOS"];

    double timeoutAt;

    /// <summary>Whether the services can be used.</summary>
    [NotStored] public bool CF;

    /// <summary>The invitation link; null until it was created.</summary>
    [NotStored] public string? DynamicLink;

    static IAppServices Services => LocalAppServices.Current;

    protected override void WhenCreated()
    {
        timeoutAt = Clock.Now + Timeout;
        StartRoutine(CheckDependencies());
    }

    /// <summary>Waits until the services are ready or the timeout is over. Signing in waits for this.</summary>
    public IEnumerator WaitUntilReady()
    {
        yield return Wait.Until(() => CF || Clock.Now >= timeoutAt);
    }

    [Unused]
    public void RemoteConfig() => StartRoutine(FetchRemoteConfig());

    public void DynamicLinksShare() => StartRoutine(MakeLink());

    /// <summary>Logs an action of the player for the game's statistics.</summary>
    public void LogEvent(string name, string parameter = "", string value = "") =>
        Services.LogEvent(name, parameter, value);

    /// <summary>Messages are sent to topics, so the token of this device isn't needed.</summary>
    public void OnTokenReceived(object? sender, EventArgs token)
    {
    }

    /// <summary>The system displays pushed messages, so there is nothing to do here.</summary>
    public void OnMessageReceived(object? sender, EventArgs e)
    {
    }

    /// <summary>
    /// The link only opens the game, which is already running. <see cref="LobbyFriendsUI"/> registers this handler.
    /// </summary>
    public void OnDynamicLink(object? sender, EventArgs args)
    {
    }

    IEnumerator CheckDependencies()
    {
        var check = Services.CheckAndFixDependencies();
        yield return Wait.For(check);
        if (check is not { IsCompletedSuccessfully: true, Result: DependencyStatus.Available })
            yield break;

        CF = true;
        Services.TokenReceived += OnTokenReceived;
        Services.MessageReceived += OnMessageReceived;
        foreach (var topic in Topics)
            Services.Subscribe(topic);
    }

    static IEnumerator FetchRemoteConfig()
    {
        var fetch = Services.FetchRemoteConfig();
        yield return Wait.For(fetch);
        if (fetch.IsCompletedSuccessfully)
            Log.Info("latest version: " + Services.GetRemoteValue("android_latest_version"));
    }

    IEnumerator MakeLink()
    {
        var link = Services.GetShortLink(Settings.Get("StorePage"), Settings.Get("LinkDomain"),
            Settings.Get("AndroidPackage"), DynamicLinkPathLength.Unguessable);
        yield return Wait.For(link);
        if (link.IsCompletedSuccessfully)
            DynamicLink = link.Result;
    }
}
