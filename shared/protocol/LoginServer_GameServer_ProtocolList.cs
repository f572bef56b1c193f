namespace Ironveil.Client;

/// <summary>Messages that the lobby server passes on from the login server.</summary>
public enum LoginServer_GameServer_ProtocolList : ushort
{
    KX_FORCEDDISCONNECTUSER_ACK = 77,
    KX_USERGAMESERVERIP_ACK = 95,
}
