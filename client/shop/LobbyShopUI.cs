namespace Ironveil.Client;

[Later]
public class LobbyShopUI : UIBase
{
    [NotStored] public eShopType curShopType;
    [Optional] public CashShopUI? CashShop;
    [Optional] public CapsuleShopUI? CapsuleShop;
}
