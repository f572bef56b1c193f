namespace Ironveil.Engine;

/// <summary>
/// Generates speech. Words are written as speech sounds, such as "D AH1 B AX L". A 1 after a vowel stresses it, and a
/// dot is a short pause. The voice is a buzz and a hiss that resonate in the mouth.
/// </summary>
static class Speech
{
    /// <summary>Samples per second, which is enough for speech.</summary>
    const int Rate = 16000;

    /// <summary>The mouth is updated once per this many samples.</summary>
    const int Stride = 40;

    /// <summary>How long the mouth takes to move from one sound to the next, in seconds.</summary>
    const float Transition = 0.05f;

    const float Pause = 0.12f;

    /// <summary>
    /// Extra time before the first and after the last sound, in seconds. It isn't silent: these two sounds fill it.
    /// </summary>
    const float TimeBefore = 0.03f, TimeAfter = 0.05f;

    /// <summary>
    /// The shape of the mouth at one moment. F1 to F3 are its resonant frequencies in hertz, as are both pitches and
    /// the width of the hiss. The others are volumes; that of the nose is the fraction of the voice that leaves through
    /// it.
    /// </summary>
    struct Mouth
    {
        public float F1, F2, F3, Voice, Breath, Hiss, HissPitch, HissWidth, Nose, Pitch;
    }

    readonly record struct SpokenSound(Phoneme? Phoneme, float Start, float Length, bool IsStressed)
    {
        public float End => Start + Length;
    }

    /// <summary>Length of the words in seconds. Above 1, the speed makes them shorter.</summary>
    public static float LengthOf(string text, float speed) => Parse(text, speed)[^1].End + TimeAfter;

    static List<SpokenSound> Parse(string text, float speed)
    {
        var lengthFactor = speed > 0 ? 1 / speed : 1;
        var sounds = new List<SpokenSound>();
        var time = TimeBefore;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        for (var i = 0; i < words.Length; i++)
        {
            var isStressed = words[i].EndsWith('1');
            if (words[i] == ".")
            {
                sounds.Add(new SpokenSound(Phoneme: null, time, Pause * lengthFactor, IsStressed: false));
            }
            else
            {
                if (!Phoneme.All.TryGetValue(words[i].TrimEnd('0', '1'), out var phoneme))
                    throw new FormatException($"unknown speech sound {words[i]}");

                // The last sound before a pause and the last two of the text are longer.
                var isLast = i + 1 == words.Length || words[i + 1] == "." || i + 2 == words.Length;
                var length = phoneme.Length * lengthFactor * (isStressed ? 1.35f : 1);
                if (isLast && !phoneme.IsStop)
                    length *= 1.4f;

                sounds.Add(new SpokenSound(phoneme, time, length, isStressed));
            }

            time = sounds[^1].End;
        }

        return sounds.Count > 0 ? sounds : throw new FormatException("the speech is empty");
    }

    /// <summary>Fills the samples of a sound with the speech of a layer.</summary>
    public static void Fill(SoundLayer layer, float[] samples, float tune, int rate, Random random)
    {
        // In a layer with speech, this field contains the speed.
        var sounds = Parse(layer.Text, layer.BendDuration);
        var spoken = Speak(sounds, layer.Pitch, tune, random);
        var ratio = Rate / (float)rate;
        for (var i = 0; i < samples.Length; i++)
        {
            var position = i * ratio;
            var index = (int)position;
            if (index + 1 >= spoken.Length)
                break;

            samples[i] = spoken[index] + (spoken[index + 1] - spoken[index]) * (position - index);
        }
    }

