namespace Ironveil.Client;

/// <summary>The connection to the server of one match.</summary>
public sealed class ArnUDPNetwork() : UDPSession<ArnTCPProtocol>(_RECV_BUFFER_SIZE, _SEND_BUFFER_SIZE)
{
    const int _RECV_BUFFER_SIZE = 8192;
    const int _SEND_BUFFER_SIZE = 8192;
}
