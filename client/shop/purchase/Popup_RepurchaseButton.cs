namespace Ironveil.Client;

[Later]
public sealed class Popup_RepurchaseButton : UIBase
{
    public void GetInfo(List<string> code)
    {
    }
}
