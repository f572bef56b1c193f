namespace Ironveil.Server;

/// <summary>Reading or writing the stored data has failed. The message is meant for whoever runs the server.</summary>
public sealed class StoreException(string message, Exception? cause = null) : Exception(message, cause);
