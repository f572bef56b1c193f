namespace Ironveil.Client;

/// <summary>The discounts.</summary>
[Later]
public class Popup_Event : UIBase;
