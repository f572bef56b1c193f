using System.Globalization;
using System.Net.Sockets;

namespace Ironveil.Server;

static class Program
{
    static async Task<int> Main()
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        try
        {
            using var server = new LocalServer(ServerOptions.FromSettings());
            Log.Info($"listening on {server.Options.Address}");
            await server.Ended;
            return 0;
        }
        catch (SocketException e)
        {
            Log.Error($"can't listen: {e.Message}");
            return 1;
        }
    }
}
