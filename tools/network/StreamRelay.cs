using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>One TCP connection through an emulated network.</summary>
/// <param name="answers">What the server sends to the client.</param>
sealed class StreamRelay(EmulatedNetwork network, Socket client, Socket server, StreamDirection answers)
{
    readonly StreamDirection requests = new(network, client, server, isToServer: true);
    bool isDead;

    public bool IsClosed { get; private set; }

    public void Read()
    {
        if (isDead)
            return;

        requests.Read();
        answers.Read();
    }

    public void Deliver()
    {
        // Once one side has closed the connection, the other one can't use it any more.
        if (!isDead && (!requests.Deliver() || !answers.Deliver()))
            Close();
    }

    /// <summary>Nothing arrives any more, and nobody is told.</summary>
    public void Die()
    {
        isDead = true;
        if (!OperatingSystem.IsLinux())
            return;

        PacketFilter.DropAll(client);
        PacketFilter.DropAll(server);
    }

    public void Close()
    {
        IsClosed = true;
        client.Dispose();
        server.Dispose();
    }
}
