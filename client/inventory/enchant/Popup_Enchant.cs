namespace Ironveil.Client;

[Later]
public class Popup_Enchant : UIBase
{
    public void turnOffEnchantEffect()
    {
    }

    public void turnOnEnchantEffect()
    {
    }
}
