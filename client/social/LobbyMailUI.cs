/*
 * Adds nothing to UIBase, so the screen has only inherited behaviour.
 */
namespace Ironveil.Client;

[Later]
public class LobbyMailUI : UIBase;
