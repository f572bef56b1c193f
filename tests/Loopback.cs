using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>This machine's own network.</summary>
static class Loopback
{
    static readonly Socket Socket = Open();
    static readonly byte[] Letter = new byte[1];

    static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(socket.LocalEndPoint!);
        return socket;
    }

    /// <summary>Waits for a byte to go round the way that messages take, through the system and the threads that wait for them.</summary>
    public static void GoRound()
    {
        var arrival = Socket.ReceiveAsync(Letter);
        Socket.Send(Letter);
        arrival.GetAwaiter().GetResult();
    }
}
