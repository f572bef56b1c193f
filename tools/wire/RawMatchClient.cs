using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>A simple client for a match server, with one message per datagram.</summary>
public sealed class RawMatchClient : IDisposable
{
    /// <summary>The number of bytes before the server's address in KX_USERREADY_NOTICE.</summary>
    public const int SettingsSize = 26;

    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(30);

    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    readonly ArnTCPProtocol frames = new();
    readonly byte[] buffer = new byte[2048];

    public RawMatchClient(string address, int port) => socket.Connect(IPAddress.Parse(address), port);

    /// <summary>Finds a match against bots by quick match and enters it. Also returns the player's id.</summary>
    public static async Task<(RawMatchClient Match, ushort Id)> Play(RawClient lobby)
    {
        const byte channel = 1;
        const int roomsPerChannel = 10000;
        var id = await FindOwnId(lobby, channel);
        await lobby.Send(KX_SEARCHINSERVER_REQ);
        (await lobby.Receive(KX_GAMEROOM_ID_NOTICE)).Read(out ushort room);
        var settings = await lobby.Receive(KX_USERREADY_NOTICE);
        settings.Skip(SettingsSize);
        settings.Read(out string address);
        settings.Read(out ushort port);
        await lobby.Receive(KX_DATALOADINGSTART);
        await lobby.Ask(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);

        var match = new RawMatchClient(address, port);
        await match.Ask(NG_ENTER_REQ, NG_ENTER_ACK, p =>
        {
            p.Write(id);
            p.Write(channel * roomsPerChannel + room);
            p.Write(0); // not a reconnection
            p.Write((long)lobby.Account);
        });
        await lobby.Ask(KX_ENDDATALOADING_REQ, KX_GAMESTART_NOTICE);
        return (match, id);
    }

    static async Task<ushort> FindOwnId(RawClient lobby, byte channel)
    {
        var list = await lobby.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, p =>
        {
            p.Write(channel);
            p.Write(true); // with the players in rooms
        });
        list.Read(out ushort _); // unused
        list.Read(out ushort count);
        for (; count > 0 && list.ReadChannelUser(hasRoom: true, out var user); count--)
        {
            if (user.nickname == lobby.Nick)
                return user.id;
        }

        throw new InvalidDataException("the player is not in the channel");
    }

    public void Send(Enum message, Action<Packet>? write = null)
    {
        var packet = new Packet { CommandID = message.Number() };
        packet.SetBufferForSending(0);
        write?.Invoke(packet);
        packet.CalculateWriteSize();
        var frame = new byte[packet.DataSize + ArnTCPProtocol.PACKET_HEADERSIZE];
        frames.Encode(packet, frame);
        packet.Release();
        socket.Send(frame);
    }

    public void SendBytes(ReadOnlySpan<byte> datagram) => socket.Send(datagram);

    /// <summary>Waits for the next message with this name and skips all others.</summary>
    public async Task<Packet> Receive(Enum message) => (await ReceiveUntil(message))[^1];

    /// <summary>Waits for the next message with this name. Returns it and all others before it.</summary>
    public async Task<List<Packet>> ReceiveUntil(Enum message)
    {
        var received = new List<Packet>();
        using var timeout = new CancellationTokenSource(Timeout);
        while (received.Count == 0 || received[^1].CommandID != message.Number())
        {
            var size = await socket.ReceiveAsync(buffer.AsMemory(), timeout.Token);
            if (frames.Decode(out var packet, buffer.AsSpan(0, size)) > 0)
                received.Add(packet!);
        }

        return received;
    }

    public Task<Packet> Ask(Enum message, Enum answer, Action<Packet>? write = null)
    {
        Send(message, write);
        return Receive(answer);
    }

    /// <summary>All messages that have arrived and were not read yet. Stops after 20 ms without another one.</summary>
    public List<Packet> TakeAll()
    {
        var found = new List<Packet>();
        while (socket.Poll(microSeconds: 20_000, SelectMode.SelectRead)
            && frames.Decode(out var packet, buffer.AsSpan(0, socket.Receive(buffer))) > 0)
            found.Add(packet!);

        return found;
    }

    public void Dispose() => socket.Dispose();
}
