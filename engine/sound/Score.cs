namespace Ironveil.Engine;

/// <summary>
/// Generates calm music. The recipe gives the chords, one per bar, and the instruments; the melody follows from them
/// and a random seed. The end leads back to the start.
/// </summary>
sealed class Score
{
    /// <summary>The seven notes of a minor scale, in semitones from its root.</summary>
    static readonly int[] Scale = [0, 2, 3, 5, 7, 8, 10];

    /// <summary>The beats on which the notes of a two-bar phrase start.</summary>
    static readonly float[][] Rhythms =
    [
        [0, 1.5f, 2, 3, 4],
        [0, 1, 2.5f, 4, 5.5f],
        [1, 1.5f, 2, 4],
        [0, 3, 4, 5, 6],
        [0.5f, 1, 2, 3.5f, 4.5f, 5],
    ];

    readonly List<int[]> chords = [];
    readonly List<(string Name, float Gain, float Density)> parts = [];
    float tempo = 60;

    /// <summary>The root of the scale, as a note number; see <see cref="PitchOf"/>.</summary>
    int root = 50;
    int seed = 1;
    int repeats = 1;

    /// <summary>Length of a bar in seconds.</summary>
    float Bar => 4 * 60 / tempo;

    int Bars => chords.Count * repeats;

    /// <summary>In seconds.</summary>
    public float Length => Bars * Bar;

    public bool TryRead(List<string> words)
    {
        switch (words[0])
        {
            case "tempo":
                tempo = SoundRecipe.Number(words[1]);
                return true;
            case "key":
                const int lowC = 48;
                root = lowC + NoteOf(words[1]);
                return true;
            case "seed":
                seed = (int)SoundRecipe.Number(words[1]);
                return true;
            case "rounds":
                repeats = (int)SoundRecipe.Number(words[1]);
                return true;
            case "chords":
                chords.AddRange(words.Skip(1).Select(ReadChord));
                return true;
            case "pad" or "bass" or "harp" or "bell" or "pulse" or "beat" or "wind":
                parts.Add((words[0], SoundRecipe.Number(words[1]),
                    words.Count > 2 ? SoundRecipe.Number(words[2]) : 0.5f));
                return true;
            default:
                return false;
        }
    }

    /// <summary>The distance of a note from C, in semitones.</summary>
    static int NoteOf(string name)
    {
        // Each character is one semitone.
        var note = "C D EF G A B".IndexOf(name[0]);
        if (note < 0 || name[0] == ' ')
            throw new FormatException($"{name} is not a note");

        var isSharp = name.Contains('#');
        var isFlat = name.IndexOf('b', 1) == 1;
        return note + (isSharp ? 1 : 0) - (isFlat ? 1 : 0);
    }

    /// <summary>Semitones above C, the bass first.</summary>
    static int[] ReadChord(string text)
    {
        var halves = text.Split('/');
        var name = halves[0];
        var start = NoteOf(name);
        var hasSign = name.Length > 1 && name[1] is '#' or 'b';
        var kind = name[(hasSign ? 2 : 1)..];
        int[] steps = kind switch
        {
            "" => [0, 4, 7, 12],
            "m" => [0, 3, 7, 12],
            "m7" => [0, 3, 7, 10],
            "m9" => [0, 3, 7, 14],
            "maj7" => [0, 4, 7, 11],
            "maj9" => [0, 4, 11, 14],
            "add9" => [0, 4, 7, 14],
            "7" => [0, 4, 7, 10],
            "6" => [0, 4, 7, 9],
            "sus2" => [0, 2, 7, 12],
            "sus4" => [0, 5, 7, 12],
            _ => throw new FormatException($"{text} is not a chord"),
        };
        return [halves.Length > 1 ? NoteOf(halves[1]) : start, .. steps.Select(s => start + s)];
    }

