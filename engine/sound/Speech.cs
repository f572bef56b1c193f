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

    /// <summary>The shape of the mouth at one moment.</summary>
    struct Mouth
    {
        public float F1, F2, F3, Voice, Breath, Hiss, HissPitch, HissWidth, Nose, Pitch;
    }

    readonly record struct Sound(Phoneme? Phoneme, float Start, float Length, bool IsStressed)
    {
        public float End => Start + Length;
    }

    /// <summary>Length of the words in seconds. Above 1, the speed makes them shorter.</summary>
    public static float LengthOf(string text, float speed) => Parse(text, speed)[^1].End + 0.05f;

    static List<Sound> Parse(string text, float speed)
    {
        var lengthFactor = speed > 0 ? 1 / speed : 1;
        var sounds = new List<Sound>();
        var time = 0.03f;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        for (var i = 0; i < words.Length; i++)
        {
            var isStressed = words[i].EndsWith('1');
            if (words[i] == ".")
            {
                sounds.Add(new Sound(null, time, Pause * lengthFactor, false));
            }
            else
            {
                if (!Phoneme.All.TryGetValue(words[i].TrimEnd('0', '1'), out var phoneme))
                    throw new FormatException($"unknown speech sound {words[i]}");

                // The last sounds before a pause are longer.
                var isLast = i + 1 == words.Length || words[i + 1] == "." || i + 2 == words.Length;
                var length = phoneme.Length * lengthFactor * (isStressed ? 1.35f : 1);
                if (isLast && !phoneme.IsStop)
                    length *= 1.4f;

                sounds.Add(new Sound(phoneme, time, length, isStressed));
            }

            time = sounds[^1].End;
        }

        return sounds.Count > 0 ? sounds : throw new FormatException("the speech is empty");
    }

    public static void Fill(SoundLayer layer, float[] samples, float tune, int rate, Random random)
    {
        var sounds = Parse(layer.Text, layer.Bend);
        var spoken = Speak(sounds, layer.Pitch, tune, random);
        var ratio = Rate / (float)rate;
        for (var i = 0; i < samples.Length; i++)
        {
            var at = i * ratio;
            var index = (int)at;
            if (index + 1 >= spoken.Length)
                break;

            samples[i] = spoken[index] + (spoken[index + 1] - spoken[index]) * (at - index);
        }
    }

    static float[] Speak(List<Sound> sounds, Sweep pitch, float tune, Random random)
    {
        var length = sounds[^1].End + 0.05f;
        var samples = new float[(int)(length * Rate)];
        Span<Resonator> throat = stackalloc Resonator[7];
        var (hiss, nose) = (new Resonator(), new Resonator());
        var mouth = default(Mouth);
        var phase = 0f;
        var mellow = 0f;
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
                throat[3].Tune(3400, 250, Rate);
                throat[4].Tune(4300, 300, Rate);
                throat[5].Tune(5400, 400, Rate);
                throat[6].Tune(6600, 500, Rate);
                hiss.Tune(MathF.Max(300, mouth.HissPitch), MathF.Max(300, mouth.HissWidth), Rate);
                nose.Tune(270, 100, Rate);
            }

            phase += mouth.Pitch * tune / Rate * (1 + 0.02f * (random.NextSingle() - 0.5f));
            phase -= MathF.Floor(phase);
            // The vocal folds open slowly and close suddenly. The change is what resonates.
            const float open = 0.62f;
            var flow = phase < open ? phase / open : 0;
            var push = phase < open ? flow * (2 - 3 * flow) : 0;
            mellow += (push - mellow) * 0.85f;
            var noise = random.NextSingle() * 2 - 1;
            breath += (noise - breath) * 0.6f;
            var source = mellow * mouth.Voice * (1 - 0.25f * mouth.Nose)
                + breath * (mouth.Breath + mouth.Voice * 0.02f) * 0.5f;
            var value = source;
            foreach (ref var part in throat)
                value = part.Feed(value);

            value = value * (1 - 0.5f * mouth.Nose) + nose.Feed(source) * mouth.Nose * 0.8f;
            var ring = hiss.Feed(noise * mouth.Hiss) * 2.2f;
            var sum = value + ring;
            // The lips emphasise high frequencies.
            samples[i] = sum - last * 0.8f;
            last = sum;
        }

        return samples;
    }

    /// <summary>The mouth at a moment. Between two sounds it moves from one shape to the next.</summary>
    static Mouth MouthAt(List<Sound> sounds, float time, float length, Sweep pitch)
    {
        var at = sounds.FindLastIndex(s => s.Start <= time);
        if (at < 0)
            at = 0;

        var current = sounds[at];
        var mouth = Shape(sounds, at, time);
        // The movement starts in the last part of this sound and ends in the first part of the next.
        var transition = MathF.Min(Transition, current.Length / 2);
        if (at + 1 < sounds.Count && current.End - time < transition / 2)
            Blend(ref mouth, Shape(sounds, at + 1, sounds[at + 1].Start), 0.5f - (current.End - time) / transition);
        else if (at > 0 && time - current.Start < transition / 2)
            Blend(ref mouth, Shape(sounds, at - 1, sounds[at - 1].End), 0.5f - (time - current.Start) / transition);

        var lift = 0f;
        foreach (var sound in sounds)
        {
            if (sound.IsStressed)
                lift += 0.16f * MathF.Exp(-MathF.Pow((time - sound.Start - sound.Length * 0.4f) / 0.1f, 2));
        }

        mouth.Pitch = pitch.At(time / length) * (1 + lift);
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
        var quick = MathF.Max(0, fraction * 2 - 0.5f);
        mouth.Voice = float.Lerp(mouth.Voice, other.Voice, quick);
    }

    static Mouth Shape(List<Sound> sounds, int index, float time)
    {
        var sound = sounds[index];
        if (sound.Phoneme is not { } made)
            return ShapeOfSilence(sounds, index);

        var fraction = Math.Clamp((time - sound.Start) / sound.Length, 0, 1);
        var mouth = new Mouth
        {
            F1 = made.F1,
            F2 = made.F2,
            F3 = made.F3,
            Voice = made.Voice * (sound.IsStressed ? 1.15f : 1),
            Breath = made.Breath,
            Hiss = made.Hiss,
            HissPitch = made.HissPitch,
            HissWidth = made.HissWidth,
            Nose = made.IsNasal ? 1 : 0,
        };
        if (made.Glide is { } end)
        {
            var progress = Math.Clamp((fraction - 0.25f) / 0.6f, 0, 1);
            mouth.F1 = float.Lerp(made.F1, end.F1, progress);
            mouth.F2 = float.Lerp(made.F2, end.F2, progress);
            mouth.F3 = float.Lerp(made.F3, end.F3, progress);
        }

        var next = index + 1 < sounds.Count ? sounds[index + 1].Phoneme : null;
        if (made.Dark is { } dark && next?.IsVowel != true)
            (mouth.F1, mouth.F2) = dark;

        if (made.Breath > 0 && next is not null)
        {
            mouth.F1 = next.F1;
            mouth.F2 = next.F2;
            mouth.F3 = next.F3;
        }

        if (!made.IsStop)
            return mouth;

        // Closed at first, then a burst, then breath until the voice starts.
        var sinceOpen = time - sound.Start - sound.Length * 0.55f;
        mouth.Hiss = sinceOpen < 0 ? 0 : made.Hiss * MathF.Exp(-sinceOpen / made.Burst);
        mouth.Voice = sinceOpen < 0 ? made.Voice * 0.6f : made.Voice;
        mouth.Breath = sinceOpen > 0 && made.Voice == 0 && next?.Voice > 0 ? 0.3f : 0;
        return mouth;
    }

    static Mouth ShapeOfSilence(List<Sound> sounds, int index)
    {
        var near = index > 0 ? sounds[index - 1].Phoneme : index + 1 < sounds.Count ? sounds[index + 1].Phoneme : null;
        return new Mouth { F1 = near?.F1 ?? 500, F2 = near?.F2 ?? 1500, F3 = near?.F3 ?? 2500 };
    }

    /// <summary>One resonance of the mouth.</summary>
    struct Resonator
    {
        float gain, first, second, one, two;

        public void Tune(float pitch, float width, int rate)
        {
            var decay = MathF.Exp(-MathF.PI * width / rate);
            second = -decay * decay;
            first = 2 * decay * MathF.Cos(MathF.Tau * pitch / rate);
            gain = 1 - first - second;
        }

        public float Feed(float value)
        {
            var made = gain * value + first * one + second * two;
            two = one;
            one = made;
            return made;
        }
    }
}
