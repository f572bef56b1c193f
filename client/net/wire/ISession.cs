namespace Ironveil.Client;

/// <summary>A connection to one server, over a stream or over datagrams.</summary>
public interface ISession
{
    /// <summary>The last measured latency in milliseconds.</summary>
    int latency { get; }

    /// <summary>Prepares the session; false when it can't be used.</summary>
    bool Initialize();

    /// <summary>Ends the session for good.</summary>
    void Destroy();

    bool Connect(string ip, ushort port);

    void Disconnect();

    bool IsConnected();

    /// <summary>Frames and sends a packet. Gives the bytes sent; 0 or -1 when nothing was.</summary>
    int SendPacket(Packet packet);

    /// <summary>The next received message, if there is one.</summary>
    bool RecvPacket(out Packet? packet);

    /// <summary>Sends, and takes the time until the answer as latency.</summary>
    int SendPing(Packet packet);
}