    static float[] Speak(List<SpokenSound> sounds, Sweep pitch, float tune, Random random)
    {
        var length = sounds[^1].End + TimeAfter;
        var samples = new float[(int)(length * Rate)];
        Span<Resonator> throat = stackalloc Resonator[7];
        var hiss = new Resonator();
        var nasal = new Resonator();
        var mouth = default(Mouth);
        var phase = 0f;
        var smoothed = 0f;
        var last = 0f;
        var breath = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % Stride == 0)
            {
                mouth = MouthAt(sounds, i / (float)Rate, length, pitch);
                throat[0].Tune(mouth.F1, 70 + 60 * mouth.Nose, Rate);
                throat[1].Tune(mouth.F2, 100 + 100 * mouth.Nose, Rate);
                throat[2].Tune(mouth.F3, 160, Rate);
                // The higher resonances are the same for all sounds.
                throat[3].Tune(3400, 250, Rate);
                throat[4].Tune(4300, 300, Rate);
                throat[5].Tune(5400, 400, Rate);
                throat[6].Tune(6600, 500, Rate);
                hiss.Tune(MathF.Max(300, mouth.HissPitch), MathF.Max(300, mouth.HissWidth), Rate);
                nasal.Tune(270, 100, Rate);
            }

            // The pitch of a real voice is never quite steady.
            phase += mouth.Pitch * tune / Rate * (1 + 0.02f * (random.NextSingle() - 0.5f));
            phase -= MathF.Floor(phase);
            // The vocal folds are open for this part of a cycle. They open slowly and close suddenly: the flow of air
            // is x² - x³. What resonates is its change, 2x - 3x².
            const float openPart = 0.62f;
            var x = phase / openPart;
            var pressure = phase < openPart ? x * (2 - 3 * x) : 0;
            smoothed += (pressure - smoothed) * 0.85f;
            var noise = random.NextSingle() * 2 - 1;
            breath += (noise - breath) * 0.6f;
            var source = smoothed * mouth.Voice * (1 - 0.25f * mouth.Nose)
                + breath * (mouth.Breath + mouth.Voice * 0.02f) * 0.5f;
            var value = source;
            foreach (ref var part in throat)
                value = part.Feed(value);

