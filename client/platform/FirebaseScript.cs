using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// The app services: push topics, remote values, share links and usage events. This build has none of them but for the
/// link, so that everything else only leaves a line in the development log.
/// </summary>
public sealed class FirebaseScript : MonoSingleTon<FirebaseScript>
{
    static readonly string[] Topics = ["All", "LIVE", "AOS"];

    /// <summary>The services can be used; signing in waits for it.</summary>
    [NotStored] public bool CF;

    /// <summary>Leads friends to the game; none until it was made.</summary>
    [NotStored] public string? DynamicLink;

    protected override void WhenCreated() => StartRoutine(CheckDependencies());

    public void RemoteConfig() => Log.Info("remote value android_latest_version");

    public void DynamicLinksShare()
    {
        if (Settings.Get("ShareLink") is { Length: > 0 } link)
            DynamicLink = link;
    }

    /// <summary>Notes that a player did something, for the game's statistics.</summary>
    public void LogEvent(string name, string parameter = "", string value = "") => Log.Info($"event {name} {parameter} {value}".TrimEnd());

    IEnumerator CheckDependencies()
    {
        yield return null;
        CF = true;
        foreach (var topic in Topics)
            Log.Info("push topic " + topic);
    }
}
