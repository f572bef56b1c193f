namespace Ironveil.Engine;

/// <summary>Mixes all voices for the sound device, which requests samples on its own thread.</summary>
sealed class SoundMixer
{
    public const int Rate = 44100;

    /// <summary>With more voices than this, nobody can tell them apart.</summary>
    const int MaxVoices = 48;

    /// <summary>60 dB below the loudest possible sound.</summary>
    const float InaudiblePeak = 0.001f;

    readonly List<Voice> voices = [];
    readonly Lock voicesLock = new();
    volatile float volume = 1;

    public float Volume
    {
        get => volume;
        set => volume = value;
    }

    public int Count => voices.Count;

    /// <summary>
    /// Plays a voice. If there are too many, the one of which the least is still to be heard ends, so a distant or fading
    /// sound never displaces a near one.
    /// </summary>
    public void Add(Voice voice)
    {
        lock (voicesLock)
        {
            var count = 0;
            Voice? quietest = null;
            foreach (var other in voices)
            {
                if (other.IsFadingOut)
                    continue;

                count++;
                if (quietest is null || other.RemainingLoudness < quietest.RemainingLoudness)
                    quietest = other;
            }

            if (count >= MaxVoices)
            {
                if (quietest!.RemainingLoudness >= voice.RemainingLoudness)
                {
                    voice.IsOver = true;
                    return;
                }

                quietest.IsFadingOut = true;
            }

            // While the system has suspended the device, no fade ever ends.
            if (voices.Count >= 2 * MaxVoices)
                EndFades();

            voices.Add(voice);
        }
    }

    void EndFades()
    {
        foreach (var voice in voices)
            voice.IsOver |= voice.IsFadingOut;

        voices.RemoveAll(v => v.IsOver);
    }

    /// <summary>Fills a buffer with left and right samples.</summary>
    public void Fill(Span<float> buffer)
    {
        buffer.Clear();
        lock (voicesLock)
        {
            for (var i = voices.Count - 1; i >= 0; i--)
            {
                if (!Add(voices[i], buffer))
                    voices.RemoveAt(i);
            }
        }

        var loudness = volume;
        foreach (ref var value in buffer)
            value = Compress(value * loudness);
    }

    /// <summary>
    /// Leaves quiet samples unchanged and compresses loud ones, so that many shots at once don't crackle.
    /// </summary>
    static float Compress(float value)
    {
        const float knee = 0.7f;
        var size = MathF.Abs(value);
        if (size <= knee)
            return value;

        var over = (size - knee) / (1 - knee);
        return MathF.CopySign(knee + (1 - knee) * over / (1 + over), value);
    }

    /// <summary>Adds the next samples of a voice to a buffer. Returns false if the voice has ended.</summary>
    static bool Add(Voice voice, Span<float> buffer)
    {
        var samples = voice.Samples;
        var values = samples.Values;
        var stereo = samples.Channels == 2;
        var frames = samples.Frames;
        var speed = voice.Pitch * samples.Rate / (double)Rate;
        // The last reverberation can't be heard, but would take the place of other sounds.
        if (!voice.Loops && samples.PeakAfter(voice.Position) < InaudiblePeak)
            voice.IsFadingOut = true;

        var target = voice.IsFadingOut ? default : voice.Target;
        // Fade changes over a few milliseconds, because a sudden change of volume clicks.
        const float fadeStep = 1 / (0.006f * Rate);
        var current = voice.Current;
        for (var i = 0; i < buffer.Length; i += 2)
        {
            if (voice.Position >= frames)
            {
                if (!voice.Loops)
                {
                    voice.IsOver = true;
                    return false;
                }

                voice.Position %= frames;
            }

            current = new EarVolume(current.Left + (target.Left - current.Left) * fadeStep,
                current.Right + (target.Right - current.Right) * fadeStep, voice.Target.Clarity);
            var index = (int)voice.Position;
            var fraction = (float)(voice.Position - index);
            var next = index + 1;
            if (next >= frames)
                next = voice.Loops ? 0 : index;

            float left, right;
            if (stereo)
            {
                left = values[index * 2] + (values[next * 2] - values[index * 2]) * fraction;
                right = values[index * 2 + 1] + (values[next * 2 + 1] - values[index * 2 + 1]) * fraction;
            }
            else
            {
                left = values[index] + (values[next] - values[index]) * fraction;
                right = left;
            }

            // A low-pass filter: a low clarity makes the sound muffled.
            voice.LeftMemory += (left * current.Left - voice.LeftMemory) * current.Clarity;
            voice.RightMemory += (right * current.Right - voice.RightMemory) * current.Clarity;
            buffer[i] += voice.LeftMemory / short.MaxValue;
            buffer[i + 1] += voice.RightMemory / short.MaxValue;
            voice.Position += speed;
        }

        voice.Current = current;
        voice.IsOver = voice.IsFadingOut && current.Left + current.Right < 1e-4f;
        return !voice.IsOver;
    }
}
