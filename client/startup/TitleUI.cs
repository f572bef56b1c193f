using System.Collections;

namespace Ironveil.Client;

/// <summary>The background of the title, behind all start-up screens.</summary>
public sealed class TitleUI : UIBase
{
    /// <summary>In seconds.</summary>
    const float QuickStart = 1;

    /// <summary>Shown if start-up takes longer.</summary>
    public SceneObject waiting = null!;

    /// <summary>Set by <see cref="AssetBundleManager"/>.</summary>
    [NotStored, Unused] public bool net_disconnect;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        waiting.SetActive(false);
        StartRoutine(ShowWaiting());
    }

    /// <summary>Doesn't show anything if start-up is quick.</summary>
    IEnumerator ShowWaiting()
    {
        yield return Wait.Seconds(QuickStart);
        waiting.SetActive(!UIManager.instance.IsOpen<LoginUI>());
        yield return Wait.Until(UIManager.instance.IsOpen<LoginUI>);
        waiting.SetActive(false);
    }

    /// <summary>
    /// Called by <see cref="AssetBundleManager"/>, which nothing starts at the moment. Start-up opens the sign-in
    /// screen itself, and this background stays behind it.
    /// </summary>
    [Unused]
    public void Next()
    {
        UIManager.instance.Open<LoginUI>();
        OnClose();
    }

    /// <summary>For a button.</summary>
    [Unused]
    public void SessionServer_ReConnectReq()
    {
        if (GameNet.TCP is { } old && old.IsConnected())
            old.Disconnect();

        var net = GameNet.Instance;
        net.Initialize();
        GameNet.TCP!.CreateSession();
        net.IP = Settings.Get("SessionServer");
        net.Port = Ports.Session;
        GameNet.TCP.Connect(net.IP, net.Port, NetContent.eServerType.SessionServer);
    }
}
