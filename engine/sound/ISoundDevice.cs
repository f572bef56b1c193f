namespace Ironveil.Engine;

/// <summary>Fills a buffer with left and right samples from -1 to 1. Called on the device's own thread.</summary>
delegate void SoundFiller(Span<float> buffer);

/// <summary>Plays the mixed sound. Without a device the game runs the same way, only silently.</summary>
interface ISoundDevice : IDisposable
{
    /// <summary>Returns at once. A device that can't be opened stays silent.</summary>
    void Start(SoundFiller fill, int rate);

    /// <summary>Whether there is no device to play with.</summary>
    bool HasFailed { get; }
}
