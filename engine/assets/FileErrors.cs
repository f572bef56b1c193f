namespace Ironveil.Engine;

/// <summary>Recognises why a file operation has failed. Each system has its own error numbers.</summary>
public static class FileErrors
{
    // .NET adds this to the error numbers of Windows, but not to those of other systems.
    const int Windows = unchecked((int)0x80070000);

    /// <summary>Whether there is no space left, or the user has reached a quota.</summary>
    public static bool IsDiskFull(Exception e)
    {
        const int noSpace = 28, noSpaceOnWindows = Windows + 112, noSpaceForHandleOnWindows = Windows + 39;
        const int quotaOnLinux = 122, quotaOnMac = 69, quotaOnWindows = Windows + 1295;
        var quota = OperatingSystem.IsMacOS() ? quotaOnMac : quotaOnLinux;
        return e.HResult is noSpace or noSpaceOnWindows or noSpaceForHandleOnWindows or quotaOnWindows
            || e.HResult == quota;
    }

    /// <summary>Whether another process has locked the file.</summary>
    public static bool IsLocked(Exception e)
    {
        const int lockedOnLinux = 11, lockedOnMac = 35;
        const int sharedOnWindows = Windows + 32, lockedOnWindows = Windows + 33;
        var locked = OperatingSystem.IsMacOS() ? lockedOnMac : lockedOnLinux;
        return e.HResult is sharedOnWindows or lockedOnWindows || e.HResult == locked;
    }
}
