using System.Numerics;

namespace Ironveil.Server;

/// <summary>Where the rules of a match send a bot.</summary>
/// <param name="IsUrgent">The bot doesn't stop to fight.</param>
/// <param name="IsGuard">The bot defends the position instead of acting there.</param>
public readonly record struct BotTask(Vector3 Position, bool IsUrgent, bool IsGuard = false);
