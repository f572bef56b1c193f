namespace Ironveil.Client;

/// <summary>Names the server on the first page, and leads to the others.</summary>
public sealed class ServerBox : Component
{
    /// <summary>The picker opens when the list has come.</summary>
    public void OnClick_OnServerChangeBox() => ServerSelectUI.AskForList();
}

/// <summary>Names the channel on the first page, and leads to the others.</summary>
public sealed class ChannelBox : Component
{
    /// <summary>The picker opens when the list has come.</summary>
    public void OnClick_OnChannelChangeBox()
    {
        ChannelSelectUI.AskForList();
        UIManager.instance.Wait();
    }
}
