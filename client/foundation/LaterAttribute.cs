namespace Ironveil.Client;

/// <summary>
/// Marks a class that others already call but that is not built yet. Its screen can be obtained hidden, but not
/// opened; a button that leads to it is disabled and a message for it is dropped.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class LaterAttribute : Attribute;
