using System.Security.Cryptography;

namespace Ironveil.Engine;

/// <summary>Finds out whether there is room for a file.</summary>
public static class DiskSpace
{
    /// <summary>
    /// Whether a file of this size can be written in the folder. This writes one and deletes it again, because the user
    /// may have a quota.
    /// </summary>
    /// <param name="size">In bytes.</param>
    public static bool Has(string folder, int size)
    {
        // Other programs would notice it if the disk were full for a moment.
        if (FreeSpaceAt(folder) < size)
            return false;

        try
        {
            using var trial = File.Create(Path.Combine(folder, "space.trial"), 1, FileOptions.DeleteOnClose);
            // Some drives compress zeros to nothing.
            trial.Write(RandomNumberGenerator.GetBytes(size));
            // A network drive may only notice now that there is no space.
            trial.Flush(flushToDisk: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The trial may fail for another reason.
            return !FileErrors.IsDiskFull(e);
        }
    }

    static long FreeSpaceAt(string folder)
    {
        try
        {
            return new DriveInfo(folder).AvailableFreeSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // Windows doesn't tell the free space of a network drive without a letter.
            return long.MaxValue;
        }
    }
}
