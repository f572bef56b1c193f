namespace Ironveil.Server;

/// <summary>
/// Why the server can't use its database. The value is the exit code of the server's program, so that the game can
/// tell the player the reason.
/// </summary>
public enum StoreFault
{
    Unknown = 1,
    Damaged = 2,
    DiskFull = 3,
    NotWritable = 4,

    /// <summary>Another server has it open.</summary>
    InUse = 5,

    /// <summary>The file was deleted or replaced while the server was running.</summary>
    FileMissing = 6,
}

/// <summary>The database can't be read or written. The message is meant for the log.</summary>
public sealed class StoreException(string message, StoreFault fault, Exception? cause = null)
    : Exception(message, cause)
{
    public StoreFault Fault => fault;
}
