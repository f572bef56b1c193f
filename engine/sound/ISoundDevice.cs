namespace Ironveil.Engine;

/// <summary>Fills a buffer with left and right samples from -1 to 1, on the device's own thread.</summary>
delegate void SoundFiller(Span<float> buffer);

/// <summary>What makes sound heard. A machine without one plays everything all the same, unheard.</summary>
interface ISoundDevice : IDisposable
{
    /// <summary>Returns at once; a device that can't be opened stays silent.</summary>
    void Start(SoundFiller fill, int rate);

    /// <summary>There is nothing to hear with.</summary>
    bool HasFailed { get; }
}
