using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Ironveil.Server;

/// <summary>Answers every web request for the manager file, and nothing else.</summary>
public sealed class ManagerFileServer(string text) : IDisposable
{
    const string FileName = "/ManagerFile.txt";

    /// <summary>Longest request in bytes, and how long it may take.</summary>
    const int MostRequest = 8192;

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    Listener? listener;

    /// <summary>Requests answered so far.</summary>
    public int Answered { get; private set; }

    public void Start(IPAddress address, int port) => listener = new Listener(address, port, Answer);

    async Task Answer(Socket client)
    {
        using var _ = client;
        using var limit = new CancellationTokenSource(Patience);
        try
        {
            var request = new byte[MostRequest];
            var size = 0;
            while (size < MostRequest && request.AsSpan(0, size).IndexOf("\r\n\r\n"u8) < 0)
            {
                var got = await client.ReceiveAsync(request.AsMemory(size), limit.Token).ConfigureAwait(false);
                if (got < 1)
                    return;

                size += got;
            }

            var line = Encoding.ASCII.GetString(request, 0, size).Split(' ', 3);
            var isFound = line.Length == 3 && line[0] == "GET" && line[1].Split('?')[0].EndsWith(FileName, StringComparison.Ordinal);
            var body = Encoding.UTF8.GetBytes(isFound ? text : "");
            var head = $"HTTP/1.1 {(isFound ? "200 OK" : "404 Not Found")}\r\nContent-Type: text/plain; charset=utf-8\r\n"
                + $"Content-Length: {body.Length}\r\nConnection: close\r\n\r\n";
            await client.SendAsync((byte[])[.. Encoding.ASCII.GetBytes(head), .. body], limit.Token).ConfigureAwait(false);
            client.Shutdown(SocketShutdown.Send);
            Answered++;
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or OperationCanceledException)
        {
            // The other side is gone or too slow.
        }
    }

    public void Dispose() => listener?.Dispose();
}
