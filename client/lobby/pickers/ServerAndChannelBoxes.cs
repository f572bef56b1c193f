namespace Ironveil.Client;

/// <summary>The button for the server list on the main page.</summary>
public sealed class ServerBox : Component
{
    /// <summary>The list opens when it has arrived.</summary>
    public void OnClick_OnServerChangeBox() => ServerSelectUI.RequestList();
}

/// <summary>The button for the channel list on the main page.</summary>
public sealed class ChannelBox : Component
{
    /// <summary>The list opens when it has arrived.</summary>
    public void OnClick_OnChannelChangeBox()
    {
        ChannelSelectUI.RequestList();
        // Unlike the request for the server list, this one doesn't open the busy popup itself.
        UIManager.instance.Wait();
    }
}
