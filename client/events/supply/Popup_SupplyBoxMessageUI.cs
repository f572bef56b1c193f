/*
 * Show opens the popup and passes a reason to Init, which picks one of four consecutive texts.
 */
namespace Ironveil.Client;

/// <summary>Tells the player what is missing to open the supply box.</summary>
public sealed class Popup_SupplyBoxMessageUI : UIBase
{
    /// <summary>
    /// These are offsets from FirstText: NoCoin gives text 1977.
    /// </summary>
    public const int TooFewKeys = 0, NoCoin = 1, TooLittleSp = 2, Empty = 3;

    const int FirstText = 1976;

    public Text messageText = null!;

    public static void Show(int num)
    {
        UIManager.instance.Open<Popup_SupplyBoxMessageUI>();
        UIManager.instance.GetOpen<Popup_SupplyBoxMessageUI>()?.Init(num);
    }

    public void Init(int num)
    {
        // Any other number leaves the text unchanged.
        if (num is >= TooFewKeys and <= Empty)
            messageText.Value = GetLanguageText(FirstText + num);
    }

    public void OnClick_OK() => OnClose();
}
