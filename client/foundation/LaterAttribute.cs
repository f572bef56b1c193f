namespace Ironveil.Client;

/// <summary>
/// Marks a class that others already call but that is not built yet. Its screen can be obtained hidden, but not
/// opened; a button that leads to it is disabled and a message for it is dropped. On a method it does the same for
/// that method alone.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class LaterAttribute : Attribute;
