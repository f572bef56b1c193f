using System.Collections;

namespace Ironveil.Client;

/// <summary>The title picture, behind everything that the start-up shows.</summary>
public sealed class TitleUI : UIBase
{
    /// <summary>Seconds.</summary>
    const float QuickStart = 1;

    /// <summary>Shown while the start-up takes its time.</summary>
    public SceneObject waiting = null!;

    /// <summary>Somebody cut the connection to download.</summary>
    [NotStored] public bool net_disconnect;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        waiting.SetActive(false);
        StartRoutine(ShowWaiting());
    }

    /// <summary>A quick start needs no excuse.</summary>
    IEnumerator ShowWaiting()
    {
        yield return Wait.Seconds(QuickStart);
        waiting.SetActive(!UIManager.instance.IsOpen<LoginUI>());
        yield return Wait.Until(UIManager.instance.IsOpen<LoginUI>);
        waiting.SetActive(false);
    }

    /// <summary>The download is over: the player can sign in.</summary>
    public void Next()
    {
        UIManager.instance.Open<LoginUI>();
        OnClose();
    }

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
