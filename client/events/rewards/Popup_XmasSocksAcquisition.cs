namespace Ironveil.Client;

/// <summary>Shows how many socks of the winter event the player has won.</summary>
public sealed class Popup_XmasSocksAcquisition : UIBase
{
    const int SocksText = 3306;

    public Text itemText = null!;

    public void Init(int socksNum) => itemText.Value = $"{GetLanguageText(SocksText)} X {Numbers.Whole(socksNum)}";

    public void OnClick_OK() => OnClose();
}
