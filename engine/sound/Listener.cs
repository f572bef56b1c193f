namespace Ironveil.Engine;

/// <summary>The one pair of ears: what all sounds are heard with.</summary>
public static class Listener
{
    /// <summary>Loudness of everything, from 0 to 1.</summary>
    public static float Volume { get; set; } = 1;
}
