using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Ironveil.Server;

/// <summary>
/// Answers web requests for the manager file, which tells clients the latest build and whether the servers are open,
/// and for the pages in content/Server/Pages.
/// </summary>
/// <param name="text">The content of the manager file.</param>
public sealed class ManagerFileServer(string text) : IDisposable
{
    const string FileName = "/ManagerFile.txt";

    /// <summary>The maximum length of a request in bytes.</summary>
    const int MaxRequestLength = 8192;

    static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(5);

    Listener? listener;

    /// <summary>The number of requests answered so far.</summary>
    public int Answered { get; private set; }

    public void Start(IPAddress address, int port) => listener = new Listener(address, port, Answer);

    async Task Answer(Socket client)
    {
        using var _ = client;
        using var timeout = new CancellationTokenSource(RequestTimeout);
        try
        {
            var request = new byte[MaxRequestLength];
            var size = 0;
            while (size < MaxRequestLength && request.AsSpan(0, size).IndexOf("\r\n\r\n"u8) < 0)
            {
                var received = await client.ReceiveAsync(request.AsMemory(size), timeout.Token).ConfigureAwait(false);
                if (received < 1)
                    return;

                size += received;
            }

            var requestLine = Encoding.ASCII.GetString(request, 0, size).Split(' ', 3);
            var path = requestLine is ["GET", var target, _] ? target.Split('?')[0] : "";
            var page = FindPage(path);
            var isFound = page is not null || path.EndsWith(FileName, StringComparison.Ordinal);
            var body = page?.ReadBytes() ?? Encoding.UTF8.GetBytes(isFound ? text : "");
            var status = isFound ? "200 OK" : "404 Not Found";
            var textType = page is null ? "plain" : page.Extension[1..];
            var head = $"HTTP/1.1 {status}\r\nContent-Type: text/{textType}; charset=utf-8\r\n"
                + $"Content-Length: {body.Length}\r\nConnection: close\r\n\r\n";
            await client.SendAsync((byte[])[.. Encoding.ASCII.GetBytes(head), .. body], timeout.Token)
                .ConfigureAwait(false);
            client.Shutdown(SocketShutdown.Send);
            Answered++;
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or OperationCanceledException)
        {
            // The other side has disconnected or is too slow.
        }
    }

    /// <summary>Only searches the list of content files, so the path never reaches the file system.</summary>
    static AssetFile? FindPage(string path) =>
        Path.GetExtension(path) is ".html" or ".css"
            ? Assets.BuiltIn.Find("Server/Pages" + Path.ChangeExtension(path, null), Path.GetExtension(path))
            : null;

    public void Dispose() => listener?.Dispose();
}
