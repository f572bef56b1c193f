namespace Ironveil.Client;

/// <summary>What the operators' manager file says for one platform.</summary>
public struct ClientData
{
    /// <summary>Key of the record.</summary>
    public string Platform;

    /// <summary>The newest build, as a whole number.</summary>
    public string Version;
    public string URL;

    /// <summary>The servers are open; else the maintenance screen is shown.</summary>
    public bool Access;
    public string NoticeText;
    public string InspectionTime;
}
