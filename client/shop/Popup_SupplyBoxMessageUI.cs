namespace Ironveil.Client;

/// <summary>Says what the player lacks for the supply box.</summary>
[Later]
public class Popup_SupplyBoxMessageUI : UIBase
{
    public void Init(int num)
    {
    }
}
