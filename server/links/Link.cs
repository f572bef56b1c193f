using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>One connection. It extracts messages from the received data, and sends without blocking the loop.</summary>
public sealed class Link : IDisposable
{
    /// <summary>The maximum length of a request in bytes.</summary>
    const int MaxPayloadLength = 64 << 10;

    /// <summary>With this many unsent bytes, a client that doesn't read is disconnected.</summary>
    const int MaxUnsent = 4 << 20;

    /// <summary>How long the last messages may take to be sent.</summary>
    static readonly TimeSpan FlushTimeout = TimeSpan.FromSeconds(2);

    static readonly QkxTCPProtocol Frames = new() { MaxPayload = MaxPayloadLength };

    readonly Socket socket;
    readonly Loop loop;
    readonly ByteQueue received = new(2048);
    readonly byte[] buffer = new byte[2048];
    readonly Lock sendLock = new();
    readonly CancellationTokenSource closing = new();
    readonly TaskCompletionSource flushed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    MemoryStream unsent = new();
    MemoryStream sending = new();
    bool isSending;
    bool isClosing;

    /// <summary>Set after invalid data was received. Nothing after it can be decoded.</summary>
    bool hasInvalidData;

    public Link(Socket socket, Loop loop)
    {
        this.socket = socket;
        this.loop = loop;
        socket.NoDelay = true;
        DeadConnection.Detect(socket);
    }

    /// <summary>
    /// Whether the server has closed the connection. Further messages are ignored, even if the client continues to
    /// read.
    /// </summary>
    public bool IsClosed => closing.IsCancellationRequested;

    /// <summary>Completes when the last messages of a closed connection were sent or their time is over.</summary>
    public Task Flushed => IsClosed ? Task.WhenAny(flushed.Task, Task.Delay(FlushTimeout)) : Task.CompletedTask;

    /// <summary>
    /// Returns the next messages. The list is empty when the connection was closed or has sent invalid data.
    /// </summary>
    public async Task<List<Packet>> Receive()
    {
        var packets = new List<Packet>();
        while (packets.Count == 0 && !hasInvalidData)
        {
            var size = await socket.ReceiveAsync(buffer.AsMemory(), closing.Token).ConfigureAwait(false);
            if (size < 1)
                break;

            received.Enqueue(buffer.AsSpan(0, size));
            ExtractPackets(packets);
        }

        return packets;
    }

    void ExtractPackets(List<Packet> packets)
    {
        while (true)
        {
            var size = Frames.Decode(out var packet, received.DequeueInfo());
            if (size > 0)
            {
                received.DequeueComplete(size);
                packets.Add(packet!);
            }
            else if (size == 0 && received.dataSize > received.DequeueInfo().Length)
            {
                // The message continues at the start of the ring buffer.
                received.SwitchBuffer();
            }
            else
            {
                hasInvalidData = size < 0;
                return;
            }
        }
    }

    /// <summary>Builds a frame. <paramref name="write"/> writes the fields of the message.</summary>
    public static byte[] Pack(Message message, Action<Packet>? write = null)
    {
        var packet = new Packet { CommandID = message.Number };
        packet.SetBufferForSending(0);
        write?.Invoke(packet);
        packet.CalculateWriteSize();
        var frame = new byte[packet.DataSize + QkxTCPProtocol.PACKET_HEADERSIZE];
        Frames.Encode(packet, frame);
        packet.Release();
        return frame;
    }

    public void Send(Message message, Action<Packet>? write = null) => Send(Pack(message, write));

    public void Send(byte[] frame) => loop.SendAfterTurn(this, frame);

    /// <summary>Closes the connection after everything that was sent before.</summary>
    public void Close() => loop.SendAfterTurn(this, null);

    /// <summary>Sends a frame; null closes the connection.</summary>
    internal void Deliver(byte[]? frame)
    {
        lock (sendLock)
        {
            if (isClosing)
                return;

            isClosing = frame is null;
            unsent.Write(frame.AsSpan());
            if (unsent.Length > MaxUnsent)
            {
                isClosing = true;
                socket.Dispose();
            }

            StartSending();
        }

        if (frame is null)
            closing.Cancel();
    }

    public void Dispose() => socket.Dispose();

    void StartSending()
    {
        if (isSending)
            return;

        isSending = true;
        _ = Flush();
    }

    async Task Flush()
    {
        try
        {
            while (TakeUnsent())
            {
                var remaining = sending.GetBuffer().AsMemory(0, (int)sending.Length);
                while (!remaining.IsEmpty)
                    remaining = remaining[await socket.SendAsync(remaining).ConfigureAwait(false)..];
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // This also ends a pending read on the connection.
            socket.Dispose();
        }
    }

    bool TakeUnsent()
    {
        lock (sendLock)
        {
            if (unsent.Length == 0)
            {
                isSending = false;
                if (isClosing)
                {
                    flushed.TrySetResult();
                    socket.Shutdown(SocketShutdown.Both);
                }

                return false;
            }

            (unsent, sending) = (sending, unsent);
            unsent.SetLength(0);
            return true;
        }
    }
}
