/*
 * Takes the lobby server, but registers no handlers and keeps no state.
 */
namespace Ironveil.Server;

/// <summary>Clans.</summary>
public sealed class ClanArea
{
    public ClanArea(LobbyServer lobby)
    {
    }
}
