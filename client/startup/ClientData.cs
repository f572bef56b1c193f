namespace Ironveil.Client;

/// <summary>The data of the manager file for one platform.</summary>
public struct ClientData
{
    /// <summary>The key of the record.</summary>
    [Unused] public string Platform;

    /// <summary>The latest build, as an integer.</summary>
    public string Version;
    [Unused] public string URL;

    /// <summary>Whether the servers are open. Otherwise the maintenance screen is shown.</summary>
    public bool Access;
    public string NoticeText;
    public string InspectionTime;
}
