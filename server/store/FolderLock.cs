using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Server;

/// <summary>
/// Keeps other servers away from a folder. The system releases the lock when the process ends, however it ends.
/// </summary>
sealed class FolderLock : IDisposable
{
    readonly FileStream file;

    /// <exception cref="StoreException">Another server has locked the folder.</exception>
    public FolderLock(string folder)
    {
        try
        {
            file = Lock(FileIn(folder));
            DriveCanLock = IsLocked(FileIn(folder));
            if (DriveCanLock)
                return;

            // At least no other server on this machine may use the folder.
            file.Dispose();
            file = Lock(LocalFileFor(folder));
        }
        catch (IOException e) when (FileErrors.IsLocked(e))
        {
            throw new StoreException($"another server uses {folder}", StoreFault.InUse, e);
        }
    }

    /// <summary>Some network drives can't lock files.</summary>
    public bool DriveCanLock { get; }

    public static string FileIn(string folder) => Path.Combine(folder, "server.lock");

    public void Dispose() => file.Dispose();

    /// <summary>On a network drive, Linux only locks files that are open for writing.</summary>
    static FileStream Lock(string name) =>
        new(name, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>Shows whether the first lock works, because .NET ignores it if a drive can't lock files.</summary>
    static bool IsLocked(string name)
    {
        try
        {
            Lock(name).Dispose();
            return false;
        }
        catch (IOException e) when (FileErrors.IsLocked(e))
        {
            return true;
        }
    }

    static string LocalFileFor(string folder)
    {
        var path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(path));
        return Path.Combine(Path.GetTempPath(), $"ironveil-{Convert.ToHexString(hash, 0, 8)}.lock");
    }
}
