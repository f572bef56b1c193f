namespace Ironveil.Client;

/// <summary>The connection to the session server and, after it, to the lobby server.</summary>
public sealed class ArnTCPNetwork() : TCPSession<QkxTCPProtocol>(_RECV_BUFFER_SIZE, _SEND_BUFFER_SIZE)
{
    const int _RECV_BUFFER_SIZE = 9472;
    const int _SEND_BUFFER_SIZE = 9472;
}