    public void Play(float[][] channels, int rate)
    {
        var track = new StereoTrack(channels, rate);
        foreach (var (name, gain, density) in parts)
        {
            var random = new Random(seed + name.Length * 31 + name[0]);
            switch (name)
            {
                case "pad":
                    PlayPad(track, gain, random);
                    break;
                case "bass":
                    PlayBass(track, gain, random);
                    break;
                case "harp":
                    PlayHarp(track, gain, density, random);
                    break;
                case "bell":
                    PlayMelody(track, gain, density, random);
                    break;
                case "pulse":
                    PlayPulse(track, gain, density, random);
                    break;
                case "beat":
                    PlayBeat(track, gain, density, random);
                    break;
                default:
                    PlayWind(track, gain, random);
                    break;
            }
        }
    }

    /// <summary>The frequency of a note. Notes are numbered in semitones; 60 is middle C.</summary>
    static float PitchOf(int note) => 440 * MathF.Pow(2, (note - 69) / 12f);

    /// <summary>Moves a note by octaves until it is near a position on the keyboard.</summary>
    static int MoveNear(int note, int position)
    {
        while (note < position - 6)
            note += 12;

        while (note > position + 5)
            note -= 12;

        return note;
    }

    /// <summary>
    /// Goes slowly from 0 to 1 and back. The instruments use periods that don't match, so that they come and go
    /// independently. Only the pulse and the beat stay together.
    /// </summary>
    /// <param name="period">The approximate length of one cycle in bars.</param>
    /// <param name="shift">Where in the cycle the music starts, from 0 to 1.</param>
    float Intensity(int bar, float period, float shift)
    {
        var cycles = MathF.Round(Bars / period);
        return 0.5f - 0.5f * MathF.Cos(MathF.Tau * (bar / (float)Bars * cycles + shift));
    }

    void PlayPad(StereoTrack track, float gain, Random random)
    {
        for (var bar = 0; bar < Bars; bar++)
        {
            var chord = chords[bar % chords.Count];
            var cutoff = 500 + 900 * Intensity(bar, 11, 0.1f);
            for (var i = 1; i < chord.Length; i++)
            {
                var pitch = PitchOf(MoveNear(chord[i], 57 + i * 4));
                // Two slightly detuned strings, one per ear.
                for (var side = -1; side <= 1; side += 2)
                {
                    track.Add(bar * Bar, gain * 0.09f, side * 0.7f, random, new SoundLayer
                    {
                        Wave = i % 2 == 0 ? Wave.Triangle : Wave.Saw,
                        Pitch = Steady(pitch * (1 + side * 0.0022f)),
                        Attack = Bar * 0.45f,
                        Hold = Bar * 0.45f,
                        Decay = Bar * 0.75f,
                        LowPass = new Sweep(cutoff, cutoff * 0.6f),
                        Vibrato = (0.3f + i * 0.07f, 0.0015f),
                    }, isSoft: true);
                }
            }
        }
    }

    void PlayBass(StereoTrack track, float gain, Random random)
    {
        for (var bar = 0; bar < Bars; bar++)
        {
            var note = MoveNear(chords[bar % chords.Count][0], 38);
            track.Add(bar * Bar, gain * 0.28f, side: 0, random, new SoundLayer
            {
                Wave = Wave.Triangle,
                Pitch = Steady(PitchOf(note)),
                Attack = 0.08f,
                Hold = Bar * 0.5f,
                Decay = Bar * 0.7f,
                LowPass = new Sweep(380, 160),
            }, isSoft: true);
        }
    }

    void PlayHarp(StereoTrack track, float gain, float density, Random random)
    {
        var beat = Bar / 4;
        for (var step = 0; step < Bars * 8; step++)
        {
            var bar = step / 8;
            var chord = chords[bar % chords.Count];
            var isStrong = step % 8 == 0;
            if (random.NextSingle() > density * (isStrong ? 1.6f : 0.4f + Intensity(bar, 13, 0.4f)))
                continue;

            var note = MoveNear(chord[1 + (step * 3 + random.Next(2)) % 4], 64 + random.Next(3) * 5);
            track.Add(step * beat / 2 + random.NextSingle() * 0.012f, gain * (0.45f + random.NextSingle() * 0.3f),
                random.NextSingle() - 0.5f, random, new SoundLayer
                {
                    Wave = Wave.Pluck,
                    Pitch = Steady(PitchOf(note)),
                    Decay = 2.2f,
                    LowPass = new Sweep(5000, 1800),
                });
        }
    }

