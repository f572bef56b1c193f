namespace Ironveil.Client;

/// <summary>Tells that the servers are closed for maintenance.</summary>
[Later]
public class InspectionUI : UIBase
{
    /// <summary>The notice for a session server that knows no game server.</summary>
    public void EmergencyinspectionSetting()
    {
    }
}
