namespace Ironveil.Client;

/// <summary>Attendance, supply boxes and daily missions.</summary>
[Later]
public class Lobby_EventPageUI : UIBase
{
    public void RefreshUI()
    {
    }

    public void OnClick_PageSelect(int num)
    {
    }

    /// <summary>Orders one of the three packs of supply coins.</summary>
    public void Buy_SupplyBox_Coin(int num) => Purchase.Coins(eCashItemType.SupplyCoin, num switch { 0 => 252166, 1 => 252167, _ => 252168 });

    /// <summary>Asks for the daily missions.</summary>
    public void OnClick_Get_DailyMission_Info() =>
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ);
}
