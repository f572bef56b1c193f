namespace Ironveil.Client;

/// <summary>Tells the player how many supply keys a match brought.</summary>
[Later]
public class Popup_SupplyKeyAcquisition : UIBase
{
    public void Init(int rewardKey)
    {
    }
}
