namespace Ironveil.Tools;

/// <summary>
/// Measures how loud sounds are to human ears, as ITU-R BS.1770 defines it. A sound can't be louder than about 0 LUFS.
/// </summary>
static class Loudness
{
    /// <summary>The part of a second that is measured.</summary>
    const int WindowsPerSecond = 10;

    /// <summary>The loudness of silence.</summary>
    const double Silence = -120;

    /// <summary>A filter of second order: its coefficients and its last two values.</summary>
    struct Filter
    {
        public double B0, B1, B2, A1, A2;
        double first, second;

        public double Feed(double value)
        {
            var result = B0 * value + first;
            first = B1 * value - A1 * result + second;
            second = B2 * value - A2 * result;
            return result;
        }
    }

    /// <summary>The loudest tenth of a second in LUFS. One channel counts as heard in both ears.</summary>
    public static double Of(SoundSamples samples)
    {
        var both = new float[samples.Frames * 2];
        for (var i = 0; i < both.Length; i++)
            both[i] = samples.Values[samples.Channels == 2 ? i : i / 2] / (float)short.MaxValue;

        return Of(both, samples.Rate);
    }

    /// <summary>The loudest tenth of a second in LUFS.</summary>
    /// <param name="samples">The samples of the left and right channels alternate.</param>
    /// <param name="rate">Samples per second.</param>
    public static double Of(ReadOnlySpan<float> samples, int rate)
    {
        const int channels = 2;
        var window = rate / WindowsPerSecond;
        var energies = new double[samples.Length / channels];
        for (var channel = 0; channel < channels; channel++)
        {
            var head = HeadFilter(rate);
            var bass = BassFilter(rate);
            for (var i = 0; i < energies.Length; i++)
            {
                var value = bass.Feed(head.Feed(samples[i * channels + channel]));
                energies[i] += value * value;
            }
        }

        double sum = 0;
        double loudest = 0;
        for (var i = 0; i < energies.Length; i++)
        {
            sum += energies[i];
            if (i >= window)
                sum -= energies[i - window];

            loudest = Math.Max(loudest, sum);
        }

        // The standard's offset, with which a tone of 1 kHz has its level in decibels.
        const double offset = -0.691;
        return Math.Max(Silence, offset + 10 * Math.Log10(loudest / window));
    }

    /// <summary>High frequencies sound louder, because the head reflects them.</summary>
    static Filter HeadFilter(int rate)
    {
        const double frequency = 1681.974, gain = 3.99984, quality = 0.707175;
        var k = Math.Tan(Math.PI * frequency / rate);
        var high = Math.Pow(10, gain / 20);
        var band = Math.Pow(high, 0.499667);
        var scale = 1 + k / quality + k * k;
        return new Filter
        {
            B0 = (high + band * k / quality + k * k) / scale,
            B1 = 2 * (k * k - high) / scale,
            B2 = (high - band * k / quality + k * k) / scale,
            A1 = 2 * (k * k - 1) / scale,
            A2 = (1 - k / quality + k * k) / scale,
        };
    }

    /// <summary>Ears hardly hear the lowest frequencies.</summary>
    static Filter BassFilter(int rate)
    {
        const double frequency = 38.13547, quality = 0.500327;
        var k = Math.Tan(Math.PI * frequency / rate);
        var scale = 1 + k / quality + k * k;
        return new Filter
        {
            B0 = 1,
            B1 = -2,
            B2 = 1,
            A1 = 2 * (k * k - 1) / scale,
            A2 = (1 - k / quality + k * k) / scale,
        };
    }
}
