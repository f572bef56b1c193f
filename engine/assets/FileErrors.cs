namespace Ironveil.Engine;

/// <summary>Recognises why a file operation has failed. Each system has its own error numbers.</summary>
public static class FileErrors
{
    /// <summary>Whether there is no space left, or the user has reached a quota.</summary>
    public static bool IsDiskFull(Exception e)
    {
        const int noSpace = 28, noSpaceOnWindows = 112, quota = 122, quotaOnMac = 69;
        return NumberOf(e) is noSpace or noSpaceOnWindows or quota or quotaOnMac;
    }

    /// <summary>Whether another process has locked the file.</summary>
    public static bool IsLocked(Exception e)
    {
        const int locked = 11, lockedOnMac = 35, lockedOnWindows = 32;
        return NumberOf(e) is locked or lockedOnMac or lockedOnWindows;
    }

    static int NumberOf(Exception e) => e.HResult & 0xFFFF;
}
