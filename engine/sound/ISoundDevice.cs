namespace Ironveil.Engine;

/// <summary>Fills a buffer with left and right samples from -1 to 1. Called on the device's own thread.</summary>
delegate void SoundFiller(Span<float> buffer);

/// <summary>Plays the mixed sound. Without a device the game runs the same way, only silently.</summary>
interface ISoundDevice : IDisposable
{
    /// <summary>Returns at once. Without a device, it waits until there is one.</summary>
    void Start(SoundFiller fill, int rate);

    /// <summary>Whether there has been no device to play with so far. One may appear later.</summary>
    bool HasFailed { get; }
}
