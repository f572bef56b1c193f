/*
 * Renders the sounds under "Sound", or just those named, and writes each as a WAV file into the
 * given folder. Run takes the rendered samples once and hands them to both Write and Loudness,
 * which expect the channels interleaved.
 */
namespace Ironveil.Tools;

/// <summary>
/// Writes sounds to WAV files, to listen to them without the game: tools sounds FOLDER [NAME ...]. Prints the length
/// and loudness of each.
/// </summary>
static class Sounds
{
    public static int Run(string[] args)
    {
        if (args.Length == 0)
        {
            Console.Error.WriteLine("sounds FOLDER [NAME ...]");
            return 2;
        }

        Directory.CreateDirectory(args[0]);
        foreach (var sound in Assets.LoadAll<Sound>("Sound"))
        {
            // Names match regardless of case; one that matches no sound is ignored and the result
            // is still 0.
            if (args.Length > 1 && !args.Skip(1).Contains(sound.Name, StringComparer.OrdinalIgnoreCase))
                continue;

            var watch = System.Diagnostics.Stopwatch.StartNew();
            sound.Render();
            var samples = sound.Samples!;
            Write(Path.Combine(args[0], sound.Name + ".wav"), samples);
            Console.WriteLine($"{sound.Name,-24} {sound.Length,7:F2} s {Loudness(samples),7:F1} dB "
                + $"{watch.Elapsed.TotalMilliseconds,7:F0} ms to make");
        }

        return 0;
    }

    /// <summary>The loudest tenth of a second, relative to the loudest possible tone.</summary>
    static double Loudness(SoundSamples samples)
    {
        // Counts values of all channels, so stereo at 44100 Hz gives 8820; a shorter sound is
        // measured whole.
        var window = Math.Min(samples.Values.Length, samples.Rate / 10 * samples.Channels);
        double sum = 0;
        // Starting at 1 instead of 0 keeps the logarithm finite for silence.
        double loudest = 1;
        for (var i = 0; i < samples.Values.Length; i++)
        {
            sum += (double)samples.Values[i] * samples.Values[i];
            if (i >= window)
                sum -= (double)samples.Values[i - window] * samples.Values[i - window];

            loudest = Math.Max(loudest, sum);
        }

        // A full-scale sine has a mean square of half the squared maximum, so the factor 2 puts it
        // at 0 dB.
        return 10 * Math.Log10(2 * loudest / window / short.MaxValue / short.MaxValue);
    }

    /// <summary>Writes a WAV file with 16 bits per sample.</summary>
    static void Write(string file, SoundSamples samples)
    {
        // The RIFF size omits its own first 8 bytes: 4 for WAVE, 24 for the format chunk, 8 for
        // the data header. 1000 samples give 2036.
        const int headerSize = 36, formatSize = 16;
        const short uncompressed = 1, bitsPerSample = 16;
        using var writer = new BinaryWriter(File.Create(file));
        var size = samples.Values.Length * 2;
        // Byte literals avoid the length prefix that BinaryWriter puts before a string.
        writer.Write("RIFF"u8);
        writer.Write(headerSize + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(formatSize);
        writer.Write(uncompressed);
        // The argument's type sets the field's width, so the casts to short must stay.
        writer.Write((short)samples.Channels);
        writer.Write(samples.Rate);
        writer.Write(samples.Rate * samples.Channels * 2);
        writer.Write((short)(samples.Channels * 2));
        writer.Write(bitsPerSample);
        writer.Write("data"u8);
        writer.Write(size);
        foreach (var value in samples.Values)
            writer.Write(value);
    }
}
