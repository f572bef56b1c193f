using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Tests;

/// <summary>A game server that says nothing by itself and remembers what it is asked. The client is connected to it at once.</summary>
public sealed class ListeningServer : IDisposable
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Socket server;
    readonly ByteQueue requests = new(4096);

    public ListeningServer(string address)
    {
        listener.Bind(IPEndPoint.Parse(address + ":27931"));
        listener.Listen();
        GameNet.Instance.Initialize();
        GameNet.TCP!.CreateSession();
        GameNet.TCP.Connect(address, 27931, NetContent.eServerType.GameServer);
        server = listener.Accept();
        server.ReceiveTimeout = 5000;
    }

    /// <summary>Everything that the client has asked since the last look: number and payload.</summary>
    public List<string> Requests()
    {
        // The client waits until the system has taken its bytes; on this machine they are here at once.
        var buffer = new byte[65536];
        while (server.Poll(1000, SelectMode.SelectRead) && server.Receive(buffer) is > 0 and var got)
            requests.Enqueue(buffer.AsSpan(0, got));

        var found = new List<string>();
        while (new QkxTCPProtocol().Decode(out var packet, requests.DequeueInfo()) is > 0 and var size)
        {
            requests.DequeueComplete(size);
            found.Add(Describe(packet!));
        }

        return found;
    }

    public static string Describe(Packet packet) => $"{packet.CommandID} {Convert.ToHexString(packet.BufferRead!.Data)}".TrimEnd();

    /// <summary>A message as it arrives. Fields stand in the order of the wire: each is as wide as its type, a text has a zero byte behind it.</summary>
    public static Packet Message(ushort message, params object[] fields)
    {
        var packet = new Packet { CommandID = message };
        packet.SetBufferForSending(0);
        Write(packet, fields);
        packet.SetBufferForParsing(packet.StreamBuffer);
        return packet;
    }

    public static void Write(Packet packet, params object[] fields)
    {
        foreach (var field in fields)
        {
            switch (field)
            {
                case bool value: packet.Write(value); break;
                case byte value: packet.Write(value); break;
                case ushort value: packet.Write(value); break;
                case short value: packet.Write(value); break;
                case int value: packet.Write(value); break;
                case uint value: packet.Write(value); break;
                case long value: packet.Write(value); break;
                case float value: packet.Write(value); break;
                case string value: packet.Write(value); break;
                case byte[] value: packet.Write(value, 0, value.Length); break;
                case object[] value: Write(packet, value); break;
                default: throw new ArgumentException(field.GetType().Name);
            }
        }
    }

    public void Dispose()
    {
        server.Dispose();
        listener.Dispose();
    }
}
