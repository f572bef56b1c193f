namespace Ironveil.Client;

/// <summary>Attendance, supply boxes and daily missions.</summary>
[Later]
public class Lobby_EventPageUI : UIBase
{
    /// <summary>Asks for the daily missions.</summary>
    public void OnClick_Get_DailyMission_Info() =>
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ);
}
