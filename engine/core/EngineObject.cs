namespace Ironveil.Engine;

/// <summary>
/// Base class of scene objects and components. A destroyed one equals null, so test references with <c>== null</c>.
/// The operators <c>?.</c> and <c>??</c> don't notice it: call <see cref="EngineObjectExtensions.OrNull{T}"/> first.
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
    /// <summary>Returns the object itself, or a real null if it was destroyed.</summary>
    public static T? OrNull<T>(this T? obj) where T : EngineObject => obj == null ? null : obj;
}
