using System.Numerics;

namespace Ironveil.Server;

/// <summary>Where the rules of a match send a bot.</summary>
/// <param name="IsUrgent">The bot doesn't stop to fight.</param>
public readonly record struct BotTask(Vector3 Position, bool IsUrgent);
