using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>
/// A game server that sends nothing by itself and records the client's requests. The client is connected from the
/// start.
/// </summary>
public sealed class ListeningServer : IDisposable
{
    /// <summary>The port of game servers.</summary>
    const int Port = Ports.Lobby;

    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Socket server;
    readonly List<byte> unread = [];

    public ListeningServer(string address)
    {
        listener.Bind(new IPEndPoint(IPAddress.Parse(address), Port));
        listener.Listen();
        GameNet.Instance.Initialize();
        GameNet.TCP!.CreateSession();
        GameNet.TCP.Connect(address, Port, NetContent.eServerType.GameServer);
        server = listener.Accept();
        server.ReceiveTimeout = 5000;
    }

    /// <summary>All requests of the client since the last call, as name and payload.</summary>
    public List<string> Requests()
    {
        // Nothing is still on its way: on loopback, bytes arrive as soon as the client has sent them.
        var buffer = new byte[65536];
        while (server.Poll(1000, SelectMode.SelectRead) && server.Receive(buffer) is > 0 and var count)
            unread.AddRange(buffer.AsSpan(0, count));

        var found = new List<string>();
        while (unread.Count > 0)
        {
            var length = BitConverter.ToInt32(Take(4));
            found.Add(Describe(MessageNames.Of(BitConverter.ToUInt16(Take(2))), Take(length)));
        }

        return found;
    }

    byte[] Take(int size)
    {
        var bytes = unread.GetRange(0, size).ToArray();
        unread.RemoveRange(0, size);
        return bytes;
    }

    public static string Describe(Enum message, byte[] fields) => $"{message} {Convert.ToHexString(fields)}".TrimEnd();

    /// <summary>Creates a message as the client receives it; see <see cref="Payload"/> for the fields.</summary>
    public static Packet Message(Enum message, params object[] fields)
    {
        var packet = new Packet { CommandID = message.Number() };
        packet.SetBufferForParsing(Payload.Of(fields));
        return packet;
    }

    public void SendEmpty(Enum message) =>
        server.Send(Ironveil.Server.Link.Pack(new Ironveil.Server.Message(message.Number())));

    /// <summary>Closes the connection normally, or resets it.</summary>
    public void HangUp(bool isReset)
    {
        if (isReset)
            server.Close(0);
        else
            server.Shutdown(SocketShutdown.Both);
    }

    public void Dispose()
    {
        server.Dispose();
        listener.Dispose();
    }
}
