/*
 * Numbers the kinds of game server, with 1 unassigned, so Clan needs its explicit 2.
 */
namespace Ironveil.Client;

public enum eGameServerType
{
    Normal = 0,
    Clan = 2,
    Unknown = 255,
}
