namespace Ironveil.Engine;

/// <summary>
/// Marks a private field that belongs to a template: copies of an object take its value over.
/// Public fields are stored without it; all other private state starts as the constructor leaves it.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredAttribute : Attribute;

/// <summary>Marks a public field that is run-time state and must not be copied.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotStoredAttribute : Attribute;

/// <summary>
/// Marks a plain class whose instances are part of the object that holds them: a copy gets its own instance,
/// with references to objects and components of the template turned into those of the copy.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class TemplateDataAttribute : Attribute;
