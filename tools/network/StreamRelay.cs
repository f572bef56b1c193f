using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Ironveil.Tools;

/// <summary>One TCP connection through an emulated network.</summary>
/// <param name="addresses">Replaces the addresses in the server's messages. Null if it sends no messages.</param>
sealed class StreamRelay(EmulatedNetwork network, Socket client, Socket server, ServerAddresses? addresses)
{
    readonly Direction requests = new(network, client, server, isToServer: true, addresses: null);
    readonly Direction answers = new(network, server, client, isToServer: false, addresses);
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

    /// <summary>What one side sends to the other.</summary>
    sealed class Direction(EmulatedNetwork network, Socket from, Socket to, bool isToServer, ServerAddresses? addresses)
    {
        /// <summary>Parts on their way, oldest first. The last one is empty when the sender has closed.</summary>
        readonly Queue<(double Arrival, byte[] Bytes)> parts = [];
        readonly QkxTCPProtocol frames = new();
        readonly byte[] buffer = new byte[65536];
        byte[] incomplete = [];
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

                isEnded = size == 0;
                if (isEnded || addresses is null)
                    Add(buffer[..size]);
                else
                    AddMessages(buffer[..size]);
            }
        }

        void AddMessages(byte[] received)
        {
            byte[] bytes = [.. incomplete, .. received];
            var start = 0;
            while (frames.Decode(out var packet, bytes.AsSpan(start)) is > 0 and var size)
            {
                Add(addresses!.Replace(packet!) ?? bytes[start..(start + size)]);
                start += size;
            }

            incomplete = bytes[start..];
        }

        void Add(byte[] bytes)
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

    /// <summary>Lets Linux drop everything that arrives for a socket, before it confirms the arrival.</summary>
    static class PacketFilter
    {
        const int SocketLevel = 1;
        const int AttachFilter = 26;

        /// <summary>A program with one instruction: keep 0 bytes of the packet.</summary>
        static readonly nint Program = Marshal.AllocHGlobal(sizeof(long));

        static PacketFilter() => Marshal.WriteInt64(Program, 6);

        public static void DropAll(Socket socket)
        {
            // The number of instructions, and a pointer to them.
            Span<long> filter = [1, Program];
            socket.SetRawSocketOption(SocketLevel, AttachFilter, MemoryMarshal.AsBytes(filter));
        }
    }
}
