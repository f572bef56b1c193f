namespace Ironveil.Client;

/// <summary>Attendance, supply boxes and daily missions.</summary>
[Later]
public class Lobby_EventPageUI : UIBase
{
    /// <summary>Asks for the daily missions.</summary>
    public void OnClick_Get_DailyMission_Info()
    {
    }
}
