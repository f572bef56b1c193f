namespace Ironveil.Client;

/// <summary>Sends a question to the game's support.</summary>
[Later]
public class Popup_Inquire : UIBase;
