/*
 * Declares a popup whose behaviour comes entirely from UIBase.
 */
namespace Ironveil.Client;

[Later]
public class Popup_ExchangeEvent : UIBase;
