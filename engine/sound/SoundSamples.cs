namespace Ironveil.Engine;

/// <summary>The samples of a sound, interleaved by channel.</summary>
sealed record SoundSamples(short[] Values, int Channels, int Rate)
{
    /// <summary>The number of values for which <see cref="PeakAfter"/> has one answer.</summary>
    const int BlockLength = 1024;

    /// <summary>For each block, the largest value in it and in all later ones.</summary>
    readonly short[] remainingPeaks = FindRemainingPeaks(Values);

    public int Frames => Values.Length / Channels;

    /// <summary>The peak volume of what remains after a position in frames, from 0 to 1.</summary>
    public float PeakAfter(double position)
    {
        var block = (int)(position * Channels) / BlockLength;
        return block < remainingPeaks.Length ? remainingPeaks[block] / (float)short.MaxValue : 0;
    }

    static short[] FindRemainingPeaks(short[] values)
    {
        var peaks = new short[(values.Length + BlockLength - 1) / BlockLength];
        short peak = 0;
        for (var i = values.Length - 1; i >= 0; i--)
        {
            // The lowest value has no positive counterpart.
            peak = Math.Max(peak, Math.Abs(Math.Max(values[i], (short)-short.MaxValue)));
            peaks[i / BlockLength] = peak;
        }

        return peaks;
    }
}
