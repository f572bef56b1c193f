namespace Ironveil.Engine;

/// <summary>A sound as numbers: one after the other for each channel in turn.</summary>
sealed record SoundSamples(short[] Values, int Channels, int Rate)
{
    public int Frames => Values.Length / Channels;
}