    /// <summary>A few phrases that return in variations, with rests between them.</summary>
    void PlayMelody(StereoTrack track, float gain, float density, Random random)
    {
        var beat = Bar / 4;
        (float[] Rhythm, int[] Steps)[] phrases = [MakePhrase(random), MakePhrase(random), MakePhrase(random)];
        for (var bar = 0; bar + 1 < Bars; bar += 2)
        {
            if (random.NextSingle() > density * (0.5f + Intensity(bar, 17, shift: 0)))
                continue;

            var (rhythm, steps) = phrases[random.Next(phrases.Length)];
            var chord = chords[bar % chords.Count];
            var degree = DegreeNear(MoveNear(chord[1 + random.Next(3)], 74));
            for (var i = 0; i < rhythm.Length; i++)
            {
                var noteBar = bar + (int)(rhythm[i] / 4);
                var isLast = i == rhythm.Length - 1;
                var noteChord = chords[noteBar % chords.Count];
                // The first and the last note belong to the chord, the others move in steps.
                var note = isLast || i == 0 ? Closest(noteChord, NoteOfDegree(degree)) : NoteOfDegree(degree);
                var volume = gain * (0.3f + 0.13f * random.NextSingle());
                track.Add((bar * 4 + rhythm[i]) * beat, volume, side: 0.25f, random, new SoundLayer
                {
                    Wave = Wave.Ring,
                    Pitch = Steady(PitchOf(note)),
                    Overtones = [1, 2.002f, 4.01f],
                    Attack = 0.006f,
                    Decay = isLast ? 4 : 2.4f,
                    LowPass = new Sweep(4200, 1400),
                });
                degree += steps[i % steps.Length] + (random.Next(6) == 0 ? 1 : 0);
                degree = Math.Clamp(degree, DegreeNear(66), DegreeNear(84));
            }
        }
    }

    /// <summary>Chooses when the notes of a phrase start, and how far each is from the one before.</summary>
    static (float[] Rhythm, int[] Steps) MakePhrase(Random random)
    {
        var rhythm = Rhythms[random.Next(Rhythms.Length)];
        var steps = new int[6];
        for (var i = 0; i < steps.Length; i++)
            steps[i] = random.Next(-2, 3);

        return (rhythm, steps);
    }

    /// <summary>The note of a chord, in any octave, that is closest to a note.</summary>
    static int Closest(int[] chord, int note)
    {
        var best = MoveNear(chord[1], note);
        foreach (var other in chord.AsSpan(1))
        {
            if (Math.Abs(MoveNear(other, note) - note) < Math.Abs(best - note))
                best = MoveNear(other, note);
        }

        return best;
    }

    /// <summary>The degree counts the notes of the scale upwards from the root.</summary>
    int NoteOfDegree(int degree) => root + degree / 7 * 12 + Scale[degree % 7];

    int DegreeNear(int note)
    {
        var degree = 0;
        while (NoteOfDegree(degree) < note)
            degree++;

        return degree;
    }

    /// <summary>A soft, steadily repeated note.</summary>
    void PlayPulse(StereoTrack track, float gain, float density, Random random)
    {
        var beat = Bar / 4;
        for (var step = 0; step < Bars * 8; step++)
        {
            var bar = step / 8;
            var intensity = Intensity(bar, 19, 0.5f);
            if (intensity < 1 - density || step % 8 is 3 or 6)
                continue;

            var chord = chords[bar % chords.Count];
            track.Add(step * beat / 2, gain * 0.6f * intensity * (step % 2 == 0 ? 1 : 0.6f),
                step % 2 == 0 ? -0.35f : 0.35f, random, new SoundLayer
                {
                    Wave = Wave.Saw,
                    Pitch = Steady(PitchOf(MoveNear(chord[1 + step % 3], 57))),
                    Attack = 0.004f,
                    Decay = 0.28f,
                    LowPass = new Sweep(500 + 1100 * intensity, 240),
                    FilterSharpness = 1.4f,
                });
        }
    }

