/*
 * Numbers each answer one above its request, as in 50 and 51; only KX_CONNECT_ACK has no request
 * here.
 */
namespace Ironveil.Client;

/// <summary>Messages between client and session server.</summary>
public enum SessionServer_Client_ProtocolList : ushort
{
    KX_CONNECT_ACK = 49,
    KX_LOGIN_REQ = 50,
    KX_LOGIN_ACK = 51,
    KX_SERVERLIST_REQ = 52,
    KX_SERVERLIST_ACK = 53,
    KX_SERVERIP_REQ = 54,
    KX_SERVERIP_ACK = 55,
    KX_RELOGIN_REQ = 56,
    KX_RELOGIN_ACK = 57,
}
