namespace Ironveil.Tools;

/// <summary>A message of a server after which its connections end.</summary>
/// <param name="Port">The port of the server.</param>
/// <param name="LastMessage">The last message that the client receives; null if it receives nothing at all.</param>
/// <param name="IsClosed">Whether the connection is closed then. Otherwise the server seems to go silent.</param>
public sealed record BreakPoint(int Port, ushort? LastMessage, bool IsClosed);
