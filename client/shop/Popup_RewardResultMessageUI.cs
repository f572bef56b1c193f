namespace Ironveil.Client;

/// <summary>Shows a reward that the player got.</summary>
[Later]
public class Popup_RewardResultMessageUI : UIBase
{
    public void Init_OpenRandomBox(string itemCode, int timeleft)
    {
    }
}