    /// <summary>A distant heartbeat, and brushes.</summary>
    void PlayBeat(StereoTrack track, float gain, float density, Random random)
    {
        var beat = Bar / 4;
        for (var step = 0; step < Bars * 4; step++)
        {
            var intensity = Intensity(step / 4, 19, 0.5f);
            if (intensity < 1 - density)
                continue;

            if (step % 4 is 0 or 2)
            {
                var delay = step % 4 == 2 ? beat / 2 : 0;
                track.Add(step * beat + delay, gain * 0.6f * intensity, side: 0, random, new SoundLayer
                {
                    Wave = Wave.Sine,
                    Pitch = new Sweep(95, 42),
                    BendDuration = 0.08f,
                    Attack = 0.003f,
                    Decay = 0.3f,
                });
            }

            track.Add((step + 0.5f) * beat, gain * 0.16f * intensity, side: 0.4f, random,
                new SoundLayer { Wave = Wave.Noise, Attack = 0.004f, Decay = 0.09f, HighPass = Steady(5200) });
            if (step % 4 == 2)
                track.Add(step * beat, gain * 0.25f * intensity, side: -0.1f, random,
                    new SoundLayer { Wave = Wave.Noise, Attack = 0.003f, Decay = 0.2f, BandPass = Steady(1900) });
        }
    }

    void PlayWind(StereoTrack track, float gain, Random random)
    {
        for (var bar = 0; bar < Bars; bar += 2)
        {
            var pitch = 350 + random.NextSingle() * 500;
            for (var side = -1; side <= 1; side += 2)
            {
                track.Add(bar * Bar, gain * 0.12f, side * 0.8f, random, new SoundLayer
                {
                    Wave = Wave.Noise,
                    Attack = Bar,
                    Decay = Bar * 2.5f,
                    BandPass = new Sweep(pitch, pitch * (0.7f + random.NextSingle())),
                    FilterSharpness = 2.5f,
                }, isSoft: true);
            }
        }
    }

    static Sweep Steady(float value) => new(value, value);

    /// <summary>The two stereo channels. Sound that reaches past the end continues at the start.</summary>
    sealed class StereoTrack(float[][] channels, int rate)
    {
        /// <param name="time">In seconds.</param>
        /// <param name="gain">The volume.</param>
        /// <param name="side">-1 is left, 1 is right.</param>
        /// <param name="random">The source of noise.</param>
        /// <param name="layer">The note.</param>
        /// <param name="isSoft">Whether it has no high frequencies, so that half the samples are enough.</param>
        public void Add(float time, float gain, float side, Random random, SoundLayer layer, bool isSoft = false)
        {
            var samples = Synthesiser.Play(layer, tune: 1, isSoft ? rate / 2 : rate, random);
            if (isSoft)
                samples = DoubleRate(samples);

            var left = gain * MathF.Sqrt((1 - side) / 2);
            var right = gain * MathF.Sqrt((1 + side) / 2);
            var position = (int)(time * rate) % channels[0].Length;
            for (var written = 0; written < samples.Length; position = 0)
            {
                var part = samples.AsSpan(written, Math.Min(samples.Length - written, channels[0].Length - position));
                var toLeft = channels[0].AsSpan(position, part.Length);
                var toRight = channels[1].AsSpan(position, part.Length);
                for (var i = 0; i < part.Length; i++)
                {
                    toLeft[i] += part[i] * left;
                    toRight[i] += part[i] * right;
                }

                written += part.Length;
            }
        }

        static float[] DoubleRate(float[] samples)
        {
            var result = new float[samples.Length * 2 - 1];
            for (var i = 0; i + 1 < samples.Length; i++)
            {
                result[i * 2] = samples[i];
                result[i * 2 + 1] = (samples[i] + samples[i + 1]) / 2;
            }

            return result;
        }
    }
}
