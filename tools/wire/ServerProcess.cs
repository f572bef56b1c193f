using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>The local server as a program of its own, at an address and with accounts that nobody else uses.</summary>
sealed class ServerProcess : IDisposable
{
    public static readonly string Address = OwnAddress.First;

    readonly string folder = Directory.CreateTempSubdirectory("ironveil").FullName;
    readonly Process process;

    public ServerProcess()
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Ironveil.Server")) { RedirectStandardOutput = true };
        start.Environment["KX_SessionServer"] = Address;
        start.Environment["KX_ServerData"] = folder;
        process = Process.Start(start)!;
        // It says that it listens.
        process.StandardOutput.ReadLine();
        // Once the pipe is full, the server would wait at its next line for ever.
        _ = process.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
    }

    /// <summary>Memory that the server holds, in megabytes.</summary>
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
