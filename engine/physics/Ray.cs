using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A start point and a direction.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction);
