using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>The local server as a separate process, with its own address and accounts.</summary>
sealed class ServerProcess : IDisposable
{
    public static readonly string Address = OwnAddress.First;

    readonly string folder = Directory.CreateTempSubdirectory("ironveil").FullName;
    readonly Process process;

    public ServerProcess()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.Server");
        var start = new ProcessStartInfo(program) { RedirectStandardOutput = true };
        start.Environment["KX_SessionServer"] = Address;
        start.Environment["KX_ServerData"] = folder;
        process = Process.Start(start)!;
        // The first line says that the server is listening.
        process.StandardOutput.ReadLine();
        // Keep reading. Once the pipe is full, the server would block when it writes its next line.
        _ = process.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
    }

    /// <summary>The memory used by the server, in megabytes.</summary>
    public double Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1e6;
        }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(folder, true);
    }
}
