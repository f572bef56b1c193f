/*
 * Signs in over TCP and exchanges numbered packets with the server. LogIn uses two connections in
 * turn: the session connection yields the account and the lobby's address, then the lobby
 * connection settles the name, enters a channel and goes to the caller, who disposes it. Send
 * frames a packet and SendBytes writes it out. Incoming bytes collect in one queue, from which
 * ReceiveNext cuts packets for Receive and ReceiveNumbers, so only one receive may run at a time
 * on a connection.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Ironveil.Client;

namespace Ironveil.Tools;

/// <summary>
/// A bare client: it speaks through packets and frames, and knows what to say from the description of the protocol
/// alone. That keeps an eye on both the game and the local server.
/// </summary>
public sealed class Wire : IDisposable
{
    const int SessionPort = 27930;
    const int LobbyPort = 27931;

    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
    readonly QkxTCPProtocol frames = new();
    /// <summary>
    /// TCP keeps no message borders, so bytes wait here until they make up a whole frame.
    /// </summary>
    readonly ByteQueue received = new(4096);
    readonly byte[] buffer = new byte[4096];

    /// <summary>The player's serial, once signed in.</summary>
    public int Account { get; private set; }

    public string Nick { get; private set; } = "";

    public static async Task<Wire> Connect(string address, int port)
    {
        var wire = new Wire();
        await wire.socket.ConnectAsync(IPAddress.Parse(address), port);
        return wire;
    }

    public async Task Send(ushort message, Action<Packet>? write = null)
    {
        var packet = new Packet { CommandID = message };
        packet.SetBufferForSending(0);
        write?.Invoke(packet);
        packet.CalculateWriteSize();
        // The frame needs 6 bytes beyond the data: 10 bytes of data make a frame of 16. DataSize
        // is read only after CalculateWriteSize has run.
        var frame = new byte[packet.DataSize + 6];
        frames.Encode(packet, frame);
        packet.Release();
        await SendBytes(frame);
    }

    /// <summary>
    /// A socket may take only part of the bytes. If it takes 60 of 100, the loop goes on with the
    /// other 40.
    /// </summary>
    public async Task SendBytes(ReadOnlyMemory<byte> bytes)
    {
        while (!bytes.IsEmpty)
            bytes = bytes[await socket.SendAsync(bytes)..];
    }

    /// <summary>The next message of that number; others before it are passed over.</summary>
    public async Task<Packet> Receive(ushort message)
    {
        while (true)
        {
            if (await ReceiveNext(message) is var packet && packet.CommandID == message)
                return packet;
        }
    }

    /// <summary>
    /// Takes one packet from the queue and reads the socket only when the queue holds no whole
    /// frame. The wanted number serves the error text alone and filters nothing.
    /// </summary>
    async Task<Packet> ReceiveNext(ushort wanted = 0)
    {
        while (true)
        {
            var size = frames.Decode(out var packet, received.DequeueInfo());
            if (size > 0)
            {
                // Removes just this frame. Bytes of later frames stay queued for the next call.
                received.DequeueComplete(size);
                return packet!;
            }

            // DequeueInfo can show less than the queue holds. Switch and decode again before
            // reading, or this would wait for the network with a whole frame already here.
            if (received.dataSize > received.DequeueInfo().Length)
            {
                received.SwitchBuffer();
                continue;
            }

            var got = await socket.ReceiveAsync(buffer.AsMemory());
            // Zero bytes mean that the other side has closed, so no further message can come.
            if (got < 1)
                throw new IOException($"closed before message {wanted}");

            received.Enqueue(buffer.AsSpan(0, got));
        }
    }

    /// <summary>Numbers of all messages up to the next one of that number, which is left out.</summary>
    public async Task<List<ushort>> ReceiveNumbers(ushort last)
    {
        // The last message is consumed too: 7, 9, 12 with 12 as the last gives 7 and 9.
        var numbers = new List<ushort>();
        while (await ReceiveNext() is var packet && packet.CommandID != last)
            numbers.Add(packet.CommandID);

        return numbers;
    }

    /// <summary>Takes everything in without a look, until the other side hangs up.</summary>
    public async Task PassOverAll()
    {
        try
        {
            // Reads past the queue, so what arrives here can't be received as packets afterwards.
            while (await socket.ReceiveAsync(buffer.AsMemory()) > 0)
            {
            }
        }
        catch (SocketException)
        {
            // Hung up with our bytes still unread.
        }
    }

    public async Task<Packet> Ask(ushort message, ushort answer, Action<Packet>? write = null)
    {
        await Send(message, write);
        return await Receive(answer);
    }

    /// <summary>Signs in, takes a name when there is none yet, and enters a channel.</summary>
    public static async Task<Wire> LogIn(string address, string id, string addressKey, ushort server = 0)
    {
        string gameServer;
        int account;
        using (var session = await Connect(address, SessionPort))
        {
            await session.Receive(49);
            var answer = await session.Ask(30000, 30001, p =>
            {
                p.Write(5);
                p.Write(id);
                p.Write(0);
                p.Write(id + "@mail.example");
                p.Write(0);
            });
            // Read only to move on to the account behind it.
            answer.Read(out int _);
            answer.Read(out account);
            await session.Ask(50, 51, p =>
            {
                // The type picks the overload of Write and so the field's width. Without the cast
                // this would be written as an int.
                p.Write((ushort)1244);
                p.Write(account);
                p.Write("test_510098");
                p.Write(1149685200L);
                p.Write("0010");
                p.Write(new string('x', 43));
            });
            await session.Ask(52, 53, p =>
            {
                p.Write((ushort)1);
                p.Write(false);
            });
            var hidden = await session.Ask(54, 55, p =>
            {
                p.Write((ushort)1);
                p.Write(server);
            });
            // The whole body of the answer is the hidden address.
            gameServer = Reveal(hidden.BufferRead!.Data.ToArray(), addressKey);
        }

        var lobby = await Connect(gameServer, LobbyPort);
        await lobby.Receive(99);
        await lobby.Ask(100, 101, p =>
        {
            p.Write((ushort)1);
            p.Write(account);
        });
        await lobby.Ask(102, 103, p =>
        {
            p.Write(0);
            p.Write(0);
            p.Write("guest_194263");
            p.Write("0010");
            p.Write("127.0.0.1");
        });
        var user = await lobby.Ask(115, 609, p =>
        {
            p.Write(id);
            p.Write(5);
        });
        // "$0" stands for no name yet. With any other name the loop below is skipped.
        var name = user.ReadText(16);
        await lobby.Receive(24003);
        // Somebody else may take a proposed name first.
        for (var isSaved = name != "$0"; !isSaved;)
        {
            (await lobby.Ask(30309, 30310)).Read(out name);
            // The content of this answer is not looked at. Only the flag in the next one ends the
            // loop; otherwise a new proposal is fetched.
            await lobby.Ask(116, 117, p => p.Write(name));
            (await lobby.Ask(118, 119, p => p.Write(name))).Read(out isSaved);
        }

        (lobby.Account, lobby.Nick) = (account, name);
        await lobby.Ask(1214, 1215);
        await lobby.Ask(20700, 20701);
        await lobby.Ask(104, 105, p => p.Write(true));
        await lobby.Ask(110, 111, p => p.Write((byte)1));
        return lobby;
    }

    /// <summary>
    /// The first character is taken as it stands, the rest from RC4 with the MD5 hash of the key.
    /// Zeros at the end must go, since Connect parses the result as an IP address.
    /// </summary>
    static string Reveal(byte[] hidden, string addressKey) =>
        (char)hidden[0] + Encoding.ASCII.GetString(RC4.Decrypt(MD5.HashData(Encoding.ASCII.GetBytes(addressKey)), hidden)).Trim('\0');

    public void Dispose() => socket.Dispose();
}
