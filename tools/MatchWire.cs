/*
 * Speaks the match protocol over a connected UDP socket, so that tools can send messages and wait
 * for answers. Outgoing and incoming messages go through the same ArnTCPProtocol, and Ask joins
 * Send and Receive. Receive and TakeAll read into one shared buffer, so only one of them may run
 * at a time.
 */
using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Tools;

/// <summary>A bare client of a match server: one message a datagram.</summary>
public sealed class MatchWire : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    readonly ArnTCPProtocol frames = new();
    readonly byte[] buffer = new byte[2048];

    public MatchWire(string address, int port) => socket.Connect(IPAddress.Parse(address), port);

    public void Send(ushort message, Action<Packet>? write = null)
    {
        var packet = new Packet { CommandID = message };
        packet.SetBufferForSending(0);
        write?.Invoke(packet);
        // Has to follow the write callback, because the length of the frame is taken from
        // DataSize.
        packet.CalculateWriteSize();
        var frame = new byte[packet.DataSize + ArnTCPProtocol.PACKET_HEADERSIZE];
        frames.Encode(packet, frame);
        packet.Release();
        socket.Send(frame);
    }

    public void SendBytes(ReadOnlySpan<byte> datagram) => socket.Send(datagram);

    /// <summary>The next message of that number; others before it are passed over.</summary>
    public async Task<Packet> Receive(ushort message)
    {
        // One limit for the whole search: other messages don't restart the 5 seconds, and after
        // them the read throws an OperationCanceledException.
        using var limit = new CancellationTokenSource(Patience);
        while (true)
        {
            var size = await socket.ReceiveAsync(buffer.AsMemory(), limit.Token);
            if (frames.Decode(out var packet, buffer.AsSpan(0, size)) > 0 && packet!.CommandID == message)
                return packet;
        }
    }

    public Task<Packet> Ask(ushort message, ushort answer, Action<Packet>? write = null)
    {
        Send(message, write);
        return Receive(answer);
    }

    /// <summary>Everything that has come and that nobody has read yet.</summary>
    public List<Packet> TakeAll()
    {
        var found = new List<Packet>();
        // Waits up to 20,000 microseconds, which is 20 ms, for each next datagram and stops when
        // none comes. One that can't be decoded also ends the loop, and is used up.
        while (socket.Poll(20_000, SelectMode.SelectRead) && frames.Decode(out var packet, buffer.AsSpan(0, socket.Receive(buffer))) > 0)
            found.Add(packet!);

        return found;
    }

    public void Dispose() => socket.Dispose();
}
