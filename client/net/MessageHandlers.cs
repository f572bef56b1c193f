using System.Collections;
using System.Runtime.CompilerServices;

namespace Ironveil.Client;

/// <summary>
/// Maps messages to their handlers. A message without a handler is dropped; the first one of each kind is logged.
/// </summary>
public sealed class MessageHandlers : IEnumerable
{
    /// <summary>
    /// The maximum number of messages per frame. It keeps a misbehaving server from blocking the game.
    /// </summary>
    const int MaxPerFrame = 20000;

    readonly Dictionary<ushort, Action<Packet>> handlers = [];
    readonly HashSet<ushort> missed = [];

    /// <summary>Raised after a message was handled. Tests check whether it was read completely.</summary>
    internal static event Action<Packet>? Handled;

    public void Add<T>(T message, Action<Packet> handler) where T : unmanaged, Enum =>
        handlers.Add(Unsafe.As<T, ushort>(ref message), handler);

    public void Add(MessageHandlers others)
    {
        foreach (var (message, handler) in others.handlers)
            handlers.Add(message, handler);
    }

    /// <summary>Handles all waiting messages of a channel in the order in which they arrived.</summary>
    public void Drain(NetContent? channel) => Drain(channel, Handle);

    public static void Drain(NetContent? channel, Action<Packet> handle)
    {
        if (channel is null)
            return;

        for (var count = 0; count < MaxPerFrame && channel.RecvPacket(out var packet); count++)
            handle(packet!);
    }

    public bool Takes(Packet packet) => handlers.ContainsKey(packet.CommandID);

    /// <summary>If a handler throws, the error is logged and the next message is handled.</summary>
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
