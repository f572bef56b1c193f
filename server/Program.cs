/*
 * Runs the local server as a process and turns its outcome into the exit code: 0 after a normal
 * end, 1 for an unusable address or table, otherwise the number of the store's fault. Main waits
 * on server.Ended, and a signal merely asks the server to end, so the using declarations still
 * dispose it.
 */
using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Ironveil.Server;

static class Program
{
    static async Task<int> Main()
    {
        // Set before anything is read, for this thread and for those started later, so that
        // numbers have one format whatever the system's language.
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        try
        {
            var options = ServerOptions.FromSettings();
            _ = new LogFile(Path.Combine(options.Folder, "logs"), "server");
            using var server = new LocalServer(options);
            using var stop = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
            using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
            CompileAhead.Start();
            Log.Info($"listening on {server.Options.Address}");
            await server.Ended;
            // A save that fails while the server runs isn't thrown here; the loop keeps its fault.
            return (int)(server.Loop.Fault ?? 0);

            void Stop(PosixSignalContext signal)
            {
                // Otherwise the signal's default handling would end the process before Main could
                // dispose the server.
                signal.Cancel = true;
                server.End();
            }
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Log.Error($"can't listen: {e.Message}");
            return 1;
        }
        catch (StoreException e) when (e.Fault == StoreFault.InUse)
        {
            // Two games that start together start two servers. The other one will answer both games.
            Log.Warning(e.Message);
            return (int)e.Fault;
        }
        catch (StoreException e)
        {
            Log.Error(e.Message);
            return (int)e.Fault;
        }
        catch (TableException e)
        {
            Log.Error(e.Message);
            return 1;
        }
    }
}
