namespace Ironveil.Client;

/// <summary>The title picture, behind everything that the start-up shows.</summary>
public sealed class TitleUI : UIBase
{
    /// <summary>Somebody cut the connection to download.</summary>
    [NotStored] public bool net_disconnect;

    /// <summary>The download is over: the player can sign in.</summary>
    public void Next()
    {
        UIManager.instance.OpenUI(eUItype.LoginUI, false, false);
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
        net.Port = Network_Title.SessionPort;
        GameNet.TCP.Connect(net.IP, net.Port, NetContent.eServerType.SessionServer);
    }
}
