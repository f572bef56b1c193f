namespace Ironveil.Engine;

/// <summary>
/// A state of an animator's layer as of this frame. Time is 0 at its start and 1 at its end, and goes on growing in a
/// state that repeats. The default value is no state.
/// </summary>
public readonly record struct StateInfo(string? Name, float Time, float Length)
{
    public bool Is(string name) => Name == name;
}
