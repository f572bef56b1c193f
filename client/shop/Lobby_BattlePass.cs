/*
 * Declares a lobby screen that adds no members to UIBase.
 */
namespace Ironveil.Client;

[Later]
public class Lobby_BattlePass : UIBase;
