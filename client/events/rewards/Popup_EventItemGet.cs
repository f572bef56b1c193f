namespace Ironveil.Client;

/// <summary>Shows how many event coins the player has won.</summary>
public sealed class Popup_EventItemGet : UIBase
{
    public Text itemText = null!;

    /// <summary>The text with the name of the coins.</summary>
    public int TextLanguageNum = 3352;

    public void Init(int eventItemNum) =>
        itemText.Value = $"{GetLanguageText(TextLanguageNum)} X {Numbers.Whole(eventItemNum)}";

    public void OnClick_OK() => OnClose();
}
