using System.Numerics;

namespace Ironveil.Server;

/// <summary>Where the rules of a match send a computer player.</summary>
/// <param name="IsUrgent">He does not stop for a fight.</param>
public readonly record struct Errand(Vector3 Place, bool IsUrgent);
