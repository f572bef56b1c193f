namespace Ironveil.Client;

/// <summary>
/// Marks what is only there because it belongs to the protocol's client. Nothing reads or calls it, but messages,
/// tables, templates and code may set it. Deleting it would change nothing in the game; docs/code.md says why it stays.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class UnusedAttribute : Attribute;
