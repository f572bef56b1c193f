namespace Ironveil.Client;

/// <summary>A connection to one server, over a stream or over datagrams.</summary>
public interface ISession
{
    /// <summary>The last measured latency in milliseconds.</summary>
    int latency { get; }

    /// <summary>Prepares the session. Returns false if it can't be used.</summary>
    bool Initialize();

    /// <summary>Closes the session permanently.</summary>
    void Destroy();

    bool Connect(string ip, ushort port);

    void Disconnect();

    bool IsConnected();

    /// <summary>Sends a packet. Returns the number of bytes sent, or 0 or -1 if nothing was sent.</summary>
    int SendPacket(Packet packet);

    /// <summary>Takes the next received message, if there is one.</summary>
    bool RecvPacket(out Packet? packet);

    /// <summary>Sends a packet and measures the latency until its answer.</summary>
    int SendPing(Packet packet);
}
