namespace Ironveil.Client;

/// <summary>Lets the player arrange the touch buttons.</summary>
[Later]
public class ButtonSettingUI : UIBase
{
    /// <summary>The arrangement of the template, and the player's; null for one that does not exist.</summary>
    public Dictionary<eGameButtonType, ButtonSettingData>?[] buttonDataList { get; } = new Dictionary<eGameButtonType, ButtonSettingData>?[2];

    public void LoadButtonData()
    {
    }
}
