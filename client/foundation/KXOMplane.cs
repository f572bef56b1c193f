using System.Numerics;

namespace Ironveil.Client;

/// <summary>A plane.</summary>
/// <param name="normal">Of length 1.</param>
/// <param name="Point">Any point on it.</param>
public sealed record KXOMplane(Vector3 normal, Vector3 Point);
