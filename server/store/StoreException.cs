namespace Ironveil.Server;

/// <summary>
/// Why the server can't use its save. Its program ends with the number as exit code, by which the game tells the
/// player.
/// </summary>
public enum StoreFault
{
    Unknown = 1,
    Damaged = 2,
    DiskFull = 3,
    NotWritable = 4,

    /// <summary>Another server has it open.</summary>
    InUse = 5,

    /// <summary>It was deleted or replaced while the server ran.</summary>
    Gone = 6,
}

/// <summary>What the server keeps can't be read or written. The message is a line for the log.</summary>
public sealed class StoreException(string message, StoreFault fault,
    Exception? cause = null) : Exception(message, cause)
{
    public StoreFault Fault => fault;
}
