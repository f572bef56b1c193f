namespace Ironveil.Client;

/// <summary>Asks which kind of weapon to enchant.</summary>
[Later]
public class Popup_Enchant_Choice : UIBase;
