namespace Ironveil.Server;

/// <summary>What the server keeps can't be read or written. The message is a line for whoever runs it.</summary>
public sealed class StoreException(string message, Exception? cause = null) : Exception(message, cause);
