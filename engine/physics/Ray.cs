using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A half line: where it starts and where it goes.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction);
