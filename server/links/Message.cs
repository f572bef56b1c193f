/*
 * Wraps a message number so that names from separate enumerations can key one handler table:
 * Service registers handlers under converted names and finds them again by a packet's CommandID,
 * using the record's value equality.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The number of a message, from any of the protocol's enumerations.</summary>
public readonly record struct Message(ushort Number)
{
    /// <summary>
    /// The source enumeration isn't kept, so names with equal numbers become the same message, and
    /// registering both on one service throws in Dictionary.Add.
    /// </summary>
    public static implicit operator Message(GameServer_Client_IngameRenewal name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_PlatformLogin name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_ProtocolList name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_ProtocolList_Expansion name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_ProtocolList_InGameClan name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_ProtocolList_LobbyRenewel name) => new((ushort)name);

    public static implicit operator Message(GameServer_Client_ProtocolList_Social name) => new((ushort)name);

    public static implicit operator Message(LoginServer_GameServer_ProtocolList name) => new((ushort)name);

    /// <summary>
    /// Names of a further enumeration can't be passed as a Message until it has its own operator
    /// here.
    /// </summary>
    public static implicit operator Message(SessionServer_Client_ProtocolList name) => new((ushort)name);
}
