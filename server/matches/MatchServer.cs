using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Sends and receives the datagrams of all matches on one game server. A player's address is registered on entering.
/// From then on the address decides who the sender is, whatever a message claims.
/// </summary>
public sealed class MatchServer(LobbyServer lobby) : IDisposable
{
    const int MaxDatagramLength = 1400;

    /// <summary>
    /// After this many seconds without a message from a player, a request to enter can come from another address.
    /// Others know the data in such a request, and could otherwise throw the player out.
    /// </summary>
    const double TakeoverSilence = 5;

    readonly Dictionary<SocketAddress, Fighter> senders = [];
    readonly ArnTCPProtocol frames = new();
    readonly byte[] outgoing = new byte[MaxDatagramLength];
    /// <summary>The player whose datagrams are being recorded, and those sent so far.</summary>
    (Fighter Receiver, List<byte[]> Datagrams)? recording;

    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

    public LocalServer Server => lobby.Server;

    public Loop Loop => lobby.Server.Loop;

    public IPAddress Address => lobby.Address;

    public ushort Port { get; private set; }

    public void Start()
    {
        socket.Bind(new IPEndPoint(Address, 0));
        Port = (ushort)((IPEndPoint)socket.LocalEndPoint!).Port;
        _ = Receive();
    }

    async Task Receive()
    {
        var buffer = new byte[2048];
        var sender = new SocketAddress(AddressFamily.InterNetwork);
        while (true)
        {
            try
            {
                var size = await socket.ReceiveFromAsync(buffer, SocketFlags.None, sender).ConfigureAwait(false);
                // The next datagram is only read once this one is handled, so nobody can pile up work here.
                if (frames.Decode(out var packet, buffer.AsSpan(0, size)) > 0)
                    await Loop.Do(() => Handle(packet!, sender)).ConfigureAwait(false);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException)
            {
                // Some systems report here that a player's address no longer answers.
                await Task.Delay(5).ConfigureAwait(false);
            }
        }
    }

    void Handle(Packet packet, SocketAddress sender)
    {
        if ((IngameProtocol)packet.CommandID == NG_ENTER_REQ)
        {
            Enter(packet, sender);
            return;
        }

        if (!senders.TryGetValue(sender, out var fighter))
            return;

        fighter.SilentChecks = 0;
        fighter.LastMessage = Loop.Time;
        fighter.Match.Handle(fighter, packet);
    }

    /// <summary>
    /// uint16 player, int32 channel and room, int32 reconnect flag, int64 account, uint8 team, text clan, uint8
    /// slot, text name. The client repeats this until it gets the answer, sometimes from a new address each time.
    /// </summary>
    void Enter(Packet packet, SocketAddress sender)
    {
        packet.Read(out ushort id);
        packet.Read(out int location);
        packet.Read(out int _);
        packet.Read(out long account);
        if (lobby.FindPlayer(id) is not { Seat: { Fighter: { } fighter, Room: var room } } player
            || player.Account.Number != account
            || room.Channel.Number * ChannelRules.RoomNumbers + room.Id != location)
            return;

        if (!sender.Equals(fighter.Address))
        {
            if (fighter.Address is not null && Loop.Time < fighter.LastMessage + TakeoverSilence)
                return;

            if (senders.TryGetValue(sender, out var oldFighter))
                ClearAddress(oldFighter);

            ClearAddress(fighter);
            fighter.Address = Copy(sender);
            senders[fighter.Address] = fighter;
        }

        Send([fighter], NG_ENTER_ACK, p => p.Write(id));
    }

    /// <summary>Copies an address, because the socket reuses its object for the next datagram.</summary>
    static SocketAddress Copy(SocketAddress address)
    {
        var copy = new SocketAddress(address.Family, address.Size);
        address.Buffer.Span[..address.Size].CopyTo(copy.Buffer.Span);
        return copy;
    }

    public void ClearAddress(Fighter fighter)
    {
        if (fighter.Address is { } address)
            senders.Remove(address);

        fighter.Address = null;
    }

    /// <summary>Sends a message to all of them who have an address.</summary>
    public void Send(IEnumerable<Fighter> fighters, IngameProtocol message, Action<Packet> write)
    {
        var packet = new Packet();
        packet.SetBufferForSending(0);
        write(packet);
        Send(fighters, message, packet.StreamBuffer);
        packet.Release();
    }

    /// <summary>int16 total length, uint16 message, int32 zero, fields.</summary>
    public void Send(IEnumerable<Fighter> fighters, IngameProtocol message, ReadOnlySpan<byte> fields)
    {
        var size = fields.Length + ArnTCPProtocol.PACKET_HEADERSIZE;
        if (size > MaxDatagramLength)
        {
            Log.Warning($"{message} was not sent: its {size} bytes don't fit into a datagram");
            return;
        }

        BinaryPrimitives.WriteInt16LittleEndian(outgoing, (short)size);
        BinaryPrimitives.WriteUInt16LittleEndian(outgoing.AsSpan(2), (ushort)message);
        BinaryPrimitives.WriteInt32LittleEndian(outgoing.AsSpan(4), 0);
        fields.CopyTo(outgoing.AsSpan(8));
        foreach (var fighter in fighters)
        {
            if (recording is { } record && record.Receiver == fighter)
                record.Datagrams.Add(outgoing[..size]);

            Send(fighter, outgoing.AsSpan(0, size));
        }
    }

    void Send(Fighter fighter, ReadOnlySpan<byte> datagram)
    {
        if (fighter.Address is not { } address)
            return;

        try
        {
            socket.SendTo(datagram, SocketFlags.None, address);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Datagrams may get lost. Players who are gone are noticed by their other connection, and some leave while
            // the server is stopping.
        }
    }

    /// <summary>Returns the datagrams that a player is sent during an action.</summary>
    public IReadOnlyList<byte[]> Record(Fighter receiver, Action action)
    {
        var datagrams = new List<byte[]>();
        recording = (receiver, datagrams);
        try
        {
            action();
        }
        finally
        {
            recording = null;
        }

        return datagrams;
    }

    /// <summary>Sends recorded datagrams once more.</summary>
    public void SendAgain(Fighter receiver, IReadOnlyList<byte[]> datagrams)
    {
        foreach (var datagram in datagrams)
            Send(receiver, datagram);
    }

    public void Dispose() => socket.Dispose();
}
