namespace Ironveil.Engine;

/// <summary>
/// Base of scene objects and components. A destroyed one compares equal to null, so references that outlive
/// their target can be tested with <c>== null</c>. The operators <c>?.</c> and <c>??</c> do not see that:
/// write <see cref="EngineObjectExtensions.OrNull{T}"/> before them.
/// </summary>
public abstract class EngineObject
{
    internal bool IsDestroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
            return true;

        if (a is null)
            return b!.IsDestroyed;

        return b is null && a.IsDestroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}

public static class EngineObjectExtensions
{
    /// <summary>The object itself, or a real null when it is destroyed.</summary>
    public static T? OrNull<T>(this T? obj) where T : EngineObject => obj == null ? null : obj;
}
