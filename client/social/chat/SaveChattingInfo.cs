namespace Ironveil.Client;

/// <summary>A line in the chat history.</summary>
public readonly record struct SaveChattingInfo(string nick, string message);
