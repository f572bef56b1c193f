namespace Ironveil.Engine;

/// <summary>The position from which all sounds are heard.</summary>
public static class Listener
{
    /// <summary>The master volume, from 0 to 1.</summary>
    public static float Volume { get; set; } = 1;
}
