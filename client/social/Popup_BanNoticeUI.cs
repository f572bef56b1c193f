namespace Ironveil.Client;

/// <summary>
/// Tells a banned player why they can't sign in. The login fills in the name and the reason. The only way out is to
/// quit the game.
/// </summary>
public sealed class Popup_BanNoticeUI : UIBase
{
    [Unused] public Text TitleText = null!;
    public Text NickNameText = null!;
    public Text ReasonText = null!;
    [Unused] public Text PeriodText = null!;

    public void GameEnd_Btn() => App.Quit();
}
