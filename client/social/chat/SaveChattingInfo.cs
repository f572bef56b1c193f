namespace Ironveil.Client;

/// <summary>A line of a chat: who said what.</summary>
public readonly record struct SaveChattingInfo(string nick, string message);
