namespace Ironveil.Engine;

/// <summary>The setting for all sounds. They are heard from the position of the main camera.</summary>
public static class Listener
{
    /// <summary>The master volume, from 0 to 1.</summary>
    public static float Volume { get; set; } = 1;
}
