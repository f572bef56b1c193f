namespace Ironveil.Client;

/// <summary>Tells a barred player why he can't sign in. From here the way leads only out of the game.</summary>
public sealed class Popup_BanNoticeUI : UIBase
{
    public Text TitleText = null!;
    public Text NickNameText = null!;
    public Text ReasonText = null!;
    public Text PeriodText = null!;

    public void GameEnd_Btn() => App.Quit();
}
