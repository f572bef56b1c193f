namespace Ironveil.Client;

/// <summary>Tells a barred player why he can't sign in.</summary>
[Later]
public class Popup_BanNoticeUI : UIBase
{
    public Text TitleText = null!;
    public Text NickNameText = null!;
    public Text ReasonText = null!;
    public Text PeriodText = null!;
}
