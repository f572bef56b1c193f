using System.Text;

namespace Ironveil.Client;

/// <summary>Downloads from the web. Only encrypted connections and this machine are allowed.</summary>
public static class Web
{
    /// <summary>The address of a page named by a setting. Without a host, it is next to the manager file.</summary>
    public static string Page(string setting) =>
        Uri.TryCreate(Settings.Get("ManagerFile"), UriKind.Absolute, out var beside)
            && Uri.TryCreate(beside, Settings.Get(setting), out var page)
            ? page.AbsoluteUri
            : Settings.Get(setting);

    /// <summary>Completes on another thread. Fails if the status is an error.</summary>
    public static Task<byte[]> Fetch(string address, TimeSpan timeout) => Task.Run(async () =>
    {
        var uri = new Uri(address);
        if (uri.Scheme != Uri.UriSchemeHttps && uri is not { Scheme: "http", IsLoopback: true })
            throw new HttpRequestException($"{address} is on another machine and must start with https");

        using var web = new HttpClient(new HttpClientHandler { UseProxy = !uri.IsLoopback }) { Timeout = timeout };
        return await web.GetByteArrayAsync(uri).ConfigureAwait(false);
    });

    public static string ToText(byte[] answer) => Encoding.UTF8.GetString(answer).TrimStart('\uFEFF');
}
