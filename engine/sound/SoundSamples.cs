namespace Ironveil.Engine;

/// <summary>The samples of a sound, interleaved by channel.</summary>
sealed record SoundSamples(short[] Values, int Channels, int Rate)
{
    public int Frames => Values.Length / Channels;
}
