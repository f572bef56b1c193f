using System.Collections;
using System.Runtime.CompilerServices;

namespace Ironveil.Client;

/// <summary>Which handler takes which message. A message without one is dropped, the first of a kind with a line in the log.</summary>
public sealed class MessageHandlers : IEnumerable
{
    /// <summary>
    /// Messages that a frame handles at most. No server sends that many; one that did would otherwise hold the frame
    /// up for ever.
    /// </summary>
    const int MostInFrame = 20000;

    readonly Dictionary<ushort, Action<Packet>> handlers = [];
    readonly HashSet<ushort> missed = [];

    /// <summary>A handler is done with a message; tests look at what it has read.</summary>
    internal static event Action<Packet>? Handled;

    public void Add<T>(T message, Action<Packet> handler) where T : unmanaged, Enum =>
        handlers.Add(Unsafe.As<T, ushort>(ref message), handler);

    public void Add(MessageHandlers others)
    {
        foreach (var (message, handler) in others.handlers)
            handlers.Add(message, handler);
    }

    /// <summary>Handles all messages that wait in a channel, in the order of their arrival.</summary>
    public void Drain(NetContent? channel) => Drain(channel, Handle);

    public static void Drain(NetContent? channel, Action<Packet> handle)
    {
        for (var left = MostInFrame; left > 0 && channel is not null && channel.RecvPacket(out var packet); left--)
            handle(packet!);
    }

    public bool Takes(Packet packet) => handlers.ContainsKey(packet.CommandID);

    /// <summary>A message that fails ends alone: the ones behind it are still handled.</summary>
    public void Handle(Packet packet)
    {
        if (!handlers.TryGetValue(packet.CommandID, out var handler))
        {
            if (missed.Add(packet.CommandID))
                Log.Info($"no handler for the server's message {packet.CommandID}");

            return;
        }

        try
        {
            handler(packet);
            Handled?.Invoke(packet);
        }
        catch (Exception e)
        {
            Log.Error(e, $"message {packet.CommandID}");
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => handlers.GetEnumerator();
}
