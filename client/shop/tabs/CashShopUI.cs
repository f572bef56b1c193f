namespace Ironveil.Client;

/// <summary>The shop's tab of money.</summary>
[Later]
public class CashShopUI : UIBase
{
    public void RefreshItems()
    {
    }
}
