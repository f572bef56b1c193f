using System.Reflection;

namespace Ironveil.Client;

/// <summary>
/// Sends and dispatches messages with methods that are found by reflection. The game has
/// <see cref="NetContent"/> and <see cref="MessageHandlers"/> instead.
/// </summary>
[Unused]
public static class NetUtil
{
    const BindingFlags Exactly = BindingFlags.Public | BindingFlags.Instance | BindingFlags.ExactBinding;

    /// <summary>Returns false and sends nothing if there is no channel or an argument can't be written.</summary>
    public static bool OnSendPacket(ushort protocol, object?[] args)
    {
        if (GameNet.TCP is not { } link)
            return false;

        var packet = link.GetPacketForSend();
        foreach (var field in args)
        {
            if (field is null || typeof(Packet).GetMethod("Write", Exactly, [field.GetType()]) is not { } write)
                return false;

            write.Invoke(packet, [field]);
        }

        link.SendPacket(protocol);
        return true;
    }

    /// <summary>Calls the method "OnRecv_" + number of this class, if it exists.</summary>
    public static void ProcessRecvPacket(Packet? packet)
    {
        if (packet is not null)
            typeof(NetUtil).GetMethod($"OnRecv_{packet.CommandID}",
                BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)?.Invoke(null, [packet]);
    }

    public static void ProcessRecvPacket_Lobby(Packet? packet) => ProcessRecvPacket(packet);

    public static void ProcessRecvPacket_Ingame(Packet? packet) => ProcessRecvPacket(packet);
}
