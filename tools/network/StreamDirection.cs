using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>What one side of a TCP connection sends to the other.</summary>
class StreamDirection(EmulatedNetwork network, Socket from, Socket to, bool isToServer)
{
    /// <summary>Parts on their way, oldest first. The last one is empty when the sender has closed.</summary>
    readonly Queue<(double Arrival, byte[] Bytes)> parts = [];
    readonly byte[] buffer = new byte[65536];
    double lastArrival;
    bool isEnded;

    public void Read()
    {
        while (!isEnded && from.Poll(0, SelectMode.SelectRead))
        {
            var size = 0;
            try
            {
                size = from.Receive(buffer);
            }
            catch (SocketException)
            {
                // The sender has broken off the connection.
            }

            if (size == 0)
                End(isClosed: true);
            else
                Add(buffer[..size]);
        }
    }

    /// <summary>Nothing more is passed on.</summary>
    /// <param name="isClosed">Whether the receiver is told.</param>
    protected void End(bool isClosed)
    {
        isEnded = true;
        if (isClosed)
            Enqueue([]);
    }

    protected virtual void Add(byte[] received) => Enqueue(received);

    protected void Enqueue(byte[] bytes)
    {
        // Nothing overtakes in a stream.
        lastArrival = Math.Max(lastArrival, network.ArrivalInStream(bytes.Length, isToServer));
        parts.Enqueue((lastArrival, bytes));
    }

    /// <summary>Returns false once the connection is closed.</summary>
    public bool Deliver()
    {
        try
        {
            while (parts.TryPeek(out var part) && network.HasArrived(part.Arrival))
            {
                if (part.Bytes.Length == 0)
                    return false;

                to.Send(part.Bytes);
                parts.Dequeue();
            }

            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
