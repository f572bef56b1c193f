namespace Ironveil.Client;

/// <summary>Tells the player how many socks of the winter event he has won.</summary>
public sealed class Popup_XmasSocksAcquisition : UIBase
{
    const int SocksText = 3306;

    public Text itemText = null!;

    public void Init(int socksNum) => itemText.Value = $"{GetLanguageText(SocksText)} X {Figures.Whole(socksNum)}";

    public void OnClick_OK() => OnClose();
}
