namespace Ironveil.Engine;

/// <summary>Marks a public field that a template may leave empty.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OptionalAttribute : Attribute;
