namespace Ironveil.Engine;

/// <summary>
/// Marks a private field that is copied with its object. Public fields are always copied; all other private fields
/// keep the value that the constructor gives them.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredAttribute : Attribute;

/// <summary>Marks a public field that holds run-time state and must not be copied.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotStoredAttribute : Attribute;

/// <summary>
/// Marks a plain class whose instances belong to the object that holds them. A copied object gets its own instance,
/// whose references point to the copied objects.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class TemplateDataAttribute : Attribute;
