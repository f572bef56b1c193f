namespace Ironveil.Client;

[Later]
public class Popup_EnchantWrapnoeInfo : UIBase;