            value = value * (1 - 0.5f * mouth.Nose) + nasal.Feed(source) * mouth.Nose * 0.8f;
            var hissing = hiss.Feed(noise * mouth.Hiss) * 2.2f;
            var sum = value + hissing;
            // The lips emphasise high frequencies.
            samples[i] = sum - last * 0.8f;
            last = sum;
        }

        return samples;
    }

    /// <summary>The mouth at a moment. Between two sounds it moves from one shape to the next.</summary>
    static Mouth MouthAt(List<SpokenSound> sounds, float time, float length, Sweep pitch)
    {
        var index = sounds.FindLastIndex(s => s.Start <= time);
        if (index < 0)
            index = 0;

        var current = sounds[index];
        var mouth = Shape(sounds, index, time);
        // The movement starts in the last part of this sound and ends in the first part of the next.
        var transition = MathF.Min(Transition, current.Length / 2);
        var sinceStart = time - current.Start;
        var untilEnd = current.End - time;
        if (index + 1 < sounds.Count && untilEnd < transition / 2)
            Blend(ref mouth, Shape(sounds, index + 1, sounds[index + 1].Start), 0.5f - untilEnd / transition);
        else if (index > 0 && sinceStart < transition / 2)
            Blend(ref mouth, Shape(sounds, index - 1, sounds[index - 1].End), 0.5f - sinceStart / transition);

        // A stressed sound raises the pitch around its middle.
        var lift = 0f;
        foreach (var sound in sounds)
        {
            if (sound.IsStressed)
                lift += 0.16f * MathF.Exp(-MathF.Pow((time - sound.Start - sound.Length * 0.4f) / 0.1f, 2));
        }

        mouth.Pitch = pitch.ValueAt(time / length) * (1 + lift);
        return mouth;
    }

    static void Blend(ref Mouth mouth, in Mouth other, float fraction)
    {
        fraction = Math.Clamp(fraction, 0, 0.5f);
        mouth.F1 = float.Lerp(mouth.F1, other.F1, fraction);
        mouth.F2 = float.Lerp(mouth.F2, other.F2, fraction);
        mouth.F3 = float.Lerp(mouth.F3, other.F3, fraction);
        mouth.Nose = float.Lerp(mouth.Nose, other.Nose, fraction);
        // The volume changes faster than the shape.
        var volumeFraction = MathF.Max(0, fraction * 2 - 0.5f);
        mouth.Voice = float.Lerp(mouth.Voice, other.Voice, volumeFraction);
    }

    static Mouth Shape(List<SpokenSound> sounds, int index, float time)
    {
        var sound = sounds[index];
        if (sound.Phoneme is not { } phoneme)
            return ShapeOfSilence(sounds, index);

        var fraction = Math.Clamp((time - sound.Start) / sound.Length, 0, 1);
        var mouth = new Mouth
        {
            F1 = phoneme.F1,
            F2 = phoneme.F2,
            F3 = phoneme.F3,
            Voice = phoneme.Voice * (sound.IsStressed ? 1.15f : 1),
            Breath = phoneme.Breath,
            Hiss = phoneme.Hiss,
            HissPitch = phoneme.HissPitch,
            HissWidth = phoneme.HissWidth,
            Nose = phoneme.IsNasal ? 1 : 0,
        };
        if (phoneme.Glide is { } end)
        {
            // The mouth holds the first vowel for a quarter of the length, and the second one at the end.
            var progress = Math.Clamp((fraction - 0.25f) / 0.6f, 0, 1);
            mouth.F1 = float.Lerp(phoneme.F1, end.F1, progress);
            mouth.F2 = float.Lerp(phoneme.F2, end.F2, progress);
            mouth.F3 = float.Lerp(phoneme.F3, end.F3, progress);
        }

        var next = index + 1 < sounds.Count ? sounds[index + 1].Phoneme : null;
        // An L sounds darker at the end of a syllable.
        if (phoneme.Dark is { } dark && next?.IsVowel != true)
            (mouth.F1, mouth.F2) = dark;

        // Breath sounds, such as H, already use the mouth of the next sound.
        if (phoneme.Breath > 0 && next is not null)
        {
            mouth.F1 = next.F1;
            mouth.F2 = next.F2;
            mouth.F3 = next.F3;
        }

        if (!phoneme.IsStop)
            return mouth;

        // Closed at first, then a burst, then breath until the voice starts.
        var sinceOpen = time - sound.Start - sound.Length * 0.55f;
        mouth.Hiss = sinceOpen < 0 ? 0 : phoneme.Hiss * MathF.Exp(-sinceOpen / phoneme.Burst);
        mouth.Voice = sinceOpen < 0 ? phoneme.Voice * 0.6f : phoneme.Voice;
        mouth.Breath = sinceOpen > 0 && phoneme.Voice == 0 && next?.Voice > 0 ? 0.3f : 0;
        return mouth;
    }

    static Mouth ShapeOfSilence(List<SpokenSound> sounds, int index)
    {
        Phoneme? neighbour = null;
        if (index > 0)
            neighbour = sounds[index - 1].Phoneme;
        else if (index + 1 < sounds.Count)
            neighbour = sounds[index + 1].Phoneme;

        return new Mouth { F1 = neighbour?.F1 ?? 500, F2 = neighbour?.F2 ?? 1500, F3 = neighbour?.F3 ?? 2500 };
    }

    /// <summary>One resonance of the mouth.</summary>
    struct Resonator
    {
        float gain, feedback1, feedback2, previous1, previous2;

        public void Tune(float pitch, float width, int rate)
        {
            var decay = MathF.Exp(-MathF.PI * width / rate);
            feedback2 = -decay * decay;
            feedback1 = 2 * decay * MathF.Cos(MathF.Tau * pitch / rate);
            gain = 1 - feedback1 - feedback2;
        }

        public float Feed(float value)
        {
            var result = gain * value + feedback1 * previous1 + feedback2 * previous2;
            previous2 = previous1;
            previous1 = result;
            return result;
        }
    }
}
