using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>The messages of a session server or lobby server to its client.</summary>
sealed class MessageStream : StreamDirection
{
    readonly ServerAddresses addresses;
    readonly BreakPoint? end;
    readonly QkxTCPProtocol frames = new();
    byte[] incomplete = [];

    /// <param name="addresses">Replaces the addresses in the messages.</param>
    /// <param name="end">Where this stream ends, if anywhere.</param>
    public MessageStream(
        EmulatedNetwork network, Socket server, Socket client, ServerAddresses addresses, BreakPoint? end)
        : base(network, server, client, isToServer: false)
    {
        this.addresses = addresses;
        this.end = end;
        if (end is { LastMessage: null })
            End(end.IsClosed);
    }

    protected override void Add(byte[] received)
    {
        byte[] bytes = [.. incomplete, .. received];
        var start = 0;
        while (frames.Decode(out var packet, bytes.AsSpan(start)) is > 0 and var size)
        {
            Enqueue(addresses.Replace(packet!) ?? bytes[start..(start + size)]);
            start += size;
            if (end?.LastMessage != packet!.CommandID)
                continue;

            End(end.IsClosed);
            return;
        }

        incomplete = bytes[start..];
    }
}
