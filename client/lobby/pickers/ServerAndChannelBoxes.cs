namespace Ironveil.Client;

/// <summary>Shows the name of the server on the main page, and opens the server list.</summary>
public sealed class ServerBox : Component
{
    /// <summary>The list opens when it has arrived.</summary>
    public void OnClick_OnServerChangeBox() => ServerSelectUI.RequestList();
}

/// <summary>Shows the name of the channel on the main page, and opens the channel list.</summary>
public sealed class ChannelBox : Component
{
    /// <summary>The list opens when it has arrived.</summary>
    public void OnClick_OnChannelChangeBox()
    {
        ChannelSelectUI.RequestList();
        UIManager.instance.Wait();
    }
}
